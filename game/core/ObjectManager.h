#pragma once
#include <cstdint>

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "game/core/Manager.h"

/// A manager that makes objects and keeps them under keys that the creator chooses, one object to a key. How an object
/// is made of its parameters, and how it ends, is the concrete manager's.
template <class TMgr, class TObj, class TParam>
class BaseObjectManager : public GameMgrBase<TMgr> {
 public:
  using AynCreateCallBack = Callback<TObj*>;

  /// The new object. A key that is taken gives the object that has it, and the parameters are dropped.
  template <class T>
  T* Create(int64_t key, TParam param) {
    if (TObj* taken = Find(key)) {
      WarnOfSame(key);
      return dynamic_cast<T*>(taken);
    }
    TObj* object = CreateByParam(std::move(param), typeid(T));
    if (object) m_ObjDic[key] = object;
    return dynamic_cast<T*>(object);
  }

  /// The same in the background: the callback gets the object, or none. For a key that is taken it comes at once.
  template <class T>
  void CreateAsny(int64_t key, TParam param, AynCreateCallBack callBack) {
    if (TObj* taken = Find(key)) {
      callBack(taken);
      WarnOfSame(key);
      return;
    }
    CreateByParamAsny(std::move(param), typeid(T), AynCreateCallBack(this, [this, key, callBack](TObj* object) {
                        if (object) m_ObjDic[key] = object;
                        callBack(object);
                      }));
  }

  /// None when the key is free or its object is of another class.
  template <class T>
  T* Get(int64_t key) const {
    TObj* found = Find(key);
    if (!found) Log::Warning("{} ::Get=> not find key = {}", TypeName<TMgr>(), key);
    return dynamic_cast<T*>(found);
  }
  /// The same without a warning. A key whose object was destroyed behind the manager's back is free.
  TObj* Find(int64_t key) const {
    const auto* found = m_ObjDic.Find(key);
    return found ? found->Get() : nullptr;
  }
  /// All of this class, in order of creation.
  template <class T>
  std::vector<T*> Get() const {
    std::vector<T*> all;
    for (const auto& [key, object] : m_ObjDic)
      if (T* fitting = dynamic_cast<T*>(object.Get())) all.push_back(fitting);
    return all;
  }

  const OrderedMap<int64_t, Ref<TObj>>& ObjDic() const { return m_ObjDic; }

  virtual void Destroy(int64_t key) = 0;

  /// Forgets every object; none of them ends by that.
  void CleanUp() override { m_ObjDic.Clear(); }

 protected:
  virtual TObj* CreateByParam(TParam param, const std::type_info& type) = 0;
  virtual void CreateByParamAsny(TParam param, const std::type_info& type, AynCreateCallBack callBack) = 0;

  OrderedMap<int64_t, Ref<TObj>> m_ObjDic;

 private:
  static void WarnOfSame(int64_t key) { Log::Warning("{}::create=> same key = {}", TypeName<TMgr>(), key); }
};
