#pragma once
#include <map>
#include <memory>

#include "game/actors/Actor.h"
#include "game/core/ObjectManager.h"

class Template;

/// Makes and keeps every actor, by ids that the creators choose. One that ends is put away, and its object is used
/// again for the next of the same asset. That is all which two lives share: the actor, its other components and its
/// children are made anew from the template, so references to the former life read as none from then on. A new actor
/// initialises at its start, one from the pool inside the call that creates it.
class ActorObjectMgr : public BaseObjectManager<ActorObjectMgr, Actor, std::shared_ptr<ActorParm>> {
 public:
  static int64_t BuildID(int64_t assetID, int index) { return assetID * 100 + index; }

  /// Makes the heroine.
  bool Init() override;

  template <class T>
  T* Create(int64_t key, std::shared_ptr<ActorParm> param) {
    param->ID = key;
    return BaseObjectManager::Create<T>(key, std::move(param));
  }
  /// Makes an actor of an object that is there already. Its id is that of its asset.
  template <class T>
  T* Create(std::shared_ptr<ActorParm> param, Object& go) {
    const int64_t key = param->ID = param->AssetID;
    if (!Find(key)) m_ObjDic[key] = FormateActorGameObject(&go, std::move(param), typeid(T));
    return Get<T>(key);
  }
  /// One of this asset that was put away, just as it was left, under the asset's id. None when there is none.
  Actor* GetFromDeleteListForMoment(int64_t key);
  void Destroy(int64_t key) override;

  /// Ends every actor but the heroine.
  void ClearnUPExcept();
  /// Forgets the templates of actors.
  void ClearActorCache() { m_ActorCache.clear(); }
  void CleanUp() override;

 protected:
  Actor* CreateByParam(std::shared_ptr<ActorParm> param, const std::type_info& type) override;
  void CreateByParamAsny(std::shared_ptr<ActorParm> param, const std::type_info& type,
                         AynCreateCallBack callBack) override;

 private:
  bool IsRegistered(const Actor& actor) const;
  Object* TakeDeleted(int assetID);
  Actor* FormateActorGameObject(Object* go, std::shared_ptr<ActorParm> param, const std::type_info& type);

  Ref<Object> m_TrRoot;
  std::map<int, std::vector<Ref<Actor>>> m_DicDeletes;  // put away, by asset, in the order of their ends
  std::map<std::string, std::shared_ptr<Template>> m_ActorCache;
};
