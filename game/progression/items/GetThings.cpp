/*
 * Shows a gain as a chain of timed steps: InitDetial fills the notice and Begin sets the timers,
 * the content fades in, the template's AnimationEnd message starts the reading time, and after the
 * fade-out the same message destroys the object. OnFrame runs beside this chain; it breaks it off
 * when the notice has to wait, and afterwards starts it afresh. m_End tells the two messages
 * apart, while m_Seen adds up the reading time over all the tellings.
 */
#include "game/progression/items/GetThings.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/combat/Victory.h"
#include "game/flow/GameStateMgr.h"
#include "game/progression/items/ItemData.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/UIManager.h"
#include "game/ui/screen/GivesWay.h"
#include "game/ui/screen/SeeThrough.h"
#include "game/ui/screen/Shade.h"
#include "game/ui/widgets/SpriteArrayCash.h"
#include "game/ui/widgets/TweenAnimation.h"

COMPONENT(GetThings).Message("AnimationEnd", &GetThings::AnimationEnd);

namespace {

constexpr float ContentDelay = 0.3f;
constexpr float ReadingTime = 1;
constexpr float LeastTime = 2;       // who has seen them no longer, and may have had five to read, is told again
constexpr float LongestLife = 4.5f;  // on a hidden canvas no fade plays, and none ends
constexpr float LeastToRead = 0.25f;

/// Behind a page that has come since, or in the shade of a lesson.
bool IsHidden(const Object& notice) {
  const auto& pages = UIManager::Instance();
  for (const UIPage id : {UIPage::MenuPage, UIPage::SettingPage}) {
    const auto* cover = pages.IsShown(id) ? pages.GetUIPage<UIPageBase>(id) : nullptr;
    if (cover && cover->Self().Index() > notice.Index()) return true;
  }
  return ALessonShades();
}

}

void GetThings::InitDetial(int id, int num, bool isFull, int insteadOf) {
  const SItemInfo* item = BaseDataMananger::Instance().GetItemInfo(id);
  const auto icon = item ? Self().Get<SpriteArrayCash>().GetByName(item->icon) : nullptr;
  if (!icon) return Self().Destroy();

  auto& image = Self().Child("neirong/yaoping").Get<Image>();
  image.SetPicture(icon);
  image.SetNativeSize();
  m_Item = id;
  m_Number = num;
  m_IsFull = isFull;
  m_InsteadOf = insteadOf;
  RefreshLanguage();
  for (auto* tween : Self().Child("neirong").GetAllBelow<TweenAnimation>(Object::Inactive::Included))
    m_DetailTween.emplace_back(tween);
  Begin();
}

void GetThings::RefreshLanguage() {
  auto& tables = BaseDataMananger::Instance();
  const SItemInfo* item = tables.GetItemInfo(m_Item);
  if (!item) return;  // it is on its way out
  const auto words = [&](const std::string& key) { return tables.LSData().GetText(key); };
  const SItemInfo* other = tables.GetItemInfo(m_InsteadOf);
  const bool isUnique = item->max == 1;
  // An item that she can carry only once is told without a number.
  const std::string gained = words("get") + words(item->name) + (isUnique ? "" : words("getNumber") + ToText(m_Number));
  const char* none = isUnique ? "getKnown" : "getNone";
  // The exchange goes before fullness. When she is full, an amount of 0 says only that nothing
  // fitted, while 2 out of 4 gives the usual text for 2 and then the remark that she is full.
  Self()
      .Child("neirong/Text")
      .Get<Text>()
      .SetText(other           ? Fill(words("getInstead"), {words(item->name), words(other->name), ToText(m_Number)})
               : !m_IsFull     ? gained
               : m_Number == 0 ? Fill(words(none), {words(item->name)})
                               : gained + words("getFull"));
}

void GetThings::Begin() {
  for (auto* tween : Self().Child("buttomIcon").GetAllBelow<TweenAnimation>(Object::Inactive::Included))
    tween->Play(true);
  Delay(ContentDelay, &GetThings::DetialFadeIn);
  // The limit counts from here: less the 0.3 s before the content and the 1 s of reading, 3.2 s
  // are left for both fades.
  Delay(LongestLife, &GetThings::End);
}

void GetThings::End() { Self().Destroy(); }

void GetThings::OnFrame() {
  auto& states = GameStateMgr::Instance();
  const MyPlayer* she = MyPlayer::Instance();
  // She may be absent or not yet ready, so both are checked before her state is asked for.
  const bool isLost = she && she->IsReady() && she->ActionStateSystem().IsDying();
  if (isLost || states.IsIn(EGameState_CG) || states.IsIn(EGameState_LogIn)) return End();  // or another game's

  // Nothing lies over a letter.
  const bool sheReads = UIManager::Instance().IsShown(UIPage::ReadLiterature);
  const bool isHidden = sheReads || IsHidden(Self());
  SeeThrough(Self(), isHidden || LiesOver(Self(), AnEnemyIsLeft() ? Sight::Figure : Sight::Star),
             isHidden ? 0 : LeastToRead);
  const auto* place = Self().TryGet<GivesWay>();
  const bool waits = states.IsIn(EGameState_Loading) || sheReads || (place && !place->Stands());
  if (m_IsIn && !waits) m_Seen += Time::Delta();
  // What follows runs only in the frame in which waiting begins or ends.
  if (std::exchange(m_Waits, waits) == waits) return;
  // m_Seen isn't reset between tellings: 1.2 s in the first and 0.9 s in the second make 2.1 s, so
  // the next interruption ends the notice.
  if (m_End || m_Seen > LeastTime) return End();
  Self().Child("neirong").SetActive(!waits);
  // The content must fade in again before more reading time is counted.
  m_IsIn = false;
  if (!waits) return Begin();
  // The timers of the broken-off telling would otherwise run into the next one: if it stopped
  // after 3 s, its End would come 1.5 s later, however short the new telling had been.
  for (const auto step : {&GetThings::DetialFadeIn, &GetThings::DetialFadeOut, &GetThings::End}) CancelDelay(step);
}

void GetThings::DetialFadeIn() {
  for (const auto& tween : m_DetailTween) tween->Play(true);
  m_End = false;
  m_IsIn = true;
}

void GetThings::AnimationEnd() {
  // A tween that still reports its end must not set the timer for the fade-out after OnFrame has
  // cancelled the steps.
  if (m_Waits) return;
  if (m_End)
    End();
  else
    Delay(ReadingTime, &GetThings::DetialFadeOut);
}

void GetThings::DetialFadeOut() {
  // Just the colour tweens run backwards; the others stay as the fade-in left them.
  for (const auto& tween : m_DetailTween)
    if (tween->AType == TweenAnimation::AniType::ColorChild) tween->Play(false);
  // From here on the next AnimationEnd destroys the notice, and an interruption ends it instead of
  // having it told again.
  m_End = true;
}
