/*
 * Reads the tables of monsters, belongings, achievements and moves row by row, and logs words,
 * texts, pictures and rows that are missing. Run first gathers the keys of all languages in
 * m_Texts, because the checks after it look them up there. Most of these go through EachRow, which
 * reads a record, checks its words and hands it on. m_Where always tells what is being looked at;
 * Fault puts it before its message, so it must be set first.
 */
#include <map>
#include <set>

#include "engine/scene/files/Template.h"
#include "game/actors/CharacterBaseData.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/CSVReader.h"
#include "game/devtools/MoveDemo.h"
#include "game/devtools/check/ContentCheck.h"
#include "game/monsters/MonsterPropertyData.h"
#include "game/progression/achievements/AchieveData.h"
#include "game/progression/collections/MonsterReadData.h"
#include "game/progression/items/ItemData.h"
#include "game/progression/pages/SkillList.h"
#include "game/progression/runes/XueYinData.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/widgets/SpriteArrayCash.h"

// A row that is missing reads as one of zeros, a misspelt word as the first of its kind, and a key without a text as
// itself.

namespace {

class RowCheck {
 public:
  void Run() {
    // The language is what follows the last underscore, as CN in LanguageIdea_CN, and the key of a
    // line is what stands before its first comma. The tables of one language are thrown together,
    // so a key may be in any of them.
    for (const auto& table : Assets::Texts("Config"))
      if (const size_t mark = table->name.rfind('_'); table->name.starts_with("Language") && mark != table->name.npos)
        for (const auto line : Split(table->text, '\n'))
          m_Texts[table->name.substr(mark + 1)].emplace(Split(line, ',')[0]);
    // Each difficulty has a table of its own, which must be complete by itself.
    for (const GameLevel level : {GameLevel::Easy, GameLevel::Normal, GameLevel::Hard, GameLevel::Hell})
      CheckMonsters("Monster/MonsterForm_" + ToText(level));
    CheckBestiary();
    CheckBelongings();
    CheckDeeds();
    for (const auto& [type, list] : Tables().GetLiteratureData())
      for (const auto& series : list) {
        m_Where = "Literature.xml: " + series.name;
        Texts({series.name, series.info});
        for (const auto& text : series.LItemList) Texts({text.name, text.info});
      }
    CheckMoves();
  }

 private:
  static BaseDataMananger& Tables() { return BaseDataMananger::Instance(); }

  /// Calls check(record) for each row, after its words.
  template <Record T, class F>
  void EachRow(const std::string& table, F check) {
    const auto text = Tables().GetConfigByPath("Config/" + table);
    // One error for the whole table; none of its rows is checked then.
    if (!text) return Log::Error("there is no Config/{}.csv", table);
    CSVReader csv(*text);
    csv.SetKeyRow(1);
    for (int row = 2; row < csv.MaxRow(); ++row) {
      m_Where = fmt::format("{}.csv: {}", table, csv.GetData(row, 0));
      Guard(m_Where, [&] {
        // The record no longer shows whether a word was misspelt. So its fields are gone through a
        // second time, and for those that are enums the word is read again from the column of the
        // same name. Fields of other types are left alone.
        T record = csv.GetRecord<T>(row);
        const auto words = [&](const char* column, auto& field) {
          using Field = std::decay_t<decltype(field)>;
          if constexpr (NamedEnum<Field>)
            if (const std::string& word = csv.GetData(row, csv.GetColIndex(column)); !FromText(word, field))
              Fault("{} can't be \"{}\"", column, word);
        };
        record.Fields(words);
        check(record);
      });
    }
  }
  template <class... T>
  void Fault(fmt::format_string<T...> text, T&&... values) const {
    Log::Error("Config/{}: {}", m_Where, fmt::format(text, std::forward<T>(values)...));
  }

  // Each key must be there in each language. CN and US are in the map from the start, so a
  // language without a single table has all its keys reported instead of being passed over.
  void Texts(std::initializer_list<std::string> keys) const {
    for (const std::string& key : keys)
      for (const auto& [language, texts] : m_Texts)
        if (!texts.contains(key)) Fault("there is no text {} in {}", key, language);
  }
  void Icons(const std::string& owner, std::initializer_list<std::string> names) const {
    // If the template doesn't load, all the names are reported as missing from it.
    const auto icons = Assets::Load<Template>(owner);
    for (const std::string& name : names)
      if (!icons || !icons->Root().Get<SpriteArrayCash>().GetByName(name)) Fault("{} has no picture {}", owner, name);
  }

  void CheckMonsters(const std::string& table) {
    std::vector<int> rows;
    EachRow<MonsterInfo>(table, [&](const MonsterInfo& monster) { rows.push_back(monster.id); });
    // EachRow leaves this at its last row, but what follows concerns the table as a whole.
    m_Where = table + ".csv";
    // A row is needed just for characters that have an AI file. It is found by the asset id, not
    // by the name.
    for (const auto& [who, record] : CharacterRecords())
      if (!record->AIFile().empty() && std::ranges::count(rows, record->AssetID()) == 0)
        Fault("there is no row {} for {}", record->AssetID(), who);
  }

  void CheckBestiary() {
    EachRow<MonsterReadInfo>("Monster/MonsterReadForm", [&](const MonsterReadInfo& row) {
      Texts({row.name, row.detial});
      // The name serves twice: as the key of a text and as the name of the actor's file.
      if (!Assets::Load<Template>("Actor/" + row.name)) Fault("there is no Actor/{}", row.name);
      for (const auto& skill : Tables().GetMonsterReadInfo(row.id).skill)
        if (!skill.name.empty()) Texts({skill.name, skill.type, skill.detial});
    });
  }

  void CheckBelongings() {
    EachRow<SItemInfo>("ItemForm", [&](const SItemInfo& item) {
      Texts({item.name, item.infoStr});
      Icons("UI/Page/GetThings", {item.icon});
    });
    EachRow<SXueYinInfo>("XueYinForm", [&](const SXueYinInfo& rune) {
      // A rune takes its texts and pictures from the item that it points to, so without one there
      // is nothing more to check.
      const SItemInfo* item = Tables().GetItemInfo(rune.templateId);
      if (!item) return Fault("ItemForm has no row for it");
      if (!Tables().GetItemInfo(rune.crystalID)) Fault("there is no crystal {}", rune.crystalID);
      // Name and description were checked with the row of the item; what is left is the text of
      // the effect.
      Texts({item->effectStr});
      Icons("UI/Parts/RuneIcons", {item->icon, item->iconNoHave, item->iconActive});
    });
  }

  void CheckDeeds() {
    EachRow<AchievementInfo>("Achievement", [&](const AchievementInfo& deed) {
      Texts({deed.Name, deed.Statistics.TextInfo});
      // An icon "A" needs "A_Gray" beside it.
      Icons("UI/Parts/AchievementIcons", {deed.Icon, deed.Icon + "_Gray"});
      // For this type the value is a list of kinds of monsters, such as "a;b". For others it isn't
      // looked at.
      if (deed.Statistics.Type != EStatisticsType::killMonsterType) return;
      for (const auto word : Split(deed.Statistics.Value, ';'))
        if (EMonsterType kind{}; !FromText(word, kind)) Fault("there is no kind of monster {}", word);
    });
  }

  void CheckMoves() {
    std::set<std::string> films;
    // All the names are gathered before the first skill is compared, so the order of the rows
    // doesn't matter.
    EachRow<MoveDemo>("MoveDemos", [&](const MoveDemo& move) { films.insert(move.Name); });
    for (const WeaponType weapon : {WeaponType::DualBlade, WeaponType::GreatSword, WeaponType::LongBow})
      for (const SkillInfo& skill : SkillsOf(weapon)) {
        // Set twice for each skill, since its film and its texts are missing from different
        // tables.
        m_Where = "MoveDemos.csv: " + skill.clip;
        if (!films.contains(skill.clip)) Fault("the skill page has no film of it");
        m_Where = "Language_*.csv: " + skill.clip;
        Texts({skill.name, skill.Detial()});
      }
  }

  std::string m_Where;
  /// By language, the keys that have one.
  std::map<std::string, std::set<std::string, std::less<>>> m_Texts = {{"CN", {}}, {"US", {}}};
};

}

void CheckRows() { RowCheck().Run(); }
