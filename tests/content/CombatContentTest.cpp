/*
 * Goes through the tables of combat and collects a line for each word, number or path that leads
 * nowhere. CombatCheck::Run visits bullets, suppress rules, buffs, sounds and sparks in turn; each
 * check sets m_Place first, which Fault puts before its message. One test expects no faults in the
 * game's own content, the other writes tables with mistakes and looks for them by name. The tables
 * come from the game's singletons, so a TestGame has to be alive before Run.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/audio/AudioClip.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/combat/SuppressRule.h"
#include "game/combat/buffs/BaseBuff.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/core/CSVReader.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestGame.h"

// The tables of combat take a misspelt word as the first of its kind, and ask for what they name only at a hit.

namespace {

using testing::HasSubstr;

// Meant for one Run: the faults pile up in m_Faults and aren't cleared.
class CombatCheck {
 public:
  std::vector<std::string> Run() {
    const XmlFile file("BulletTemplate", Text("BulletTemplate"));
    for (const auto bullet : file.Root().children("bullet")) CheckBullet(bullet);
    for (const auto& table : Assets::Texts("Config/Monster/SuppressRule")) CheckRules(*table);
    Rows(Text("BuffForm"), [&](auto cell) {
      m_Place = "BuffForm " + cell("ID");
      if (!BaseBuff::IsKind(cell("ClassName"))) Fault("there is no kind", cell("ClassName"));
    });
    Rows(Text("MaterialAudioData"), [&](auto cell) { CheckSounds(cell); });
    Rows(Text("MaterialEffectData"), [&](auto cell) { CheckSparks(cell); });
    return m_Faults;
  }

 private:
  using Cell = std::function<std::string(const std::string& column)>;

  // A table that can't be found becomes an empty text here.
  static std::string Text(const std::string& table) { return Tables().GetConfigByPath("Config/" + table).value_or(""); }
  static BaseDataMananger& Tables() { return BaseDataMananger::Instance(); }
  // Row 1 holds the names of the columns and the data begins in row 2. Row 0 is passed over, such
  // as the dash in Rebel.csv below. The Cell given to check refers to csv and row, so it mustn't
  // be kept beyond the call.
  static void Rows(const std::string& text, const std::function<void(Cell)>& check) {
    CSVReader csv(text);
    csv.SetKeyRow(1);
    for (int row = 2; row < csv.MaxRow(); ++row)
      check([&](const std::string& column) { return csv.GetData(row, csv.GetColIndex(column)); });
  }
  void Fault(std::string_view what, std::string_view word = "") {
    m_Faults.push_back(fmt::format("{}: {} {}", m_Place, what, word));
  }
  // After an unknown word the check goes on with E{}, the value numbered 0, so one mistake doesn't
  // hide those that follow.
  template <class E>
  E Word(std::string_view word) {
    E value{};
    if (!FromText(word, value)) Fault("unknown word", word);
    return value;
  }

  void CheckBullet(pugi::xml_node bullet) {
    m_Place = fmt::format("bullet {}", bullet.attribute("id").value());
    if (!Tables().GetBulletData(bullet.attribute("id").as_int())) Fault("isn't read");
    // No weapon at all is no fault: pugixml then gives an empty attribute, which counts as false.
    // The same goes for targets.
    if (const auto weapon = bullet.attribute("weapon")) Word<WeaponType>(weapon.value());
    for (const auto effect : bullet.children("effect")) {
      const auto text = [&](const char* name) { return std::string(effect.attribute(name).value()); };
      const auto type = Word<EBulletEffect>(text("type"));
      if (!BulletEffectBase::Make({.Type = type})) Fault("nothing comes of", text("type"));
      if (effect.attribute("targets")) Word<EBulletCollideGroup>(text("targets"));
      if (type == EBulletEffect::addBullet) Word<CreateMoment>(text("str"));
      // The lookups give back an entry in any case; an id of 0 in it is taken to mean that there
      // is no such row.
      if (type == EBulletEffect::addBuff && !Tables().GetBuffInfo(effect.attribute("buffId").as_int()).id)
        Fault("there is no buff", text("buffId"));
      if (type == EBulletEffect::playAudioEffect && !Tables().GetMaterialAudio(effect.attribute("Id").as_int()).ID)
        Fault("there are no sounds", text("Id"));
      // Id is a list here: in "3;7" both 3 and 7 must be numbers that have a row.
      if (type == EBulletEffect::playSpineEffect)
        for (const auto id : Split(effect.attribute("Id").value(), ';'))
          if (int row = 0; !FromText(id, row) || !Tables().GetMaterialEffectData(row).ID)
            Fault("there are no sparks", id);
      if (type != EBulletEffect::suppress) continue;
      // The curve is looked up with these two reactions only; with another one flyCurves may be
      // missing.
      const EHurt reaction = Word<EHurt>(text("suppressType"));
      const bool flies = reaction == EHurt::flyFall || reaction == EHurt::fluFalling;
      if (flies && !Assets::Load<Template>("Curves/" + text("flyCurves")))
        Fault("there is no curve", text("flyCurves"));
    }
  }

  void CheckRules(const TextAsset& table) {
    m_Place = "rules " + table.name;
    // The name of the file is a word as well: the rules in Rebel.csv need an ESuppressMonsterType
    // called Rebel.
    Word<ESuppressMonsterType>(table.name);
    std::set<std::string> blows;
    Rows(table.text, [&](auto cell) {
      const std::string blow = cell("WeaponType") + " " + cell("Original");
      // insert answers false for a pair it already holds, so a second row for LongBow and hurt is
      // reported, whatever else it says.
      if (!blows.insert(blow).second) Fault("only the first rule counts for", blow);
      Word<WeaponType>(cell("WeaponType"));
      for (const char* column : {"Original", "SwitchState", "ArmorState"}) Word<EHurt>(cell(column));
    });
  }

  void CheckSounds(const Cell& cell) {
    m_Place = "MaterialAudioData " + cell("ID");
    for (const char* column : {"Flesh", "Metal", "Wood", "Crit"}) {
      const std::string entries = cell(column);
      // A cell is split twice: "a|b;c" gives the paths a, b and c, and each must load. Empty ones
      // are passed over.
      for (const auto entry : Split(entries, ';'))
        for (const auto path : Split(entry, '|'))
          if (!path.empty() && !Assets::Load<AudioClip>(path)) Fault("there is no sound", path);
    }
  }

  void CheckSparks(const Cell& cell) {
    m_Place = "MaterialEffectData " + cell("ID");
    for (const std::string column : {"Flesh", "Metal", "Wood", "Crit"}) {
      // The clips for the paths in Flesh stand in AniNameFlesh.
      const std::string pathList = cell(column), clipList = cell("AniName" + column);
      const auto paths = Split(pathList, ';'), clips = Split(clipList, ';');
      // Paths and clips belong together by their position. The first empty path ends the list, so
      // an empty cell has nothing to check.
      for (size_t i = 0; i < paths.size() && !paths[i].empty(); ++i) {
        const auto effect = Assets::Load<Template>(paths[i]);
        if (!effect) Fault("there is no effect", paths[i]);
        // Clips matter only for an effect that was loaded and is marked as IsSpine.
        if (!effect || cell("IsSpine") != "true") continue;
        const auto* skeleton = effect->Root().TryGet<Skeleton>();
        // A path without an entry for its clips is looked up with "?", so that the gap is reported
        // as a missing clip. An entry may name several, as in "a|b". With no skeleton at the root,
        // each of them is a fault.
        for (const auto clip : Split(i < clips.size() ? clips[i] : "?", '|'))
          if (!skeleton || !skeleton->Data()->FindClip(clip)) Fault("there is no clip", clip);
      }
    }
  }

  std::string m_Place;
  std::vector<std::string> m_Faults;
};

}

TEST(ContentOfCombat, NamesOnlyWhatThereIs) {
  TestGame game;
  // Looked at separately, for a table that couldn't be read would give CombatCheck no rows to
  // complain about.
  EXPECT_THAT(game.m_Errors, testing::Not(testing::Contains(HasSubstr("This Config Is Error"))));
  EXPECT_THAT(CombatCheck().Run(), testing::IsEmpty());
}

TEST(ContentOfCombat, TheCheckFindsMisspeltWords) {
  TestGame game;
  game.Write("Config/BulletTemplate.xml", R"(<bullets><bullet id="1" weapon="Greatsword">
    <effect type="supress" damage="1" targets="bullet_withoutdead"/>
    <effect type="suppress" suppressType="flyFall" flyCurves="Throne"/>
    <effect type="addBuff" buffId="5"/><effect type="crash"/></bullet></bullets>)");
  // The first rule is wrong in None, with its capital. The second is for the same blow, LongBow
  // hurt, and so comes too late.
  game.Write("Config/Monster/SuppressRule/Rebel.csv",
             "-\nWeaponType,Original,SwitchState,ArmorState,Height,Distance\nLongBow,hurt,None,none,0,0\n"
             "LongBow,hurt,hurt,none,0,0\n");
  // The game has already started with its own tables; the restart makes it read those just
  // written.
  game.Restart(EGameState_CG);
  const auto faults = CombatCheck().Run();
  // Each has to turn up somewhere among the faults; others beside them don't matter.
  for (const char* fault :
       {"bullet 1: unknown word Greatsword", "supress", "bullet_withoutdead", "no curve Throne", "no buff 5",
        "nothing comes of crash", "rules Rebel: unknown word None", "only the first rule counts for LongBow hurt"})
    EXPECT_THAT(faults, testing::Contains(HasSubstr(fault)));
}
