#pragma once
#include "engine/scene/Classes.h"
#include "game/core/MonoBehaviourEx.h"
#include "game/core/SingletonMaking.h"
#include "game/core/Util.h"

struct UtilGameObject {
  /// A new object with this component. Without a name it is called after the class: "_Gate".
  template <class T>
  static T* CreateGameObj(Object* parent, const std::string& name, bool active) {
    return Object::Create(name.empty() ? "_" + ClassName(typeid(T)) : name, parent, active)->template Add<T>();
  }
};

/// The object that holds all components of which there is only one. It outlives scenes.
struct SingletonMonoParent {
  static Object* Parent() {
    auto& holder = Singleton<Ref<DontDestroyOnLoadMono>>::Instance();
    if (!holder) holder = UtilGameObject::CreateGameObj<DontDestroyOnLoadMono>(nullptr, "SingletonMono", true);
    return &holder->Self();
  }
};

/// A component of which there is one, on an object of its own that is made when it is first asked for.
template <class T>
class SingletonMono : public MonoBehaviourEx {
 public:
  static T& Instance() {
    auto& instance = Singleton<Ref<T>>::Instance();
    if (!instance) instance = UtilGameObject::CreateGameObj<T>(SingletonMonoParent::Parent(), "", true);
    return *instance;
  }
};
