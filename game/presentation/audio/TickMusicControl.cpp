/*
 * Gives each music source of a scene a component that plays it and keeps its volume up to date.
 * Init copies the content's settings and may start the sound; from then on updates scale the
 * content's volume by what the manager leaves audible, and for a 3D source also by its distance
 * from the heroine. While a fade runs, a flag keeps the usual volume check from overwriting its
 * steps.
 */
#include "game/presentation/audio/TickMusicControl.h"

#include <glm/geometric.hpp>

#include "engine/scene/Classes.h"
#include "game/actors/heroine/MyPlayer.h"

COMPONENT(MusicControl);
COMPONENT(TickMusicControl);

namespace {

constexpr float FadeStep = 0.02f;                     // of a fade's time, in each frame
constexpr float PanBegins = 2, PanEnds = 10.154802f;  // distances from the heroine
constexpr float MostPan = 0.85f;

}

void TickMusicControl::AddBelow(const Object* musicRoot) {
  if (!musicRoot) return;
  for (const MusicControl* source : musicRoot->GetAllBelow<MusicControl>())
    if (!source->Self().TryGet<TickMusicControl>()) source->Self().Add<TickMusicControl>()->Init(*source);
}

void TickMusicControl::Init(const MusicControl& mc) {
  m_Type = mc.mType;
  m_AudioSource = mc.mAudioSource;
  if (m_AudioSource) m_SetMaxVolume = m_AudioSource->Volume();
  m_bIs3DMusic = mc.Is3DMusic;
  m_MaxDistance = mc.MaxDistance;
  m_MinDistance = mc.MinDistance;
  IsPlayOnAwake = mc.IsPlayOnAwake;
  if (!IsPlayOnAwake) return;
  // Must come before the flag is set: DoPlay hands music to the track only while m_bIsPlay is
  // false.
  DoPlay();
  m_bIsPlay = true;
}

void TickMusicControl::DoPlay() {
  if (AudioSource* source = m_AudioSource.Get()) {
    if (m_Type == Type::BGM && !m_bIsPlay) AudioMananger::Instance().ChangeBGM(source);
    if (m_Type == Type::BSE && source->m_Clip) AudioMananger::Instance().ChangeBSE(source);
    if (m_Type == Type::SE) source->Play();
  }
  CheckMusicVolume();
}

void TickMusicControl::DoEnable() {
  if (IsPlayOnAwake) DoPlay();
}

void TickMusicControl::DoDisable() { m_bIsPlay = m_bIsFadeInOrOut = false; }

void TickMusicControl::DoUpdate() {
  if (!m_bIsFadeInOrOut) CheckMusicVolume();
  if (m_bIs3DMusic && m_AudioSource && !AudioMananger::Instance().Mute() && MyPlayer::Instance()) FollowHeroine();
}

void TickMusicControl::CheckMusicVolume() {
  SetVolume(m_SetMaxVolume * AudioMananger::Instance().Heard(m_Type));
  if (AudioMananger::Instance().Mute() && m_Type == Type::SE) AudioMananger::Instance().ChangeBSEVolume(0);
}

/// Of the source and of its track.
void TickMusicControl::SetVolume(float volume) {
  if (m_AudioSource) m_AudioSource->SetVolume(volume);
  // Another source's clip may be on the track by now, and its volume is not this one's to change.
  if (m_Type == Type::BGM && m_AudioSource && AudioMananger::Instance().HasOnBGM(*m_AudioSource))
    AudioMananger::Instance().ChangeBGMVolume(volume);
  if (m_Type == Type::BSE) AudioMananger::Instance().ChangeBSEVolume(volume);
}

void TickMusicControl::FollowHeroine() {
  const Vector2 way(Self().Position() - MyPlayer::Instance()->Postion());
  const float distance = glm::length(way);
  if (distance > m_MaxDistance) return m_AudioSource->SetVolume(0);
  if (!std::exchange(m_bIsPlay, true)) m_AudioSource->Play();
  // With limits of 2 and 10, a distance of 4 gives 0.25, which leaves three quarters of the
  // volume. Equal limits never reach the division.
  const float away = distance <= m_MinDistance ? 0 : (distance - m_MinDistance) / (m_MaxDistance - m_MinDistance);
  m_AudioSource->SetVolume(m_SetMaxVolume * (1 - away) * AudioMananger::Instance().Heard(m_Type));
  // At 6.077401, halfway between the two distances, the pan is 0.425 towards the source's side.
  m_AudioSource->m_Pan = Lerp(0.0f, way.x < 0 ? -MostPan : MostPan, (distance - PanBegins) / (PanEnds - PanBegins));
}

// --- fades

Task TickMusicControl::PlayFadeIn(float from, float to, float time) {
  if (m_Type == Type::SE) m_AudioSource->Play();
  if (m_Type == Type::BGM)
    AudioMananger::Instance().ChangeBGM(m_AudioSource.Get());  // from the track it goes on in the next place
  SetVolume(from * AudioMananger::Instance().Heard(m_Type));
  co_await Fade(to * AudioMananger::Instance().Heard(m_Type), time);
  // Kept without the player's share, because CheckMusicVolume applies Heard() again: 0.6 with 0.5
  // heard ends the fade at 0.3, and the next check gives 0.3 too.
  m_SetMaxVolume = to;
  m_bIsFadeInOrOut = false;
}

Task TickMusicControl::PlayFadeOut(float time) {
  co_await Fade(0, time);
  m_AudioSource->Stop();
  if (m_Type == Type::BGM && AudioMananger::Instance().HasOnBGM(*m_AudioSource)) AudioMananger::Instance().StopBGM();
  if (m_Type == Type::BSE) AudioMananger::Instance().StopBSE();
  m_bIsFadeInOrOut = false;
}

Task TickMusicControl::Fade(float to, float time) {
  const float way = to - m_AudioSource->Volume();
  // A time of 1 makes 50 steps, one per frame, so at 100 frames a second it is over in half a
  // second.
  const int steps = int(std::ceil(time / FadeStep));
  m_bIsFadeInOrOut = true;
  for (int step = 0; step < steps; ++step) {
    co_await NextFrame();
    SetVolume(m_AudioSource->Volume() + way / float(steps));
  }
}
