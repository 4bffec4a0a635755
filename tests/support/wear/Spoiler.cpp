/*
 * Damages the text of a file at random and writes down how. SpoiledFile::Of sets Spoilers on the
 * file until its text differs; Spoil draws one way of damage, which picks spans of the text and
 * hands them to Put, and Put notes the line and the kind, keeps the place and replaces the span.
 * Spans are plain offsets, so a Put that changes the length makes those behind it wrong.
 */
#include "tests/support/wear/Spoiler.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

namespace {

constexpr const char* Numbers[] = {
    "0",     "-1",   "1",    "2",     "-7",         "99",         "100000",      "-100000",    "0.0000001",
    "1e-38", "1e18", "3e38", "-3e38", "2147483647", "2147483647", "-2147483648", "4294967296", "99999999999999999999",
    "nan",   "inf",  "",     "-",     "0.5",        "0",          "-1",          "1000000000"};
constexpr const char* Names[] = {"", "x", "None", "Max", "end", "..", "/", "{0}{}%s", "<color=", "灯", "true", "false"};
constexpr size_t Depths[] = {3, 90, 5000};

struct Span {
  size_t at = 0, size = 0;
};

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsOfName(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '/'; }

class Spoiler {
 public:
  Spoiler(SpoiledFile& file, Chance& chance) : m_File(file), m_Text(file.text), m_Chance(chance) {}

  /// Mostly in ways that a parser lets pass.
  void Spoil() {
    const bool binary = m_File.path.ends_with(".png") || m_File.path.ends_with(".wav");
    // The ranges below are weights: of 26 ways, 3 to 11 change a number. A png or wav gets only 0
    // to 2, a cut or flipped bytes. An empty text has nothing to cut or flip, so it goes to 3,
    // which inserts a number.
    const size_t way = m_Text.empty() ? 3 : m_Chance.Below(binary ? 3 : 26);
    if (way == 0) return Put({m_Chance.OneIn(8) ? 0 : Anywhere(), m_Text.npos}, "", "cut off");
    // Way 2 keeps to the first 48 bytes of a png or wav, where the header usually stands.
    if (way <= 2) return FlipBytes(binary && way == 2 ? std::min<size_t>(m_Text.size(), 48) : m_Text.size());
    if (way <= 11) return Put(Number(), m_Chance.Pick(Numbers), "number");
    if (way <= 14) return ChangeName();
    if (way == 15) return Put(Value(), m_Chance.Pick(Names), "name");
    if (way <= 17) return Put(Line(), "", "line dropped");
    if (way <= 19) return DoubleLine();
    if (way == 20) return SwapLines();
    if (way == 21) return DropElement();
    if (way == 22) return Nest();
    if (way <= 24) return CrossIds();
    CloseCircle();
  }

 private:
  size_t Anywhere() { return m_Text.empty() ? 0 : m_Chance.Below(m_Text.size()); }
  std::string TextOf(Span span) const { return m_Text.substr(span.at, span.size); }

  void Put(Span span, const std::string& text, std::string_view how) {
    const auto line = 1 + std::count(m_Text.begin(), m_Text.begin() + ptrdiff_t(span.at), '\n');
    m_File.how += fmt::format("{}:{}: {} {:.40}; ", m_File.path, line, how, text.substr(0, text.find('\n')));
    m_File.at = span.at;
    m_Text.replace(span.at, span.size, text);
  }

  /// One of the runs of letters, digits and so on that fit.
  Span Word(auto belongs, auto fits) {
    std::vector<Span> words;
    for (size_t at = 0; at < m_Text.size(); ++at) {
      size_t end = at;
      while (end < m_Text.size() && belongs(m_Text[end])) ++end;
      if (end > at && fits(at, end)) words.push_back({at, end - at});
      // The character at end is not part of a run, so the loop may step over it.
      at = end;
    }
    // If nothing fits, the span is empty and at a random place, and Put then inserts instead of
    // replacing.
    return words.empty() ? Span{Anywhere(), 0} : m_Chance.Pick(words);
  }
  // Takes the 12 of x="12" but not that of a_12, where it belongs to a name; a run that ends in a
  // dot or a minus is passed over.
  Span Number() {
    return Word(
        [](char c) { return IsDigit(c) || c == '.' || c == '-'; },
        [this](size_t at, size_t end) { return IsDigit(m_Text[end - 1]) && (at == 0 || m_Text[at - 1] != '_'); });
  }
  /// A name that is not one of XML's own.
  Span Value() {
    // In a tag that reads a cmd="run", the a follows the bracket and cmd comes before an equals
    // sign, so only run is left. At the end of the text m_Text[end] reads the string's closing
    // null, which is allowed.
    return Word(IsOfName, [this](size_t at, size_t end) {
      return !IsDigit(m_Text[at]) && m_Text[at] != '/' && (at == 0 || m_Text[at - 1] != '<') && m_Text[end] != '=';
    });
  }
  Span LineAt(size_t at) const {
    // Searching from at - 1 keeps a newline with the line it ends: in two lines ab and cd, at = 2
    // gives a span at 0 of size 3. If the last line has no newline, the span stops at the end of
    // the text.
    const size_t begin = at == 0 ? 0 : m_Text.rfind('\n', at - 1) + 1;
    return {begin, std::min(m_Text.find('\n', at), m_Text.size() - 1) + 1 - begin};
  }
  Span Line() { return LineAt(Anywhere()); }

  void FlipBytes(size_t within) {
    for (size_t count = 1 + m_Chance.Below(4); count > 0; --count) {
      const size_t at = m_Chance.Below(within);
      m_Text[at] = char(m_Chance.OneIn(2) ? m_Text[at] ^ 1 << m_Chance.Below(8) : int(m_Chance.Below(256)));
      // The byte has been changed already; the empty span only makes Put record it.
      Put({at, 0}, "", "byte flipped");
    }
  }

  /// For another of the file, if possible one that stands in the same kind of place.
  void ChangeName() {
    const Span name = Value();
    // The four characters before a word stand for its kind of place: a value after id=" is matched
    // with others after id=".
    const auto before = [this](size_t at) { return std::string_view(m_Text).substr(at - std::min<size_t>(at, 4), 4); };
    const Span other =
        m_Chance.OneIn(3) ? Value() : Word(IsOfName, [&](size_t at, size_t) { return before(at) == before(name.at); });
    const std::string fresh = TextOf(other);
    // The search may have found the same name again, and the x then still makes a change.
    Put(name, fresh == TextOf(name) ? fresh + "x" : fresh, "name");
  }

  void DoubleLine() {
    const Span line = Line();
    Put({line.at, 0}, TextOf(line), "line doubled");
  }

  void SwapLines() {
    Span first = Line(), second = Line();
    if (first.at > second.at) std::swap(first, second);
    const std::string upper = TextOf(first), lower = TextOf(second);
    // The later line is replaced first, because a new length of the earlier one would shift its
    // offset.
    Put(second, upper, "line swapped");
    Put(first, lower, "line swapped");
  }

  /// An element without children, or else a field.
  void DropElement() {
    const size_t end = m_Text.find("/>", Anywhere());
    // With no self-closing end after the random place, both positions are npos and a field is
    // dropped instead.
    const size_t begin = end == m_Text.npos ? end : m_Text.rfind('<', end);
    begin == m_Text.npos ? Put(Value(), "", "field dropped") : Put({begin, end + 2 - begin}, "", "element dropped");
  }

  /// An element in so many of its own kind, or a word in so many calls.
  void Nest() {
    const size_t begin = m_Text.find('<', Anywhere()), end = m_Text.find('>', begin);
    // A letter after the bracket rules out closing tags, comments and declarations.
    const bool element = end != m_Text.npos && std::isalpha(static_cast<unsigned char>(m_Text[begin + 1]));
    const Span span = element && m_Chance.Below(4) > 0 ? Span{begin, 0} : Value();
    std::string open = "sendMsg(", close = ")";
    if (span.size == 0 && element) {
      // A self-closing tag loses its slash here, so that it can hold others. Its name, cut at the
      // first blank, newline or bracket, makes the closing tag.
      open = m_Text.substr(begin, end - begin - (m_Text[end - 1] == '/')) + ">";
      close = "</" + open.substr(1, open.find_first_of(" \n>") - 1) + ">";
    }
    std::string opens, closes;
    for (size_t depth = m_Chance.Pick(Depths); depth > 0; --depth) opens += open, closes += close;
    Put(span, opens + TextOf(span) + closes, "nested");
  }

  /// One to three other ids where one is named: so things come to control each other, and themselves.
  void CrossIds() {
    const auto attribute = [this](size_t at) {
      // Gives the attribute with its equals sign: npcID= for the 12 in npcID="12". In a list such
      // as "12,15" both numbers find the same opening quote.
      const size_t quote = m_Text.rfind('"', at), name = m_Text.find_last_of(" \n", quote) + 1;
      return quote == m_Text.npos ? "" : std::string_view(m_Text).substr(name, quote - name);
    };
    const auto isId = [&](size_t at, size_t) {
      const auto name = attribute(at);
      return name.ends_with("ID=") || name.ends_with("id=") || name.ends_with("Id=");
    };
    // A bare ID= has just three characters: its numbers may be copied from, but they are not
    // chosen for replacement.
    const auto namesOther = [&](size_t at, size_t end) { return isId(at, end) && attribute(at).size() > 3; };
    const Span named = Word(IsDigit, namesOther);
    std::string ids = TextOf(Word(IsDigit, isId));
    while (m_Chance.OneIn(2)) ids += "," + TextOf(Word(IsDigit, isId));
    Put(named, ids, "ids");
  }

  /// The file is like itself or contains itself, or an entry names itself where it named another.
  void CloseCircle() {
    for (const std::string_view mark : {"like=\"", "template=\"", "like "}) {
      const size_t found = m_Text.find(mark), at = found + mark.size();
      if (found == m_Text.npos) continue;
      // So Config/a/b.xml names itself b, while x/b.xml names itself x/b.
      const std::string self = m_File.path.starts_with("Config") ? m_File.Name() : m_File.Asset();
      return Put({at, m_Text.find_first_of("\" \n", at) - at}, self, "circle");
    }
    const Span number = Number();
    // Entry searches backward from this place, so it must be set before Entry is called.
    m_File.at = number.at;
    const std::string script = m_File.Entry("<cutscene ID=\"");
    const size_t step = m_Text.find("<a cmd=", number.at);
    if (!script.empty() && step != m_Text.npos)
      return Put({step, 0}, fmt::format("<a cmd=\"runScriptIDByResult(isInFight(),{0},{0})\"/>", script), "circle");
    // In a table the first word of the number's own row takes its place; elsewhere another number
    // does.
    Put(number, m_File.path.ends_with(".csv") ? m_File.Entry("\n") : TextOf(Number()), "circle");
  }

  SpoiledFile& m_File;
  std::string& m_Text;
  Chance& m_Chance;
};

}

SpoiledFile SpoiledFile::Of(std::string path, std::string text, Chance& chance) {
  // A step may leave the text as it was, as when a line is swapped with itself, so it repeats
  // until something differs. After that, one time in four adds a further step.
  SpoiledFile file{std::move(path), text, ""};
  while (file.text == text || chance.OneIn(4)) Spoiler(file, chance).Spoil();
  return file;
}

std::string SpoiledFile::Entry(std::string_view mark) const {
  // The mark may begin at the damage itself, but not after it.
  const size_t found = text.rfind(mark, at);
  if (found == text.npos) return "";
  const auto begin = text.begin() + ptrdiff_t(found + mark.size());
  return {begin, std::find_if_not(begin, text.end(), IsOfName)};
}
