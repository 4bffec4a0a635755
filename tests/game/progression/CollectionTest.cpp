/*
 * Tests the texts and the bestiary that she collects. Letters are found and read by id, and one
 * string shows the whole list, so that order, membership and the marks for new ones are compared
 * at once. The slot tests save, damage and reload two slots to see that each keeps its own finds.
 * The bestiary test reads a small table of its own after a restart.
 */
#include "game/progression/collections/LiteratureMgr.h"
#include "game/progression/collections/MonsterReadData.h"
#include "tests/support/Ledger.h"

namespace {

class Collections : public LedgerTest {
 protected:
  Collections() {
    // Series "a" holds texts 1 and 2, "b" holds 3. The id "five" is no number, which costs the
    // third series its text 4 as well.
    game.Write("Config/Literature.xml", R"(<root><Literature type="Letter">
      <Series nameKey="a" info=""><Item nameKey="" ID="1" info=""/><Item nameKey="" ID="2" info=""/></Series>
      <Series nameKey="b" info=""><Item nameKey="" ID="3" info=""/></Series>
      <Series nameKey="broken" info=""><Item nameKey="" ID="4" info=""/><Item nameKey="" ID="five" info=""/></Series>
    </Literature></root>)");
    Restart();
  }

  static LiteratureMgr& Mgr() { return LiteratureMgr::Instance(); }
  /// The letters as the page lists them, with a star on what is new: "b*(3*) a(1)".
  static std::string Letters() {
    constexpr auto Letter = LiteratureData::ELiteratureType::Letter;
    std::string list;
    for (const auto* series : Mgr().GetLiteratureByType(Letter)) {
      list += series->name + (series->isRead ? "(" : "*(");
      for (const auto* text : Mgr().GetCurLiteratureList(Letter, series->name))
        list += ToText(text->m_id) + (text->m_isRead ? "" : "*");
      list += ") ";
    }
    return std::string(Trim(list));
  }
};

}

TEST_F(Collections, SeriesAreListedAsSheFindsThemAndAreNewUntilAllIsRead) {
  constexpr auto Find = &LiteratureMgr::GetLiterature, Read = &LiteratureMgr::ReadLiterature;
  // Series stand in the order of their first find, but texts keep the order of the file: 1 comes
  // before 2 although it was found later. Finding 3 again marks its series as new and leaves the
  // text read.
  const std::tuple<decltype(Find), int, const char*> steps[] = {
      {Find, 3, "b*(3*)"},         {Find, 2, "b*(3*) a*(2*)"}, {Read, 2, "b*(3*) a(2)"},
      {Find, 1, "b*(3*) a*(1*2)"}, {Read, 3, "b(3) a*(1*2)"},  {Read, 1, "b(3) a(12)"},
      {Find, 3, "b*(3) a(12)"},    {Find, 4, "b*(3) a(12)"},   {Read, 4, "b*(3) a(12)"}};
  for (const auto& [operation, id, letters] : steps) {
    (Mgr().*operation)(id);
    EXPECT_EQ(Letters(), letters);
  }
  EXPECT_TRUE(game.Logged("there is no literature 4"));
  EXPECT_THAT(Mgr().GetLiteratureByType(LiteratureData::ELiteratureType::Book), testing::IsEmpty());
  NewGame(0, GameLevel::Normal);
  EXPECT_EQ(Letters(), "");
}

TEST_F(Collections, EachSlotHasItsOwnTexts) {
  for (const int id : {3, 2}) Mgr().GetLiterature(id);
  Mgr().ReadLiterature(2);
  Saves().SaveAll();
  NewGame(1, GameLevel::Normal);
  Mgr().GetLiterature(1);
  Saves().SaveAll();
  Restart();
  Saves().LoadAll(0);
  EXPECT_EQ(Letters(), "b*(3*) a(2)");
  EXPECT_EQ(Mgr().LastFound()->m_id, 2);
  Saves().LoadAll(1);
  EXPECT_EQ(Letters(), "a*(1*)");

  // The unknown z and the second a are ignored. Series b is missing from the order but has a text
  // that was found, so it is added at the end.
  Spoil("testSave_0.xml", "<getTypeList>", "<literatureList>",
        "<getTypeList>a,z,a</getTypeList><literatureList><i id='77' isGet='true'/>");
  // Without the saved menu functions, the one for the texts has to be opened again from what was
  // found.
  Spoil("testSave_0.xml", "<Functions>", "</Functions>", "");
  Saves().LoadAll(0);
  EXPECT_EQ(Letters(), "a(2) b*(3*)");
  EXPECT_TRUE(She().MenuFunctions()[size_t(MenuFunction::Literacture)]) << "what she has found can be read";
  Spoil("testSave_1.xml", "<Literature>", "</Literature>", "");
  Saves().LoadAll(1);
  EXPECT_EQ(Letters(), "");
}

TEST_F(Collections, TheBestiaryKeepsSkillsInTheirSlots) {
  // Skills come in threes after the scale. In row 7 the second group has no name and leaves its
  // slot empty instead of moving the third one up; a fifth group is not taken. Row 8 has too few
  // cells and gets no skills at all.
  Table("Monster/MonsterReadForm",
        "ID,Type,Name,Detial,Scale,skill1\n7,Boss,n,d,1.5,a,b,c,,x,x,e,f,g,,,,fifth,x,x\n8,Boss,n,d,1,a,b,c\n");
  Restart();
  EXPECT_TRUE(game.Logged("This Config Is Error : MonsterReadForm"));
  std::string skills;
  for (const auto& skill : Tables().GetMonsterReadInfo(7).skill) skills += skill.name + skill.type + skill.detial + ";";
  // Ten slots in all: the first and the third are filled, the others are empty.
  EXPECT_EQ(skills, "abc;;efg;;;;;;;;");
  EXPECT_EQ(Tables().GetMonsterReadInfo(7).type, MonsterReadType::Boss);
  EXPECT_THAT(Tables().GetMonsterReadInfo(8).skill, testing::IsEmpty());
}
