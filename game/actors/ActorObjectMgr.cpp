/*
 * Makes actors from an ActorParm and keeps destroyed ones for reuse. Creation looks in
 * m_DicDeletes for an object of the same AssetID first, then makes an empty one or instantiates a
 * template; these ways meet in FormateActorGameObject. Destroy only switches an actor off and
 * moves it from m_ObjDic to m_DicDeletes, while ClearnUPExcept destroys the objects of both but
 * spares MyPlayer.
 */
#include "game/actors/ActorObjectMgr.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Template.h"
#include "game/actors/MyPlayer.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/core/ResourceMgr.h"

bool ActorObjectMgr::Init() {
  m_TrRoot = Object::Create("ActorRoot");
  m_TrRoot->Add<DontDestroyOnLoadMono>();
  MyPlayer::CreateMySelf({-10, 0, 0},
                         Callback<MyPlayer*>(this, [](MyPlayer* heroine) { heroine->Animation()->Stop(); }));
  return true;
}

Object* ActorObjectMgr::TakeDeleted(int assetID) {
  const auto found = m_DicDeletes.find(assetID);
  if (found == m_DicDeletes.end()) return nullptr;
  const Ref<Actor> actor = found->second.front();
  found->second.erase(found->second.begin());
  // A list that runs empty goes at once, so front() above finds an entry in each list that is
  // there.
  if (found->second.empty()) m_DicDeletes.erase(found);
  // A Ref whose actor is gone is dropped and the search goes on, until one is found or the list
  // has been erased.
  return actor ? &actor->Self() : TakeDeleted(assetID);
}

Actor* ActorObjectMgr::CreateByParam(std::shared_ptr<ActorParm> param, const std::type_info& type) {
  if (Object* again = TakeDeleted(param->AssetID)) return FormateActorGameObject(again, std::move(param), type);
  if (param->_assetPath.empty())
    return FormateActorGameObject(Object::Create("", m_TrRoot.Get(), false), std::move(param), type);
  auto& model = m_ActorCache[param->_assetPath + " - " + param->_assetTempletPath];
  // A load that failed leaves null in the cache, so the next call tries again.
  if (!model)
    model = ResourceMgr::Instance().Load<Template>(ResourceType::Actor, param->_assetPath, param->_assetTempletPath);
  return model ? FormateActorGameObject(model->Instantiate(m_TrRoot.Get()), std::move(param), type) : nullptr;
}

void ActorObjectMgr::CreateByParamAsny(std::shared_ptr<ActorParm> param, const std::type_info& type,
                                       AynCreateCallBack callBack) {
  // Nothing needs loading in the background here, so the callback runs before this call returns.
  if (m_DicDeletes.contains(param->AssetID) || param->_assetPath.empty())
    return callBack(CreateByParam(std::move(param), type));
  // The type is captured by reference, which may outlast this call: type_info objects live until
  // the program ends.
  ResourceMgr::Instance().LoadAsyn<Template>(
      ResourceMgr::PathOf(ResourceType::Actor, param->_assetPath),
      Callback<std::shared_ptr<Template>>(this, [this, param, &type, callBack](std::shared_ptr<Template> model) {
        if (model) callBack(FormateActorGameObject(model->Instantiate(m_TrRoot.Get()), param, type));
      }));
}

Actor* ActorObjectMgr::FormateActorGameObject(Object* go, std::shared_ptr<ActorParm> param,
                                              const std::type_info& type) {
  std::string name = param->_assetPath;
  // With the path "Hero/Knight", AssetID 7 and ID 42 the object is called "HeroKnight_7_42".
  std::erase(name, '/');
  if (name.empty()) name = ClassName(type);
  go->SetName(fmt::format("{}_{}_{}", name, param->AssetID, param->ID));

  const ClassInfo& info = ClassInfo::Of(type);
  const auto& components = go->Components();
  // Only the exact class counts, not a derived one. A reused object without it gets a new
  // component.
  const auto found = std::find_if(components.begin(), components.end(), [&](auto* c) { return &c->Class() == &info; });
  auto* actor = dynamic_cast<Actor*>(found != components.end() ? *found : go->Add(info));
  // The parameters must be in place before the object is switched on, since DoEnable sets the
  // actor up from them.
  actor->SetActorParm(std::move(param));
  ToolBox::SetActiveSafe(go, true);
  return actor;
}

void ActorObjectMgr::Destroy(int64_t key) {
  Actor* actor = Get<Actor>(key);
  if (!actor) return;
  ToolBox::SetActiveSafe(&actor->Self(), false);
  m_ObjDic.Remove(key);
  // The actor still holds its ActorParm, which tells the list it belongs to; the next creation
  // replaces it.
  m_DicDeletes[actor->ActorParm().AssetID].push_back(actor);
}

void ActorObjectMgr::ClearnUPExcept() {
  for (const Actor* actor : Get<Actor>()) {
    if (actor == MyPlayer::Instance()) continue;
    m_ObjDic.Remove(actor->ActorParm().ID);
    actor->Self().Destroy();
  }
  // The exchange empties the member first, so no list offers these actors while they are being
  // destroyed.
  for (const auto& [asset, actors] : std::exchange(m_DicDeletes, {}))
    for (const auto& actor : actors)
      if (actor) actor->Self().Destroy();
}

void ActorObjectMgr::CleanUp() {
  ClearnUPExcept();
  if (const MyPlayer* heroine = MyPlayer::Instance()) heroine->Self().Destroy();
  BaseObjectManager::CleanUp();
}
