/*
 * Turns the text of a skeleton into a list of entries, each a list of words. Cut splits one file;
 * Read follows a "like" line to the other file, takes its entries first and lays this file's over
 * them one by one. Words are views into the text of their File, which m_Files keeps alive.
 */
#include "engine/skeleton/SkeletonText.h"

#include <algorithm>

#include "engine/base/Fields.h"

namespace {

using File = SkeletonText::File;
using Entry = SkeletonText::Entry;

std::shared_ptr<File> Open(const AssetFile& file) {
  return std::make_shared<File>(File{file.file.string(), file.Text()});
}

const bool skeletonTextRegistered = Assets::Kind<File>({".skeleton"}, Open);

constexpr std::string_view Blanks = " \t\r";
/// Each kind of entry may speak of those before it. Whatever isn't named here comes last.
constexpr std::string_view Order[] = {"pictures", "size", "bone", "slot", "skin", "dye", "stretch", "pose"};

// Kinds missing from Order rank behind "pose" and equal to one another. Needs entries of at least
// one word, as Cut makes them.
bool ComesEarlier(const Entry& a, const Entry& b) {
  return std::find(std::begin(Order), std::end(Order), a[0].text) <
         std::find(std::begin(Order), std::end(Order), b[0].text);
}

std::vector<Entry> Cut(const File& file) {
  std::vector<Entry> entries;
  int number = 0;
  for (std::string_view line : Split(file.text, '\n')) {
    ++number;
    line = line.substr(0, line.find("//"));
    for (size_t at = 0; (at = line.find_first_not_of(Blanks, at)) != line.npos;) {
      const size_t end = std::min(line.find_first_of(Blanks, at), line.size());
      // A word in the first column opens an entry, an indented one continues the last: "bone arm"
      // with an indented "x 3" below it is one entry of four words.
      if (entries.empty() || at == 0) entries.emplace_back();
      entries.back().push_back({line.substr(at, end - at), &file, number});
      at = end;
    }
  }
  return entries;
}

/// A bone or slot takes the place of its namesake. A pose goes right below it: it may begin with what it was, and all
/// that is made of it changes too. Everything else goes below the last of its kind.
void LayOver(std::vector<Entry>& entries, Entry entry) {
  const std::string_view kind = entry[0].text;
  const auto namesake = std::find_if(entries.rbegin(), entries.rend(), [&](const Entry& other) {
    return other[0].text == kind && other.size() > 1 && entry.size() > 1 && other[1].text == entry[1].text;
  });
  // Namesakes within one file don't replace each other; both stay.
  const bool inherited = namesake != entries.rend() && (*namesake)[0].file != entry[0].file;
  auto place = std::upper_bound(entries.begin(), entries.end(), entry, ComesEarlier);
  // What erase returns is the place behind the gap, so the new entry lands where the old one
  // stood.
  if (inherited && (kind == "bone" || kind == "slot")) place = entries.erase(std::prev(namesake.base()));
  if (inherited && kind == "pose") place = namesake.base();
  entries.insert(place, std::move(entry));
}

}

void SkeletonText::Word::Fail(const std::string& what) const {
  throw ContentError(file->path + ":" + std::to_string(line) + ": " + what);
}

SkeletonText::SkeletonText(const AssetFile& file) { m_Entries = Read(Open(file)); }

std::vector<Entry> SkeletonText::Read(std::shared_ptr<File> file) {
  // Listed before its "like" is followed, so a chain that leads back here is refused instead of
  // being read for ever.
  m_Files.push_back(file);
  std::vector<Entry> own = Cut(*file);
  if (own.empty() || own[0][0].text != "like") return own;

  if (own[0].size() != 2) own[0][0].Fail("it can be like one other skeleton");
  const Word& name = own[0][1];
  const auto other = Assets::Load<File>(name.text);
  if (!other) name.Fail("there is no skeleton " + name.Quoted());
  for (const auto& read : m_Files)
    if (read->path == other->path) name.Fail(name.Quoted() + " would be like itself");

  std::vector<Entry> entries = Read(other);
  // LayOver finds its place by binary search and needs sorted entries. The sort is stable because
  // order within a kind matters.
  std::stable_sort(entries.begin(), entries.end(), ComesEarlier);
  for (size_t i = 1; i < own.size(); ++i) LayOver(entries, std::move(own[i]));
  return entries;
}
