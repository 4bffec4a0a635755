/*
 * Passes the engine's hooks on to the Do methods, most of them gated by m_IsInit, which OnStart
 * sets from CheckIsInit.
 */
#include "game/core/MonoBehaviourEx.h"

#include "engine/scene/Classes.h"

COMPONENT(DontDestroyOnLoadMono);

bool MonoBehaviourEx::Active() const { return Self().Active(); }

void MonoBehaviourEx::OnWake() { DoAwake(); }

void MonoBehaviourEx::OnStart() {
  if (std::exchange(m_HasStarted, true)) return;
  DoStart();
  // Still false while DoStart runs, so an OnEnable or OnDisable that it causes is not passed on.
  m_IsInit = CheckIsInit();
  if (m_IsInit) DoEnable();
}

void MonoBehaviourEx::OnEnable() {
  if (m_IsInit) DoEnable();
}
void MonoBehaviourEx::OnFrame() {
  if (m_IsInit) DoUpdate();
}
void MonoBehaviourEx::OnLate() {
  if (m_IsInit) DoLateUpdate();
}
void MonoBehaviourEx::OnFixedStep() {
  if (m_IsInit && !_stopFixedUpdate) DoFixedUpdate();
}
void MonoBehaviourEx::OnDisable() {
  if (m_IsInit) DoDisable();
}
void MonoBehaviourEx::OnDestroy() {
  // What DoAwake took is not released through DoDestroy if the component never became ready.
  if (m_IsInit) DoDestroy();
}

void DontDestroyOnLoadMono::OnWake() { Self().KeepAcrossScenes(); }
