/*
 * Gets the heroine through the guide pages and drills that come up while the bot plays.
 * FollowGuides repeats FollowGuide until it answers false. Each pass looks afresh at which pages
 * are shown and presses what the present one calls for. The two menu guides are dealt with before
 * the drills, and WearARune handles one of them.
 */
#include "engine/base/Random.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/monsters/Monster.h"
#include "game/story/guides/XueYinGuidePage.h"
#include "game/ui/UIManager.h"
#include "tests/support/bot/Bot.h"

static bool Shown(UIPage page) { return UIManager::Instance().IsShown(page); }

void Bot::FollowGuides() {
  if (m_IsGuided || !MyPlayer::Instance()) return;
  // The flag makes a nested call return at once, and the frame count is put back afterwards, so a
  // guide costs its caller no frames.
  m_IsGuided = true;
  const int frames = m_Frames;
  Until("get through a guide", 90, [this] { return !FollowGuide(); });
  m_Frames = frames;
  m_IsGuided = false;
}

void Bot::WearARune() {
  using enum XueYinGuidePage::ESubState;
  const auto state = UIManager::Instance().GetUIPage<XueYinGuidePage>(UIPage::XueYinGuidePage)->State();
  if (state == Active_infoEnd) return Wait(1.3f, {Key::H});
  // Somebody else may have activated another rune than the first: then it has to be looked for.
  constexpr Key Arrows[] = {Key::UpArrow, Key::DownArrow, Key::LeftArrow, Key::RightArrow};
  if (Shown(UIPage::XueYinEquipPage) && Shown(UIPage::ShowTipsPage)) Tap(Arrows[Random::Int(0, 4)], 0.1f);
  Tap(state == Menu ? Key::C : state == ChangeToXueYin ? Key::E : state == Active_end ? Key::K : Key::Return, 0.2f);
}

/// A moment of it; false when nothing is asked of her.
bool Bot::FollowGuide() {
  if (Shown(UIPage::SkillUIGuidePage) || Shown(UIPage::XueYinGuidePage)) {
    Shown(UIPage::SkillUIGuidePage) ? Tap(Shown(UIPage::MenuPage) ? Key::E : Key::C, 0.2f) : WearARune();
    // The menu is closed only once the guide is gone; while it still shows, the next pass goes on
    // with it.
    if (Shown(UIPage::SkillUIGuidePage) || Shown(UIPage::XueYinGuidePage)) return true;
    for (int presses = 0; presses < 5 && Shown(UIPage::MenuPage); ++presses) Tap(Key::K, 0.3f);
    return true;
  }

  const bool blades = Shown(UIPage::DualBladeGuidePage), drill = blades || Shown(UIPage::GreatSwordGuidePage);
  if (MyPlayer::Instance()->IsLock()) {
    const bool hint = Shown(UIPage::NewGuidePage) && !Shown(UIPage::MenuPage);  // behind the menu it waits
    if (!drill && !hint) return false;
    Tap(Key::Return, 0.1f);
    return true;
  }
  if (!drill) return false;

  const Character* partner = Monster::Find(900) ? Monster::Find(900) : Monster::Find(901);
  // With the partner at 12 and her at 9, way is 3: that is over 2.2, so she steps closer before
  // she thinks of turning.
  const float way = partner ? partner->Postion().x - She().x : 0;
  const Key toward = way > 0 ? Key::D : Key::A;
  if (!partner) {
    Frame();
  } else if (std::abs(way) > 2.2f) {
    Step({partner->Postion().x, Anywhere});  // over a box, if need be
  } else if (MyPlayer::Instance()->FaceRight() != (way > 0)) {
    Frame({toward});
  } else if (blades) {
    for (const Key key : {Key::S, toward}) Tap(key, 0.02f);
    Tap(Key::J, 1.5f);
  } else {
    Wait(0.4f);
    Tap(Key::K, 0.4f);
  }
  return true;
}
