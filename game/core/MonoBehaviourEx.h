#pragma once
#include "engine/scene/Component.h"

/// Base of the game's scene components. At its start a component says once whether it is ready; until then, and for
/// ever if it is not, it hears nothing but DoAwake and DoStart. So its first DoEnable comes from its start.
class MonoBehaviourEx : public Component {
 public:
  virtual bool CheckIsInit() { return true; }
  virtual void DoStart() {}
  virtual void DoUpdate() {}
  virtual void DoAwake() {}
  virtual void DoLateUpdate() {}
  virtual void DoFixedUpdate() {}
  virtual void DoDestroy() {}
  virtual void DoDisable() {}
  virtual void DoEnable() {}

  /// It has started, and said that it is ready.
  bool IsReady() const { return m_IsInit; }
  /// Starts it inside this call instead of in the next start pass.
  void StartNow() { OnStart(); }

  /// While this is set, none of them hears the fixed steps.
  static inline bool _stopFixedUpdate = false;

  /// The object's own flag.
  bool Active() const;

  void OnWake() final;
  void OnStart() final;
  void OnEnable() final;
  void OnFrame() final;
  void OnLate() final;
  void OnFixedStep() final;
  void OnDisable() final;
  void OnDestroy() final;

  template <class T>
  static constexpr unsigned HooksOf() {
    return Differ(&T::DoFixedUpdate, &MonoBehaviourEx::DoFixedUpdate) * HookFixedStep |
           Differ(&T::DoUpdate, &MonoBehaviourEx::DoUpdate) * HookFrame |
           Differ(&T::DoLateUpdate, &MonoBehaviourEx::DoLateUpdate) * HookLate |
           Differ(&T::OnKey, &Component::OnKey) * HookKey;
  }

 private:
  bool m_HasStarted = false;
  bool m_IsInit = false;
};

/// Its object stays when another scene is loaded.
class DontDestroyOnLoadMono : public Component {
 public:
  void OnWake() override;
};
