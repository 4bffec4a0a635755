/*
 * Animates a health bar of two images, each moved by differences from what it shows now.
 * SetPercent starts two movements toward one target: m_FrontAni, ticked by OnFrame, slides the
 * front, while a coroutine moves the back. A new change replaces both, and they go on from where
 * the images stand. Init must find the images at full width, because it takes that as the measure
 * of 1.
 */
#include "game/ui/bars/HPSilder.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(HPSilder);

namespace {

constexpr int HealFrontFrames = 30, HealBackFrames = 20;
constexpr float HealBackAlpha = 0.6f;
constexpr float BackFade = 0.1f;  // of its alpha, before it catches up

HPSilder::HpUIStruct Bar(Image& image, Color from, Color to) {
  image.SetColor(from);
  return {BarState(image.Self().Size().x, from, to), &image};
}

void SetAlpha(Image& image, float alpha) {
  Color color = image.Color();
  color.a = alpha;
  image.SetColor(color);
}

}

void HPSilder::Init() {
  StopAni();
  m_FrontAni.reset();
  m_Front = Bar(*Front, Front_From, Front_To);
  m_Back = Bar(*Back, Back_From, Back_To);
  m_CurPercent = 1;
}

void HPSilder::OnFrame() {
  if (m_FrontAni) m_FrontAni->Tick(Time::Delta());
}

void HPSilder::OnEnable() {
  m_FrontAni.reset();
  SetPercentNoAni(m_CurPercent);
  std::exchange(m_Arrived, {})();
}

void HPSilder::SetHPUI(HpUIStruct& hp, float change) {
  Object& bar = hp.RT->Self();
  // The middle moves by half the growth to hold the left edge: at a Width of 200, a change of
  // -0.25 takes 50 off and shifts the bar 25 to the left.
  bar.SetSize(bar.Size() + Vector2(hp.Width * change, 0));
  bar.SetAnchoredPosition(bar.AnchoredPosition() + Vector2(hp.Width * change / 2, 0));
  hp.CurPercent += change;
}

void HPSilder::SetPercent(float val, Callback<> callback) {
  // A change refused here drops its callback too; NaN has to go out now because clamp would let it
  // through.
  if (!Self().Active() || val == m_CurPercent || std::isnan(val)) return;
  StopTasks();
  val = std::clamp(val, 0.0f, 1.0f);
  const bool loss = val < m_CurPercent;
  m_Front.AniTimes = loss ? FrontTimes : HealFrontFrames;
  m_Back.AniTimes = loss ? BackTimes : HealBackFrames;
  m_CurPercent = val;
  // Each tick covers that part of what is left, so four even ticks from 1 to 0.6 show about 0.9,
  // 0.75, 0.64 and 0.6.
  m_FrontAni.emplace(Time::Delta() * float(m_Front.AniTimes),
                     [this, val](float part) { SetHPUI(m_Front, (val - m_Front.CurPercent) * part); });
  m_Arrived = loss ? std::move(callback) : nullptr;
  if (loss)
    HPBackAni(val);
  else
    HPBackAniAdd(val);
}

void HPSilder::SetPercentNoAni(float val) {
  if (!m_Front.RT) return;  // it has never been shown
  SetHPUI(m_Front, val - m_Front.CurPercent);
  SetHPUI(m_Back, val - m_Back.CurPercent);
}

void HPSilder::Refresh(float val) { HPAni(val); }

/// By what is left of the way, since a change may be sliding the front as well.
Task HPSilder::HPAni(float change) {
  for (int left = m_Front.AniTimes; left > 0; --left) {
    SetHPUI(m_Front, (change - m_Front.CurPercent) / float(left));
    co_await NextFrame();
  }
}

Task HPSilder::HPBackAni(float change) {
  // The back keeps its old length through three phases of this many frames each, so with 2 it
  // jumps after 6.
  const int frames = m_Back.AniTimes;
  Back->SetColor(Color());
  for (int i = 0; i < frames; ++i) co_await NextFrame();
  for (int i = 1; i <= frames; ++i) {
    Back->SetColor(FlashColor(i, frames));
    co_await NextFrame();
  }
  for (int i = 1; i <= frames; ++i) {
    SetAlpha(*Back, 1 - BackFade * float(i) / float(frames));
    co_await NextFrame();
  }
  SetHPUI(m_Back, change - m_Back.CurPercent);
  std::exchange(m_Arrived, {})();
}

Task HPSilder::HPBackAniAdd(float change) {
  SetAlpha(*Back, HealBackAlpha);
  // Half the way at once, half over the frames: from 0.4 to 0.8 it jumps to 0.6, then adds 0.01 in
  // each of 20 frames.
  const float half = (change - m_Back.CurPercent) / 2;
  SetHPUI(m_Back, half);
  for (int frames = m_Back.AniTimes, i = 0; i < frames; ++i) {
    SetHPUI(m_Back, half / float(frames));
    co_await NextFrame();
  }
}
