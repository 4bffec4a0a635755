/*
 * Cuts the text into rows of cells once and answers later questions from them, throwing
 * ContentError where a cell can't be had or read. Rows may differ in length, so GetData checks the
 * column against the row it is asked for, and the typed readers go through it.
 */
#include "game/core/CSVReader.h"

CSVReader::CSVReader(std::string_view text) {
  for (const auto line : Split(text, '\n')) {
    if (line.empty()) continue;
    auto& row = m_ReaderList.emplace_back();
    // Drops the carriage return that Windows line ends leave in the last cell.
    for (const auto cell : Split(line, ',')) std::erase(row.emplace_back(cell), '\r');
  }
  if (m_ReaderList.empty()) throw ContentError("the table is empty");
}

int CSVReader::GetRowIndex(std::string_view rowKey) const {
  for (int row = 0; row < MaxRow(); ++row)
    if (GetData(row, 0) == rowKey) return row;
  return -1;
}

int CSVReader::GetColIndex(std::string_view key) const {
  if (m_iKeyRow >= MaxRow()) throw ContentError("the table has no row of column names");
  const auto& names = m_ReaderList[size_t(m_iKeyRow)];
  // Of two columns with the same name the first is found.
  const auto found = std::find(names.begin(), names.end(), key);
  return found == names.end() ? -1 : int(found - names.begin());
}

const std::string& CSVReader::GetData(int row, int col) const {
  if (row < 0 || row >= MaxRow() || col < 0 || size_t(col) >= m_ReaderList[size_t(row)].size())
    throw ContentError(fmt::format("row {} has no cell {}", row, col));
  return m_ReaderList[size_t(row)][size_t(col)];
}

bool CSVReader::GetDataBool(int row, int col) const {
  bool value = false;
  if (!FromText(GetData(row, col), value)) Fail(row, col, "truth value");
  return value;
}

// Reads the cell again for the message, so the cell has to exist.
void CSVReader::Fail(int row, int col, const char* wanted) const {
  throw ContentError(fmt::format("row {}, cell {}: \"{}\" is no {}", row, col, GetData(row, col), wanted));
}
