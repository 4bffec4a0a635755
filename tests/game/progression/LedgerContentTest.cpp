#include <regex>

#include "ContentFolders.h"
#include "engine/scene/files/Template.h"
#include "game/flow/save/SystermMgr.h"
#include "game/progression/collections/LiteratureData.h"
#include "game/progression/collections/MonsterReadData.h"
#include "game/ui/widgets/SpriteArrayCash.h"
#include "tests/support/Ledger.h"

// The game's own tables of what she can own: what they name exists.

namespace {

class LedgerContent : public LedgerTest {
 protected:
  static std::vector<int> IdsOf(const std::string& table) {
    CSVReader csv(Tables().GetConfigByPath("Config/" + table).value());
    std::vector<int> ids;
    for (int row = 2; row < csv.MaxRow(); ++row) ids.push_back(csv.GetDataInt(row, 0));
    return ids;
  }
  /// For each match in this file or below this folder, adds its second group, or else 1, to the sum of its first.
  static void Tally(const std::string& path, const std::regex& pattern, std::map<std::string, int>& sums) {
    const std::filesystem::path place = std::filesystem::path(ContentSources) / path;
    if (std::filesystem::is_directory(place)) {
      for (const auto& entry : std::filesystem::directory_iterator(place))
        Tally(path + "/" + entry.path().filename().string(), pattern, sums);
      return;
    }
    const std::string text = Files::Read(place).value();
    for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match)
      sums[(*match)[1]] += (*match)[2].matched ? std::stoi((*match)[2]) : 1;
  }
  /// A key without a text reads as itself.
  static void ExpectTexts(std::initializer_list<std::string> keys) {
    for (const auto& key : keys)
      for (const auto language : {LocalSymbolData::Language::Chinese, LocalSymbolData::Language::English}) {
        SystermMgr::Instance().Language = language;
        EXPECT_NE(Tables().LSData().GetText(key), key);
      }
  }
  static void ExpectIcons(const std::string& owner, std::initializer_list<std::string> names) {
    const auto icons = Assets::Load<Template>(owner);
    for (const auto& name : names) EXPECT_TRUE(icons->Root().Get<SpriteArrayCash>().GetByName(name)) << name;
  }
};

}

TEST_F(LedgerContent, ItemsAndRunesHaveTextsIconsAndPrices) {
  EXPECT_THAT(game.m_Errors, testing::IsEmpty());
  for (const int id : IdsOf("ItemForm")) {
    const SItemInfo& item = *Tables().GetItemInfo(id);
    ExpectTexts({item.name, item.infoStr});
    ExpectIcons("UI/Page/GetThings", {item.icon});
    EXPECT_EQ(item.type == EItemType::xueYin, Runes().GetXueYin(id) != nullptr) << id;
  }
  for (const auto& rune : Tables().GetAllXueYinData()) {
    const SItemInfo *item = Tables().GetItemInfo(rune.templateId), *crystal = Tables().GetItemInfo(rune.crystalID);
    ASSERT_TRUE(item && crystal) << rune.templateId;
    ExpectTexts({item->effectStr});
    ExpectIcons("UI/Parts/RuneIcons", {item->icon, item->iconNoHave, item->iconActive});
    EXPECT_EQ(item->color, rune.color) << rune.templateId;
    if (rune.upgradeID != 0) {
      EXPECT_EQ(Tables().GetXueYinInfo(rune.upgradeID).type, rune.type) << rune.templateId;
    }
  }
}

TEST_F(LedgerContent, TheWorldHoldsEveryItemAndTextAndThePriceOfAllRunes) {
  std::map<std::string, int> given, foes;
  for (const char* path : {"ScenePart", "Config/SceneScript.xml", "Config/MissionScript.xml"})
    Tally(path, std::regex(R"(getItem\((\d+)(?:,(\d+))?\))"), given);
  for (const int id : IdsOf("ItemForm"))
    EXPECT_TRUE(given.contains(ToText(id)) || Has(id) > 0 || id == ItemID::Points) << "nothing gives " << id;
  for (const auto& [type, list] : Tables().GetLiteratureData())
    for (const auto& series : list)
      for (const auto& text : series.LItemList) EXPECT_EQ(given[ToText(text.id)], 1) << text.name;

  // Each foe leaves a soul. The ids from 100 on are those of people and of partners in a drill.
  Tally("ScenePart", std::regex(R"re(<MonsterObject [^>]*ID="(\d\d?)")re"), foes);
  for (const auto& [id, count] : foes) given[ToText(ItemID::Souls)] += count;
  std::map<int, int> prices;
  for (const auto& rune : Tables().GetAllXueYinData()) {
    prices[rune.crystalID] += rune.crystalNum;
    prices[ItemID::Souls] += rune.useSoul;
  }
  for (const auto& [id, price] : prices) EXPECT_GE(given[ToText(id)], price) << id;
}

TEST_F(LedgerContent, EveryAchievementCanBeEarnedAndIsKept) {
  She().setGameLevel(GameLevel::Hard);
  for (Achievement* achievement : Achievements().getAllAchievement()) {
    const AchievementInfo& info = achievement->Info();
    ExpectTexts({info.Name, info.Statistics.TextInfo});
    ExpectIcons("UI/Parts/AchievementIcons", {info.Icon, info.Icon + "_Gray"});
    for (const auto kind : achievement->Requires().m_NeedCountType) {
      EXPECT_NE(kind, EMonsterType::unknown) << info.ID;
      Report(info.Statistics.Type, int(kind));
    }
    Report(info.Statistics.Type, info.Statistics.Number);
  }
  Restart();
  EXPECT_EQ(Achievements().getFinishedAchievement().size(), IdsOf("Achievement").size());
}

TEST_F(LedgerContent, LiteratureAndBestiaryCanBeReadInBothLanguages) {
  EXPECT_EQ(Tables().GetLiteratureData().Size(), 5u);
  for (const auto& [type, list] : Tables().GetLiteratureData())
    for (const auto& series : list) {
      ExpectTexts({series.name, series.info});
      for (const auto& text : series.LItemList) ExpectTexts({text.name, text.info});
    }
  for (const int id : IdsOf("Monster/MonsterReadForm")) {
    const MonsterReadInfo& monster = Tables().GetMonsterReadInfo(id);
    ExpectTexts({monster.name, monster.detial});
    EXPECT_TRUE(Assets::Load<Template>("Actor/" + monster.name)) << monster.name;
    for (const auto& skill : monster.skill)
      if (!skill.name.empty()) ExpectTexts({skill.name, skill.type, skill.detial});
  }
}
