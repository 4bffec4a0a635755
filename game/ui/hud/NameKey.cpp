/*
 * Places a name card over an actor and removes it when its time has run out. InitDetial finds the
 * actor and writes the name, then OnLate moves the card and counts the time in each frame.
 */
#include "game/ui/hud/NameKey.h"

#include "engine/render/Camera.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/ui/Text.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"

// The message may come at any moment; the method compares the times itself, so an early one
// doesn't end the card.
COMPONENT(NameKey).Message("AnimationEnd", &NameKey::AnimationEnd);

namespace {
constexpr float Margin = 50;  // on either side of the name
}

void NameKey::InitDetial(const std::string& name, float time, int64_t targetID) {
  const Actor* target = targetID == 0 ? MyPlayer::Instance() : ActorObjectMgr::Instance().Get<Actor>(targetID);
  if (!target) return Self().Destroy();
  m_Target = &target->Self();
  m_ShowTime = time;
  m_CurTime = 0;
  m_Name = name;
  RefreshLanguage();
  Follow();
}

void NameKey::RefreshLanguage() {
  Text& words = Self().Child("name").Get<Text>();
  words.SetText(BaseDataMananger::Instance().LSData().GetText(m_Name));
  Object& back = Self().Child("back");
  // A name 200 wide gets a back of 300.
  back.SetSize({words.PreferredSize().x + 2 * Margin, back.Size().y});
}

void NameKey::OnLate() {
  Follow();
  m_CurTime += Time::Delta();
  AnimationEnd();
}

void NameKey::AnimationEnd() {
  if (m_CurTime >= m_ShowTime) Self().Destroy();
}

void NameKey::Follow() {
  const Camera* camera = Camera::Main();
  if (!m_Target || !camera || !Self().Parent()) return;
  const Object* point = m_Target->TryChild("Name");
  // The view position is scaled by the parent's size: 0.5 across a parent 1920 wide gives 960.
  Self().SetAnchoredPosition(camera->WorldToView((point ? *point : *m_Target).Position()) * Self().Parent()->Size());
}
