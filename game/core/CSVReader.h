#pragma once
#include <fmt/format.h>

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"
#include "game/core/Util.h"

/// A table of lines and commas. Nothing is quoted and nothing trimmed; empty lines don't count.
///
///   CSVReader csv(text);
///   csv.SetKeyRow(1);
///   for (int row = 2; row < csv.MaxRow(); ++row) m_DataList.push_back(csv.GetRecord<SItemInfo>(row));
///
/// A cell that isn't there or doesn't read as what is asked for throws.
class CSVReader {
 public:
  explicit CSVReader(std::string_view text);

  int MaxRow() const { return int(m_ReaderList.size()); }
  /// The cells of the first row.
  int MaxCol() const { return m_ReaderList.empty() ? 0 : int(m_ReaderList[0].size()); }
  /// The row that begins with this cell, or −1.
  int GetRowIndex(std::string_view rowKey) const;
  /// The row of the column names; the first one at the beginning.
  void SetKeyRow(int row) { m_iKeyRow = row; }
  /// The column of this name, letter for letter, or −1.
  int GetColIndex(std::string_view key) const;

  const std::string& GetData(int row, int col) const;
  int GetDataInt(int row, int col) const { return Number<int>(row, col); }        // 0 for an empty cell
  float GetDataFloat(int row, int col) const { return Number<float>(row, col); }  // the same
  bool GetDataBool(int row, int col) const;

  /// A row as a record whose fields bear the names of their columns.
  template <Record T>
  T GetRecord(int row) const {
    T record;
    auto take = [&](const char* column, auto& field) { Take(row, column, field); };
    record.Fields(take);
    return record;
  }

  /// Calls read(row) for every row from the third on. A broken row is logged with these words and its number; the next
  /// one is read.
  template <class F>
  void EachRow(std::string_view words, F read) const {
    for (int row = 2; row < MaxRow(); ++row)
      if (!Guard("table", [&] { read(row); })) Log::Error("{}{}", words, row);
  }

  /// Calls take(record) for every row from the third on, with the second as the names of the columns. A broken row
  /// throws, and so ends the table.
  template <Record T, class F>
  static void EachRecord(std::string_view text, F take) {
    CSVReader csv(text);
    csv.SetKeyRow(1);
    for (int row = 2; row < csv.MaxRow(); ++row) take(csv.GetRecord<T>(row));
  }

 private:
  [[noreturn]] void Fail(int row, int col, const char* wanted) const;

  template <class T>
  T Number(int row, int col) const {
    T number = 0;
    const std::string& cell = GetData(row, col);
    if (!cell.empty() && !FromText(cell, number)) Fail(row, col, "number");
    return number;
  }

  template <class T>
  void Take(int row, const char* column, T& field) const {
    const int col = GetColIndex(column);
    if (col < 0) throw ContentError(fmt::format("there is no column {}", column));
    if constexpr (std::is_same_v<T, std::string>)
      field = GetData(row, col);
    else if constexpr (std::is_same_v<T, bool>)
      field = GetDataBool(row, col);
    else if constexpr (NamedEnum<T>)
      field = ToolBox::GetEnumByValue<T>(GetData(row, col));
    else
      field = Number<T>(row, col);
  }

  std::vector<std::vector<std::string>> m_ReaderList;
  int m_iKeyRow = 0;
};
