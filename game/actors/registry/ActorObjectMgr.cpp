/*
 * Makes actors, registers them by id and pools ended ones by asset. CreateByParam asks the pool
 * first: a pooled object is renewed from the template and started inside the call, otherwise a new
 * object is made under m_TrRoot. Either way FormateActorGameObject gives it its name, actor
 * component and parameters and activates it. Destroy moves an actor from m_ObjDic to m_DicDeletes,
 * and TakeDeleted takes it out again.
 */
#include "game/actors/registry/ActorObjectMgr.h"

#include "engine/scene/Classes.h"
#include "engine/scene/files/Template.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/ResourceMgr.h"
#include "game/core/SingletonMaking.h"

SINGLETON(ActorObjectMgr);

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
  // The reference is copied before the erase, which destroys the element in the list. The one that
  // ended first goes first.
  const Ref<Actor> actor = found->second.front();
  found->second.erase(found->second.begin());
  // No empty list stays in the map, which is why front() is called without a check for size here
  // and in GetFromDeleteListForMoment.
  if (found->second.empty()) m_DicDeletes.erase(found);
  // An actor whose object has been destroyed meanwhile reads as none, so the next one is tried
  // until the list is used up.
  return actor ? &actor->Self() : TakeDeleted(assetID);
}

Actor* ActorObjectMgr::GetFromDeleteListForMoment(int64_t key) {
  const auto found = m_DicDeletes.find(int(key));
  // The key is an asset id here. Since the front entry is known to exist, TakeDeleted below
  // returns the object of this very actor.
  if (found == m_DicDeletes.end() || !found->second.front() || Find(key)) return nullptr;
  Actor* actor = found->second.front().Get();
  TakeDeleted(int(key))->SetActive(true);
  actor->ActorParm().ID = key;  // by which it is put away again
  m_ObjDic[key] = actor;
  return actor;
}

Actor* ActorObjectMgr::CreateByParam(std::shared_ptr<ActorParm> param, const std::type_info& type) {
  const Template* model = nullptr;
  if (!param->_assetPath.empty()) {
    // A failed load leaves an empty entry behind, so the next call for the same pair of paths
    // tries to load again.
    auto& cached = m_ActorCache[param->_assetPath + " - " + param->_assetTempletPath];
    if (!cached)
      cached = ResourceMgr::Instance().Load<Template>(ResourceType::Actor, param->_assetPath, param->_assetTempletPath);
    if (!cached) return nullptr;
    model = cached.get();
  }
  Object* again = TakeDeleted(param->AssetID);
  if (!again) {
    Object* object = model ? model->Instantiate(m_TrRoot.Get()) : Object::Create("", m_TrRoot.Get(), false);
    return FormateActorGameObject(object, std::move(param), type);
  }
  again->Renew(model ? &model->Root() : nullptr);
  Actor* actor = FormateActorGameObject(again, std::move(param), type);
  Guard(again->Name(), [&] { actor->StartNow(); });
  return actor;
}

void ActorObjectMgr::CreateByParamAsny(std::shared_ptr<ActorParm> param, const std::type_info& type,
                                       AynCreateCallBack callBack) {
  // With a pooled object or without a template path there is nothing to wait for: callBack then
  // runs before this function returns.
  if (m_DicDeletes.contains(param->AssetID) || param->_assetPath.empty())
    return callBack(CreateByParam(std::move(param), type));
  ResourceMgr::Instance().LoadAsyn<Template>(
      ResourceType::Actor, param->_assetPath, param->_assetTempletPath,
      Callback<std::shared_ptr<Template>>(this, [this, param, &type, callBack](std::shared_ptr<Template> model) {
        // The parameters are captured as a shared copy, the type by reference: a type_info lives
        // until the program ends and so outlasts the load.
        if (model) callBack(FormateActorGameObject(model->Instantiate(m_TrRoot.Get()), param, type));
      }));
}

Actor* ActorObjectMgr::FormateActorGameObject(Object* go, std::shared_ptr<ActorParm> param,
                                              const std::type_info& type) {
  std::string name = param->_assetPath;
  std::erase(name, '/');
  if (name.empty()) name = ClassName(type);
  // For example, path "a/b" with asset 12 and id 1203 gives "ab_12_1203".
  go->SetName(fmt::format("{}_{}_{}", name, param->AssetID, param->ID));

  const ClassInfo& info = ClassInfo::Of(type);
  const auto& components = go->Components();
  // Only a component of exactly this class counts, not one of a derived class. If there is none,
  // it is added.
  const auto found = std::find_if(components.begin(), components.end(), [&](auto* c) { return &c->Class() == &info; });
  auto* actor = dynamic_cast<Actor*>(found != components.end() ? *found : go->Add(info));
  // The parameters go in before the activation, so whatever that sets off already finds them.
  actor->SetActorParm(std::move(param));
  ToolBox::SetActiveSafe(go, true);
  return actor;
}

void ActorObjectMgr::Destroy(int64_t key) {
  Actor* actor = Get<Actor>(key);
  if (!actor) return;
  // Taken out before the loop below, so a nested call for the same id finds nothing and the
  // recursion ends.
  m_ObjDic.Remove(key);
  // What sticks in it ends with it.
  for (const Actor* carried : actor->Self().GetAllBelow<Actor>(Object::Inactive::Included))
    if (carried != actor && IsRegistered(*carried)) Destroy(carried->ActorParm().ID);
  ToolBox::SetActiveSafe(&actor->Self(), false);
  // Moved under the root so that the pooled object no longer depends on whatever carried it.
  actor->Self().SetParent(m_TrRoot.Get(), Object::Keep::World);
  m_DicDeletes[actor->ActorParm().AssetID].push_back(actor);
}

// The address is compared as well as the id, because a pooled actor keeps its old id while another
// may be registered under it by now.
bool ActorObjectMgr::IsRegistered(const Actor& actor) const {
  const auto* parm = actor.ParmAs<ActorParm>();
  const auto* found = parm ? m_ObjDic.Find(parm->ID) : nullptr;
  return found && *found == &actor;
}

void ActorObjectMgr::ClearnUPExcept() {
  for (const Actor* actor : Get<Actor>()) {
    if (actor == MyPlayer::Instance()) continue;
    m_ObjDic.Remove(actor->ActorParm().ID);
    actor->Self().Destroy();
  }
  // The pool is emptied before the first object is destroyed, so the loop walks a map of its own
  // that no other method can change.
  for (const auto& [asset, actors] : std::exchange(m_DicDeletes, {}))
    for (const auto& actor : actors)
      if (actor) actor->Self().Destroy();
}

void ActorObjectMgr::CleanUp() {
  ClearnUPExcept();
  if (const MyPlayer* heroine = MyPlayer::Instance()) heroine->Self().Destroy();
  BaseObjectManager::CleanUp();
}
