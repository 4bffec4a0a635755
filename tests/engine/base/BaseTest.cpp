/*
 * Checks the engine's base layer: events and references that notice the end of their target,
 * fields carried to XML and back, text parsing and filling, a map in order of arrival, random
 * ranges, and files with preferences. Listeners note their calls in the shared s_Calls, which the
 * event test empties at each comparison so that one batch does not leak into the next. The file
 * test runs inside a TestEngine and restarts it to see what outlasts a session.
 */
#include <gmock/gmock.h>

#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Random.h"
#include "engine/scene/files/Files.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> s_Calls;

struct Listener : Tracked {
  explicit Listener(std::string name) : m_Name(std::move(name)) {}
  void Hear(int value) {
    s_Calls.push_back(m_Name + std::to_string(value));
    // Removing itself from inside its own call changes the event's list while the event is going
    // through it; the listeners after it must still be called.
    if (m_Leaves) m_Leaves->Remove(this, &Listener::Hear);
  }
  virtual ~Listener() = default;
  std::string m_Name;
  Event<int>* m_Leaves = nullptr;
};

enum class EWord { Sun, Snow };
const auto& NamesOf(EWord) {
  static constexpr EnumName<EWord> names[] = {{"sun shine", EWord::Sun}, {"new", EWord::Snow}};
  return names;
}

struct Inner {
  int x = 0;
  void Fields(auto& f) { f("x", x); }
};
struct Save {
  int m_Level = 0;
  float m_Time = 0;
  std::string m_Name;
  EWord m_Word = EWord::Sun;
  Vector3 MCPos{0, 0, 0};
  std::vector<bool> m_Active;
  std::vector<Inner> m_List;
  std::vector<std::string> m_Texts;
  void Fields(auto& f) {
    f("m_Level", m_Level);
    f("m_Time", m_Time);
    f("m_Name", m_Name);
    f("m_Word", m_Word);
    f("MCPos", MCPos);
    f("m_Active", m_Active);
    f("m_List", m_List);
    f("m_Texts", m_Texts);
  }
};

}

TEST(Event, CallsInOrderOnceAndOnlyTheLiving) {
  Event<int> event;
  Listener a("a"), b("b");
  auto c = std::make_unique<Listener>("c");
  event.Add(&a, &Listener::Hear);
  event.Add(&b, &Listener::Hear);
  event.Add(c.get(), &Listener::Hear);
  // A second Add of the same pair leaves one entry and moves it to the end: a1 is heard once,
  // after b1 and c1.
  event.Add(&a, &Listener::Hear);
  b.m_Leaves = &event;
  event(1);
  // c goes without a Remove, and b took itself out during the first call, so the second call
  // reaches a alone.
  c.reset();
  event(2);
  EXPECT_THAT(std::exchange(s_Calls, {}), ElementsAre("b1", "c1", "a1", "a2"));

  Callback<int> callback;
  {
    Listener d("d");
    callback = Callback<int>(&d, &Listener::Hear);
    callback(3);
  }
  callback(4);
  EXPECT_THAT(std::exchange(s_Calls, {}), ElementsAre("d3"));
}

TEST(Ref, KnowsTheEndAndStaysEqual) {
  auto a = std::make_unique<Listener>("a");
  const Ref<Listener> first = a.get(), second = first, none;
  EXPECT_TRUE(first);
  EXPECT_EQ(first->m_Name, "a");
  a.reset();
  EXPECT_FALSE(first);
  // Equality outlasts the target: Get() would give null for both now, yet first still differs from
  // none, so references can't be compared by Get() alone.
  EXPECT_EQ(first, second);
  EXPECT_FALSE(first == none);
  EXPECT_EQ(first.Get(), nullptr);
  EXPECT_THROW(first->m_Name.size(), std::runtime_error);
}

TEST(Fields, ComeBackFromXmlAsTheyWentIn) {
  Save save{3, 0.1f, "Ann <3", EWord::Snow, {1, 2.5f, -3}, {true, false}, {{1}, {2}}, {"a,b", "c"}};
  pugi::xml_document document;
  FieldWriter::Add(document, save);
  std::ostringstream text;
  document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
  EXPECT_EQ(text.str(),
            "<Save><m_Level>3</m_Level><m_Time>0.1</m_Time><m_Name>Ann &lt;3</m_Name><m_Word>new</m_Word>"
            "<MCPos><x>1</x><y>2.5</y><z>-3</z></MCPos><m_Active><boolean>true</boolean><boolean>false</boolean>"
            "</m_Active><m_List><Inner><x>1</x></Inner><Inner><x>2</x></Inner></m_List>"
            "<m_Texts><string>a,b</string><string>c</string></m_Texts></Save>");

  const XmlFile file("save", text.str());
  Save back;
  FieldReader(file, file.Root(), FieldReader::Names::Loose).Read(back);
  EXPECT_EQ(back.m_Time, 0.1f);
  EXPECT_EQ(back.m_Word, EWord::Snow);
  EXPECT_EQ(back.MCPos, save.MCPos);
  EXPECT_EQ(back.m_Active, save.m_Active);
  EXPECT_EQ(back.m_List[1].x, 2);
  EXPECT_EQ(back.m_Texts, save.m_Texts);

  const XmlFile other("save", "<Save><unknown/><m_Level>7</m_Level><m_List/></Save>");
  // back still holds the first document. The unknown element is skipped, the empty m_List clears
  // the two entries, and m_Name, which is absent, keeps its value; Strict throws on the same
  // input.
  FieldReader(other, other.Root(), FieldReader::Names::Loose).Read(back);
  EXPECT_EQ(back.m_Level, 7);
  EXPECT_TRUE(back.m_List.empty());
  EXPECT_EQ(back.m_Name, "Ann <3");
  EXPECT_THROW(FieldReader(other, other.Root(), FieldReader::Names::Strict).Read(back), ContentError);
}

TEST(Text, Values) {
  struct Case {
    const char* text;
    std::optional<float> number;
  };
  const Case cases[] = {{"1.5", 1.5f}, {" -2 ", -2.f}, {"+3", 3.f}, {"1e2", 100.f}, {"1,5", {}},
                        {"", {}},      {"1.5x", {}},   {"inf", {}}, {"1e999", {}},  {"nan", {}}};
  for (const auto& [text, number] : cases) {
    // 77 shows whether a refused text touched the value: "1.5x" must return false and leave 77.
    float value = 77;
    EXPECT_EQ(FromText(text, value), number.has_value()) << text;
    EXPECT_EQ(value, number.value_or(77)) << text;
  }
  bool truth = false;
  EXPECT_TRUE(FromText("TRUE", truth) && truth);
  EXPECT_FALSE(FromText("1", truth));
  Color color;
  EXPECT_TRUE(FromText("#ff000080", color));
  EXPECT_EQ(color.r, 1);
  EXPECT_NEAR(color.a, 0.5, 0.01);
  // {1} brings in the text "{0}", which isn't filled a second time; {2} has no argument and the
  // last brace no partner, so both stay.
  EXPECT_EQ(Fill("{0}年 {1} {2}{", {"3", "{0}"}), "3年 {0} {2}{");
  EXPECT_TRUE(IsUtf8("剑 é \xef\xbf\xbd"));
  for (const char* broken : {"\xff", "\xe5\x89", "\xc0\x80", "\xed\xa0\x80"}) EXPECT_FALSE(IsUtf8(broken));
}

TEST(OrderedMap, KeepsTheOrderOfArrival) {
  OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
  map["a"] = 4;
  map["d"] = 5;
  EXPECT_TRUE(map.Remove("c"));
  EXPECT_FALSE(map.Remove("c"));
  std::string order;
  for (const auto& [key, value] : map) order += key + std::to_string(value);
  EXPECT_EQ(order, "a4b3d5");
  EXPECT_EQ(*map.Find("d"), 5);
  EXPECT_EQ(map.Find("c"), nullptr);
}

TEST(Random, StaysWithinItsBounds) {
  Random::Seed(7);
  bool low = false, high = false;
  for (int i = 0; i < 1000; ++i) {
    const int value = Random::Int(-1, 2);
    // The upper bound is left out for integers, giving -1, 0 or 1, but allowed for floats.
    ASSERT_TRUE(value >= -1 && value < 2);
    low = low || value == -1;
    high = high || value == 1;
    const float part = Random::Float(2, 3);
    ASSERT_TRUE(part >= 2 && part <= 3);
  }
  EXPECT_TRUE(low && high);
  EXPECT_EQ(Random::Int(5, 5), 5);
}

TEST(Files, AreWrittenWholeAndPreferencesSurvive) {
  TestEngine engine;
  const auto file = Files::UserFolder() / "a" / "b.xml";
  EXPECT_FALSE(Files::Read(file));
  EXPECT_TRUE(Files::Write(file, "old"));
  EXPECT_TRUE(Files::Write(file, "new"));
  EXPECT_EQ(Files::Read(file), "new");
  // b.xml is a file and can't serve as the folder of c, so the write returns false and logs a
  // line.
  EXPECT_FALSE(Files::Write(file / "c", "x"));
  EXPECT_TRUE(engine.Logged("cannot be written"));

  EXPECT_EQ(Preferences::Get("MusicValue", 1), 1);
  Preferences::Set("MusicValue", 0.3f);
  engine.Restart();
  EXPECT_EQ(Preferences::Get("MusicValue", 1), 0.3f);
  EXPECT_FALSE(Preferences::Has("SoundValue"));
  Files::Write(Files::UserFolder() / "Preferences.xml",
               "<preferences>\n<value name='MusicValue'>loud</value></preferences>");
  engine.Restart();
  EXPECT_EQ(Preferences::Get("MusicValue", 1), 1);
  EXPECT_TRUE(engine.Logged("Preferences.xml:2: no number"));
}
