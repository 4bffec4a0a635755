/*
 * Shows a monster's health by scaling and shifting two sprites. SetPercent stops whatever is
 * moving, starts the coroutines for front and back, and sets the clock back; OnFrame lets that
 * clock run and calls Disapple after ShowTime. m_bReadyToDisappear keeps the fade from being
 * started again until the next change. Each movement is reckoned from what its bar shows, so one
 * that was cut short is made up by the next.
 */
#include "game/ui/bars/SceneHpSilder.h"

#include "engine/base/Text.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/render/text/TextMesh.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(SceneHpSilder);

namespace {

constexpr int ChangeFrames = 4;
constexpr int BackFlashFrames = ChangeFrames + 2, BackFadeFrames = 30;
constexpr float ShowTime = 3;
constexpr float FadeStep = 0.02f;  // of alpha, a frame
constexpr int OrderLift = 20;      // over fighters, effects and numbers
constexpr float Sliver = 0.05f;    // shows of who still lives
const Vector3 TextPlace{1.8f, 0.3f, 0};
constexpr float TextSize = 0.17f;

SceneHpSilder::HpUIStruct Bar(Sprite& sprite, Color from, Color to) {
  sprite.m_Color = from;
  const float width = sprite.m_Picture ? sprite.m_Picture->size.x / PixelsPerUnit : 0;
  return {BarState(width, from, to), &sprite};
}

/// Its left edge stays.
void Grow(SceneHpSilder::HpUIStruct& hp, float step) {
  Object& bar = hp.SR->Self();
  // At a Width of 1.2, a step of -0.25 takes 0.25 off the scale and moves the middle 0.15 to the
  // left.
  bar.SetScale(bar.Scale() + Vector3(step, 0, 0));
  bar.SetLocalPosition(bar.LocalPosition() + Vector3(step * hp.Width / 2, 0, 0));
  hp.CurPercent += step;
}

}

void SceneHpSilder::OnWake() {
  Init();
  m_bReadyToDisappear = true;
  // Orders are cut to the highest int less OrderLift before the lift is added, so the sum can't
  // overflow.
  for (Sprite* sprite : Self().GetAllBelow<Sprite>(Object::Inactive::Included))
    sprite->m_Order = std::min(sprite->m_Order, std::numeric_limits<int>::max() - OrderLift) + OrderLift;
  Object* text = Object::Create("HpText", &Self(), m_bShowHPNum);
  text->SetLocalPosition(TextPlace);
  m_HPText = text->Add<TextMesh>();
  m_HPText->m_Size = TextSize;
  m_HPText->m_Order = OrderLift;
}

void SceneHpSilder::Init() {
  m_Front = Bar(*Front, Front_From, Front_To);
  m_Back = Bar(*Back, Back_From, Back_To);
  m_CurPercent = 1;
}

void SceneHpSilder::OnFrame() {
  if (m_bReadyToDisappear && (m_DisappearTime += Time::Delta()) > ShowTime) Disapple();
  m_HPText->Self().SetActive(m_bShowHPNum);
}

/// Whichever way its monster looks, it empties toward the left.
void SceneHpSilder::OnLate() {
  // Flips its own scale when the product with its parents' is negative, and flips it back the same
  // way once the monster turns again.
  if (Self().WorldScale().x < 0) Self().SetScale(Self().Scale() * Vector3(-1, 1, 1));
}

void SceneHpSilder::SetPercent(float curHp, float maxHp) {
  StopTasks();
  if (m_HPText) m_HPText->m_Text = ToText(curHp) + "/" + ToText(maxHp);
  m_CurPercent = maxHp > 0 ? std::clamp(curHp / maxHp, 0.0f, 1.0f) : 0;
  // With 3 of 1000 left the bar would show 0.003 and look empty, so it shows 0.05, while
  // m_CurPercent keeps the true share.
  const float seen = curHp > 0 ? std::max(m_CurPercent, Sliver) : m_CurPercent;
  m_Front.AniTimes = m_Back.AniTimes = ChangeFrames;
  if (Self().ActiveInTree()) {
    Board->m_Color = {};
    Board->SetEnabled(true);
    HPAni(seen);
    HPBackAni(seen);
  }
  m_bReadyToDisappear = true;
  m_DisappearTime = 0;
}

void SceneHpSilder::Disapple() {
  for (const auto& sprite : {Front, Back, Board}) DisappearAni(sprite);
  m_bReadyToDisappear = false;
  m_DisappearTime = 0;
}

void SceneHpSilder::DisHpImmediate() {
  for (const auto& sprite : {Front, Back, Board}) {
    sprite->m_Color.a = 0;
    // Alpha 0 alone wouldn't last, since a running HPBackAni goes on writing colours with alpha 1.
    sprite->SetEnabled(false);
  }
}

Task SceneHpSilder::HPAni(float change) {
  const int frames = m_Front.AniTimes;
  const float step = (change - m_Front.CurPercent) / float(frames);
  const Color tint = (m_Front.From - m_Front.To) * ((step > 0 ? 1.0f : -1.0f) / float(frames));
  Front->m_Color.a = 1;
  Front->SetEnabled(true);
  for (int i = 0; i < frames; ++i) {
    Grow(m_Front, step);
    Front->m_Color = Front->m_Color + tint;
    co_await NextFrame();
  }
}

Task SceneHpSilder::HPBackAni(float change) {
  // Waits 6 frames, two more than the front moves, flashes for 4 and fades for 30 at 0.025 each,
  // from 1 to 0.25. Only then does the length follow, so hits in quick succession add up in the
  // back.
  const int frames = m_Back.AniTimes;
  Back->m_Color = Color();
  Back->SetEnabled(true);
  for (int i = 0; i < BackFlashFrames; ++i) co_await NextFrame();
  for (int i = 1; i <= frames; ++i) {
    Back->m_Color = FlashColor(i, frames);
    co_await NextFrame();
  }
  for (int i = 0; i < BackFadeFrames; ++i) {
    Back->m_Color.a = std::max(Back->m_Color.a - 0.1f / float(frames), 0.0f);
    co_await NextFrame();
  }
  Grow(m_Back, change - m_Back.CurPercent);
}

// Takes the Ref by value, since the coroutine outlives the list that Disapple loops over.
Task SceneHpSilder::DisappearAni(Ref<Sprite> renderer) {
  while (renderer->m_Color.a > 0) {
    renderer->m_Color.a = std::max(renderer->m_Color.a - FadeStep, 0.0f);
    co_await NextFrame();
  }
}
