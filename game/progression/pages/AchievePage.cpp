/*
 * Shows the achievements that may be listed, with a row for each and the totals above.
 * RegisterControl finds the grid that InitAchieveData later empties and refills, and Fill writes
 * one row's texts, colours, bar and icon. ViewPanel builds the rows at once but lets the input in
 * after a short delay. The page set by SetLastPage decides whether the back button and background
 * are shown and how onCancelPressedEvent leaves.
 */
#include "game/progression/pages/AchievePage.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/BeginPage.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/SpriteArrayCash.h"

COMPONENT(AchievePage);

namespace {

constexpr char ScrollPath[] = "achievePanel/achieveList/Scroll";
constexpr float OpeningTime = 0.1f;

// Equal parts of red, green and blue. 242 of 255 gives about 0.95 and 165 about 0.65, so a name is
// brighter than its requirement, and both are brighter than the 0.5 of an achievement not yet
// begun.
Color Grey(float level) { return {level, level, level}; }
const Color NameColor = Grey(242 / 255.0f), RequireColor = Grey(165 / 255.0f), NotBegunColor = Grey(0.5f);

}

void AchievePage::RegisterControl() {
  AddInputListener();
  m_AchieveListGrid = &Child(ScrollPath).Child("Viewport/Content");
  Child("achievePanel").SetActive(true);
  AddEvent(Child<Button>("BackButton").m_Clicked, &AchievePage::onCancelPressedEvent);
}

void AchievePage::RegisterEvents() {
  AddHeldKeys(&AchievePage::onUpPressedEvent, &AchievePage::onDownPressedEvent);
  // Nothing can be confirmed in this list, so OK just answers with the error sound.
  AddKeys(Action::OK, Trigger::Down, &AchievePage::onOKPressedEvent);
  AddKeys(Action::Cancel, Trigger::Up, &AchievePage::onCancelPressedEvent);
}

void AchievePage::SetLastPage(UIPage lastPage) {
  // The base call comes first because IsOverTitle reads LastPage().
  TabPage::SetLastPage(lastPage);
  Child("BackButton").SetActive(IsOverTitle());
  Child("BG").SetActive(IsOverTitle());
}

void AchievePage::ViewPanel() {
  RefreshLanguage();
  Delay(OpeningTime, &AchievePage::InitByLastInfo);
}

void AchievePage::InitByLastInfo() {
  // The page may have been closed while the delay ran, and must not take the input then.
  if (IsClose) return;
  CheckInputListener(true);
}

void AchievePage::RefreshLanguage() {
  Say("title/finishStr", "finish");
  OfferKeys("operateBack", {{"J", Action::UIMove, "Achieve_Scroll"}, {"K", Action::Cancel, "back"}});
  InitAchieveData();
}

// --- the list

void AchievePage::InitAchieveData() {
  const auto& achievements = AchievementMgr::Instance();
  // One snapshot serves the rows, the notice for an empty list and the total below, so the three
  // agree.
  const auto listed = achievements.getAllShowAchievement();
  // RefreshLanguage comes here on each opening and change of language. Without this the new rows
  // would be added to the old ones.
  DestroyAllChild(*m_AchieveListGrid);
  for (Achievement* achievement : listed)
    if (Object* entry = AddItem("AchieveBaseItem", m_AchieveListGrid.Get())) {
      entry->SetName(ToText(achievement->ID()));
      Fill(*entry, *achievement);
    }
  Child("achievePanel/none").SetActive(listed.empty());
  Child<Text>("title/points").SetText(ToText(achievements.GetAllFinishIntegral()));
  Child<Text>("title/finish")
      .SetText(fmt::format("{}/{}", achievements.getFinishedAchievement().size(), listed.size()));
}

void AchievePage::Fill(const Object& entry, Achievement& achievement) const {
  const AchievementInfo& row = achievement.Info();
  const int count = achievement.Requires().GetCurStatisticNum(), target = achievement.Requires().GetMaxStatisticNum();
  // A finished achievement counts as reached even if its statistic reads 0. One that isn't
  // finished needs a count of at least 1.
  const bool done = achievement.State() == Achievement::EAchievementState::done, reached = done || count > 0;

  const auto write = [&](std::string_view path, const std::string& words) -> Text& {
    auto& text = entry.Child(path).Get<Text>();
    text.SetText(words);
    return text;
  };
  write("namepanel/name", GetText(row.Name)).SetColor(reached ? NameColor : NotBegunColor);
  write("namepanel/require", GetText(row.Statistics.TextInfo)).SetColor(reached ? RequireColor : NotBegunColor);
  write("integral", ToText(row.Integral));
  // The count is of use only for targets above one: 3 of 10 reads "3/10".
  write("curInfo", reached && target > 1 ? fmt::format("{}/{}", count, target) : "");
  entry.Child("finishpanel/finish").SetActive(done);
  // Both numbers are turned into floats, since 3 / 10 in integers would be 0 and not 0.3. A
  // finished achievement fills the bar whatever its count.
  entry.Child("Slider/Fill").Get<Image>().SetFillAmount(done ? 1 : reached ? float(count) / float(target) : 0);

  // The grey picture goes by the same name with a suffix, so an icon needs both in the
  // SpriteArrayCash that sits on the scroll object.
  const std::string name = reached ? row.Icon : row.Icon + "_Gray";
  const auto icon = Child<SpriteArrayCash>(ScrollPath).GetByName(name);
  if (!icon) Log::Warning("achievement {} has no icon {}", row.ID, name);
  entry.Child("icon").Get<Image>().SetPicture(icon);
}

/// The view keeps the list within its bounds.
void AchievePage::Scroll(float rows) {
  if (!CanKeepInput()) return;
  const Grid& grid = m_AchieveListGrid->Get<Grid>();
  // One row is a cell and the gap after it. With cells 100 high and gaps of 10, Down moves the
  // list by +110 and Up by -110.
  const float way = rows * (grid.CellSize() + grid.Spacing()).y;
  m_AchieveListGrid->SetLocalPosition(m_AchieveListGrid->LocalPosition() + Vector3(0, way, 0));
}

// --- leaving

void AchievePage::onCancelPressedEvent() {
  if (IsClose) return;
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  // Opened from a menu, the page leaves as the other tabs do. Over the title it closes itself and
  // hands control back to BeginPage, if that page exists.
  if (!IsOverTitle()) return LeaveMenu();
  UIManager::Instance().Close(ThisPage);
  if (auto* title = UIManager::Instance().GetUIPage<BeginPage>(UIPage::BeginPage)) title->BackToBeginPage();
}
