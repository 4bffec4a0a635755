#include <regex>

#include "ContentFolders.h"
#include "engine/scene/files/AssetFiles.h"
#include "game/progression/collections/LiteratureData.h"
#include "tests/support/Ledger.h"

// The game's own tables of what she can own: it can all be had.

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
    for (const auto& file : is_directory(place) ? AssetFiles(place) : std::vector{place}) {
      const std::string text = Files::Read(file).value();
      for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match)
        sums[(*match)[1]] += (*match)[2].matched ? std::stoi((*match)[2]) : 1;
    }
  }
};

}

TEST_F(LedgerContent, ItemsAndRunesFitTogether) {
  for (const int id : IdsOf("ItemForm")) {
    const SItemInfo& item = *Tables().GetItemInfo(id);
    EXPECT_EQ(item.type == EItemType::xueYin, Runes().GetXueYin(id) != nullptr) << id;
  }
  for (const auto& rune : Tables().GetAllXueYinData()) {
    EXPECT_EQ(Tables().GetItemInfo(rune.templateId)->color, rune.color) << rune.templateId;
    if (rune.upgradeID != 0) {
      EXPECT_EQ(Tables().GetXueYinInfo(rune.upgradeID).type, rune.type) << rune.templateId;
    }
  }
}

TEST_F(LedgerContent, TheWorldHoldsEveryItemAndTextAndThePriceOfAllRunes) {
  std::map<std::string, int> given, foes;
  for (const char* path : {"ScenePart", "Config/SceneScript.xml", "Config/MissionScript.xml"})
    Tally(path, std::regex(R"(getItem\((\d+)(?:,(\d+))?\))"), given);
  for (const int id : IdsOf("ItemForm")) {
    const bool isOwed =
        id != ItemID::Points && id != ItemID::Coins;  // deeds bring the one, and nothing costs the other
    EXPECT_TRUE(given.contains(ToText(id)) || Has(id) > 0 || !isOwed) << "nothing gives " << id;
  }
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
    for (const auto kind : achievement->Requires().m_NeedCountType) Report(info.Statistics.Type, int(kind));
    Report(info.Statistics.Type, info.Statistics.Number);
  }
  Restart();
  EXPECT_EQ(Achievements().getFinishedAchievement().size(), IdsOf("Achievement").size());
}

/// She may save her crystals for the best runes.
TEST_F(LedgerContent, RunesCountForTheirAchievementsInAnyOrder) {
  using enum EStatisticsType;
  for (const auto color : {conbine_razortail, conbine_purple, conbine_blue, conbine_green}) Report(color);
  EXPECT_EQ(Achievements().getFinishedAchievement().size(), 4u);
}
