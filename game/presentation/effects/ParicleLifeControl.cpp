/*
 * Gathers the particle systems of its object once, on waking, and starts them. Each fixed step
 * then moves the object after its parent and asks whether some system still plays; if none does,
 * the object goes inactive and FinishCallback runs. Pausing and fast play both work through the
 * systems' simulation speed.
 */
#include "game/presentation/effects/ParicleLifeControl.h"

#include "engine/render/shapes/Particles.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "game/presentation/effects/EffectManager.h"

COMPONENT(ParicleLifeControl);
COMPONENT(SenceEffectControl);

namespace {

constexpr float UncheckedFrames = 10;

}

void ParicleLifeControl::OnWake() {
  for (Particles* system : Self().GetAllBelow<Particles>()) m_TickPS.emplace_back(system);
  Play();
}

void ParicleLifeControl::Init(bool isSceneEff) {
  m_bIsSceceEffect = isSceneEff;
  OnEnable();
}

void ParicleLifeControl::OnEnable() {
  // Init comes through here too, so an effect that already has a number isn't added twice.
  if (Eff_ID == 0) Eff_ID = EffectManager::Instance().AddParEffect(this);
}

void ParicleLifeControl::OnDisable() { EffectManager::Instance().DeleteEffect(std::exchange(Eff_ID, 0)); }

void ParicleLifeControl::OnFixedStep() {
  if (m_bIsPause || m_bDelayCheck) return;
  if (m_FollowParent && m_FollowedLife) {
    // With the parent at x 5 and the effect at 3 the offset is 2; once the parent is at 9, the
    // effect goes to 7.
    const Vector3 place = m_FollowParent->Position() - m_OppositePos;
    if (place != Self().Position()) Self().SetPosition(place);
  }
  const auto plays = [](const Ref<Particles>& system) { return system && system->IsPlaying(); };
  if (std::ranges::any_of(m_TickPS, plays)) return;
  Self().SetActive(false);
  FinishCallback();
}

void ParicleLifeControl::Play() {
  for (const auto& system : m_TickPS)
    if (system) system->Play();
}

void ParicleLifeControl::Pause(bool val) {
  m_bIsPause = val;
  SetSpeed(val ? 0 : 1);
}

void ParicleLifeControl::Fast(float time, float timeScale) {
  SetSpeed(timeScale);
  Delay(time, &ParicleLifeControl::Recover);
}

void ParicleLifeControl::SetSpeed(float speed) {
  for (const auto& system : m_TickPS)
    if (system) system->m_SimulationSpeed = speed;
}

void ParicleLifeControl::SetFollowParent(Object* follow) {
  m_FollowParent = follow;
  if (!follow) return;
  auto* carrier = follow->TryGetAbove<Component>();
  m_FollowedLife = carrier ? carrier : this;
  m_OppositePos = follow->Position() - Self().Position();
}

void ParicleLifeControl::DelayCheck() {
  m_bDelayCheck = true;
  // Counted in seconds from the present frame's length: at 0.02 a frame the check returns after
  // 0.2.
  Delay(Time::Delta() * UncheckedFrames, &ParicleLifeControl::RecoverCheck);
}
