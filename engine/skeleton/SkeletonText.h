#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/files/Assets.h"

/// The words of a skeleton's file, entry by entry. The entries of a file that is "like" another are laid over those of
/// that one, so that the whole reads as if it had been written in one piece.
class SkeletonText {
 public:
  struct File {
    std::string path, text;
  };
  struct Word {
    std::string_view text;
    const File* file;
    int line;
    std::string Quoted() const { return "\"" + std::string(text) + "\""; }
    /// Refuses the file, with this word's place in it.
    [[noreturn]] void Fail(const std::string& what) const;
  };
  using Entry = std::vector<Word>;  // the first word says what it is, the second is mostly its name

  explicit SkeletonText(const AssetFile& file);
  const std::vector<Entry>& Entries() const { return m_Entries; }

 private:
  std::vector<Entry> Read(std::shared_ptr<File> file);

  std::vector<std::shared_ptr<File>> m_Files;  // which the words lie in
  std::vector<Entry> m_Entries;
};
