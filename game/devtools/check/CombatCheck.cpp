/*
 * Goes through the tables of combat and logs an error for a word or a reference in them that leads
 * to nothing. Run takes the bullets first, then the suppress rules, the buffs and the two material
 * tables. Each check sets m_Place before it calls Word or Fault, since Fault puts it before what
 * it logs. A bullet is looked at twice: as written, for its words, and as the game has read it,
 * for what its effects name, so the tables must have been read before.
 */
#include <set>

#include "engine/audio/AudioClip.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/combat/BulletBaseData.h"
#include "game/combat/SuppressRule.h"
#include "game/combat/buffs/BaseBuff.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/devtools/check/ContentCheck.h"
#include "game/tables/BaseDataMananger.h"

// The tables of combat take a misspelt word as the first of its kind, and ask for what they name only at a hit.

namespace {

class CombatCheck {
 public:
  void Run() {
    if (const auto file = XmlTable("Config/BulletTemplate.xml", Text("BulletTemplate")))
      for (const auto bullet : file->Root().children("bullet")) CheckBullet(*file, bullet);
    for (const auto& table : Assets::Texts("Config/Monster/SuppressRule")) CheckRules(*table);
    ForRows(Text("BuffForm"), [&](auto cell) {
      m_Place = "BuffForm " + cell("ID");
      if (!BaseBuff::IsKind(cell("ClassName"))) Fault("there is no kind", cell("ClassName"));
    });
    ForRows(Text("MaterialAudioData"), [&](auto cell) { CheckSounds(cell); });
    ForRows(Text("MaterialEffectData"), [&](auto cell) { CheckSparks(cell); });
  }

 private:
  static std::string Text(const std::string& table) { return Tables().GetConfigByPath("Config/" + table).value_or(""); }
  static BaseDataMananger& Tables() { return BaseDataMananger::Instance(); }
  void Fault(std::string_view what, std::string_view word = "") { Log::Error("{}: {} {}", m_Place, what, word); }
  template <class E>
  E Word(std::string_view word) {
    E value{};
    if (!FromText(word, value)) Fault("unknown word", word);
    return value;
  }

  void CheckBullet(const XmlFile& file, pugi::xml_node bullet) {
    const std::string id = bullet.attribute("id").value();
    // PlaceOf brings file and line, so this reads like "Config/BulletTemplate.xml:12: bullet 7".
    m_Place = PlaceOf(file, bullet) + "bullet " + id;
    if (const auto weapon = bullet.attribute("weapon")) Word<WeaponType>(weapon.value());
    for (const auto effect : bullet.children("effect"))
      for (const auto attribute : effect.attributes()) {
        // The attributes are taken as they are written, so one that is left out isn't reported.
        const std::string_view name = attribute.name(), word = attribute.value();
        if (name == "type") Word<EBulletEffect>(word);
        if (name == "targets") Word<EBulletCollideGroup>(word);
        if (name == "str") Word<CreateMoment>(word);
        if (name == "suppressType") Word<EHurt>(word);
      }
    // An id that is no number becomes 0 here. Without a record there are no effects to go on with.
    const auto* data = Tables().GetBulletData(bullet.attribute("id").as_int());
    if (!data) return Fault("isn't read");
    for (const auto& effect : data->EffectParamList()) CheckEffect(effect);
  }

  void CheckEffect(const BulletBaseData::SBulletEffectParam& effect) {
    using enum EBulletEffect;
    // Just the type is given, the rest keeps its defaults: all that is asked is whether anything
    // is made of this type.
    if (!BulletEffectBase::Make({.Type = effect.Type})) Fault("nothing comes of", ToText(effect.Type));
    // A buff whose id is 0 counts as missing.
    if (effect.Type == addBuff && !Tables().GetBuffInfo(effect.BuffId).id)
      Fault("there is no buff", ToText(effect.BuffId));
    int row = 0;
    // The table is asked only after the text has been read as a number, so a row left from before
    // is never looked up.
    if (effect.Type == playAudioEffect && (!FromText(effect.Str, row) || !Tables().GetMaterialAudio(row).ID))
      Fault("there are no sounds", effect.Str);
    if (effect.Type == playSpineEffect)
      for (const auto id : Split(effect.Str, ';'))
        if (!FromText(id, row) || !Tables().GetMaterialEffectData(row).ID) Fault("there are no sparks", id);
    // Str is taken for the name of a curve only when the hurt is one of these two.
    const bool flies = effect.SubType == int(EHurt::flyFall) || effect.SubType == int(EHurt::fluFalling);
    if (effect.Type == suppress && flies && !Assets::Load<Template>("Curves/" + effect.Str))
      Fault("there is no curve", effect.Str);
  }

  void CheckRules(const TextAsset& table) {
    // The name of the table is itself a word: it must be a kind of monster.
    m_Place = "rules " + table.name;
    Word<ESuppressMonsterType>(table.name);
    std::set<std::string> blows;
    ForRows(table.text, [&](auto cell) {
      // Weapon and original hurt together are the key of a rule. The set belongs to one table, so
      // the same pair may stand in another; a repeated row is reported, and its words are still
      // checked.
      const std::string blow = cell("WeaponType") + " " + cell("Original");
      if (!blows.insert(blow).second) Fault("only the first rule counts for", blow);
      Word<WeaponType>(cell("WeaponType"));
      for (const char* column : {"Original", "SwitchState", "ArmorState"}) Word<EHurt>(cell(column));
    });
  }

  void CheckSounds(const Cell& cell) {
    m_Place = "MaterialAudioData " + cell("ID");
    for (const char* column : {"Flesh", "Metal", "Wood", "Crit"}) {
      const std::string entries = cell(column);
      // Two levels of lists: "a|b;c" asks for a, b and c. Empty parts are passed over.
      for (const auto entry : Split(entries, ';'))
        for (const auto path : Split(entry, '|'))
          if (!path.empty() && !Assets::Load<AudioClip>(path)) Fault("there is no sound", path);
    }
  }

  void CheckSparks(const Cell& cell) {
    m_Place = "MaterialEffectData " + cell("ID");
    for (const std::string column : {"Flesh", "Metal", "Wood", "Crit"}) {
      const std::string pathList = cell(column), clipList = cell("AniName" + column);
      const auto paths = Split(pathList, ';'), clips = Split(clipList, ';');
      // Path and clips belong together by their position, and the first empty path ends the list.
      // With the paths "a;b" and the clips "x|y", a must have both x and y, while b has no entry
      // and is asked for "?", which gets it reported unless it has a clip of that name.
      for (size_t i = 0; i < paths.size() && !paths[i].empty(); ++i) {
        const auto effect = Assets::Load<Template>(paths[i]);
        if (!effect) Fault("there is no effect", paths[i]);
        if (!effect || cell("IsSpine") != "true") continue;
        // The skeleton must be on the root itself; without one, each clip named is reported.
        const auto* skeleton = effect->Root().TryGet<Skeleton>();
        for (const auto clip : Split(i < clips.size() ? clips[i] : "?", '|'))
          if (!skeleton || !skeleton->Data()->FindClip(clip)) Fault("there is no clip", clip);
      }
    }
  }

  std::string m_Place;
};

}

void CheckCombat() { CombatCheck().Run(); }
