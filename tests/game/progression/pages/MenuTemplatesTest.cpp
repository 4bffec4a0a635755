/*
 * Checks that the templates of the menu pages contain the widgets listed in a table by page. For
 * each page the test loads its template, instantiates it under the attach point of the UI, turns
 * every line of the table into paths from the root, looks these up and destroys the instance
 * again. The pages themselves are not opened, so a missing or renamed widget is found even if its
 * code would rarely run. The table is written by hand: whoever renames a widget in a template has
 * to change its line here, with the spelling exactly as in the template.
 */
#include <sstream>

#include "engine/scene/files/Template.h"
#include "game/core/ResourceMgr.h"
#include "tests/support/PlayerTest.h"

// The pages look many of their widgets up only when they need them, so opening a page doesn't show that all are there.

namespace {

using MenuTemplates = PlayerTest;

/// By page; each line is a parent and its children.
const std::pair<std::string, std::vector<std::string>> Widgets[] = {
    {"XueYinPage", {": CrystalCash Promt XueYinCash XueYinGradeCash", "bg1: Select"}},
    {"XueYinActivePage",
     {"Promt/K: str", "bg1/Select/equip: Button", "bg1/waikuang/neikuang1/xueYinList/Container: Grid GridBase",
      "bg1/waikuang/neikuang1/xueYinList: prefab prefabBase title1 title2",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel: ActiveButton CostPrompt",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/BasePanel/Active: icon",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/BasePanel/UpGrade: BG_UpAni icon icon_up",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/BasePanel/UpGrade/stuff_3: icon level name ready",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/BasePanel/stuff_1: Icon Text num ready",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/BasePanel/stuff_2: Cost CostIcon ready",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/Info: Effect Level Status",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/NoramlUpPanel: icon",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/NoramlUpPanel/stuff_1: Icon Text num ready",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/NoramlUpPanel/stuff_2: Cost CostIcon ready",
      "bg1/waikuang/neikuang2/xueYin/ActivePanel/Promt/J: J Text",
      "bg1/waikuang/neikuang2/xueYin/NormalPanel/Base: icon",
      "bg1/waikuang/neikuang2/xueYin/NormalPanel/Info: Effect Level Status",
      "bg1/waikuang/neikuang2/xueYin/NormalPanel: desc", "bg1/waikuang/neikuang2/xueYin/NormalPanel/Normal: icon"}},
    {"XueYinEquipPage",
     {"Infos: DBInfo GSInfo LBInfo", "Infos/proData: Defence Defence_Info HP HP_Info Toughness Toughness_Info",
      "Promt/J: str", "Promt/K: str", "SelectXueyinPanel/xueYinList/Container: Grid GridBase",
      "SelectXueyinPanel/xueYinList: prefab prefabBase zhezhao1 zhezhao2", "bg1/Select/active: Button",
      "bg1/waikuang/neikuang2/SelectWeaponPanel/RemoveButton: Hint Text",
      "bg1/waikuang/neikuang2/SelectWeaponPanel/container: DBList GSList LBList", "bg1/waikuang/weaponList: DB GS LB"}},
    {"PropertyPage",
     {"bg1/waikuang1/proData: Defence_Info HP_Info Toughness_Info", "bg1/waikuang1/proData/Defencebg: Defence",
      "bg1/waikuang1/proData/HPbg: HP", "bg1/waikuang1/proData/Toughnessbg: Toughness",
      "bg1/waikuang2/Infos: DBInfo GSInfo LBInfo", "bg1/waikuang2/Infos/neikuang/title: WeaponName",
      "bg1/waikuang2/XYInfo: DBList GSList LBList", "propPanel: info_1 info_2 info_3 info_4",
      "propPanel/operateBack/K: str", "propPanel/weaponSelect/DualBlade: Button",
      "propPanel/weaponSelect/GreatSword: Button", "propPanel/weaponSelect/LongBow: Button"}},
    {"AchievePage", {"achievePanel/achieveList/Scroll/Viewport: Content", "title: finish finishStr"}},
    {"MenuAchievePage", {"achievePanel/achieveList/Scroll/Viewport: Content", "title: finish finishStr"}},
    {"LiteraturePage",
     {"infoPanel/ONE/ScrollTest: Grid", "infoPanel/ONE/detialMask: detial", "infoPanel/ONE/operateBack/H: LStr",
      "infoPanel/ONE: title", "infoPanel/detial/ScrollTest: Text", "infoPanel/detial: title",
      "infoPanel: name typeIcon", "mainTable/Book: name", "mainTable/Essay: name", "mainTable/Letter: name",
      "mainTable/Secret: name", "mainTable/Story: name", "operateBack/J: LStr", "operateBack/K: RStr"}},
    {"ReadLiterature", {"detial/ScrollTest: Text", "operateBack/K: LStr"}},
    {"SkillPage",
     {"infoPanel/Bottom/SkillIconList: DualBlade GreatSword LongBow", "infoPanel/Mid: stateInfo",
      "infoPanel/SkillList: DualBlade GreatSword LongBow", "infoPanel: animationVedio detial skillIconList",
      "infoPanel/operateBack/K: RStr", "mainTable/DualBlade: Button", "mainTable/GreatSword: Button",
      "mainTable/LongBow: Button", "weaponPanel/operateBack/J: LStr", "weaponPanel/operateBack/K: RStr"}},
    {"MapPage", {"ScrollTest/map: position", "operateBack/J: str", "operateBack/K: str"}},
    {"MonsterReadPage",
     {"InfoTable/operateBack/J: LStr", "InfoTable/operateBack/K: RStr", "Select/Boss: grey", "Select/Monster: grey",
      "infoPanel: animationVedio introduce_Info introduce_Str", "infoPanel/monsterList/ScrollTest: Grid",
      "infoPanel/operateBack/I: LStr", "infoPanel/operateBack/K: RStr",
      "infoPanel/proData: CritDamage_Info CritRate_Info Damage_Info HP_Info Toughness_Info name",
      "skillPanel: animationVedio", "skillPanel/operateBack/K: RStr",
      "skillPanel/proData: CritDamage_Info CritRate_Info Damage_Info HP_Info Toughness_Info name",
      "skillPanel/skillList: ScrollBar ScrollTest"}},
};

}

TEST_F(MenuTemplates, EveryWidgetOfAPageIsInItsTemplate) {
  // Play has to have begun first, as the instances are hung under the attach point of the running
  // UI.
  BeginInPlay();
  for (const auto& [page, lines] : Widgets) {
    // The name of the page in the table is also the file name of its template.
    const auto from = ResourceMgr::Instance().Load<Template>("UI/Page/" + page);
    // Without a template there is nothing to look into, so the test ends here and the pages
    // further down the table go unchecked.
    ASSERT_TRUE(from) << page;
    // The instance stays in the scene until it is destroyed at the end of this round, and the
    // reference must not be used after that.
    Object& root = *from->Instantiate(UIManager::Instance().AttachPoint());
    for (const std::string& line : lines) {
      // A line needs its colon: without one, find gives npos, npos + 1 wraps to 0, and the whole
      // line would be taken for both the parent and the children.
      const size_t colon = line.find(':');
      // A line that begins with the colon speaks of the root, so its parent is empty: ":
      // CrystalCash Promt" looks up "CrystalCash" and "Promt". From "bg1: Select" comes the parent
      // "bg1/" and the path "bg1/Select".
      const std::string parent = colon == 0 ? "" : line.substr(0, colon) + "/";
      // Reading by words drops the space after the colon and splits the children at spaces, so a
      // widget with a space in its name can't be listed.
      std::istringstream children(line.substr(colon + 1));
      // This expects rather than asserts, so one run reports all the widgets that a page lacks and
      // not just the first.
      for (std::string child; children >> child;)
        EXPECT_TRUE(root.TryChild(parent + child)) << page << " lacks " << parent << child;
    }
    // Removed before the next page, so that the instances don't pile up under the attach point.
    root.Destroy();
  }
}
