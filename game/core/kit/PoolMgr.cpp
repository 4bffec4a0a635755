/*
 * Keeps each pool as an object whose children are the copies, and takes an inactive child to be
 * free. Fill adds sleeping copies; Spawn wakes one or makes another, so a pool grows with demand.
 */
#include "game/core/kit/PoolMgr.h"

#include "engine/scene/files/Template.h"
#include "game/core/SingletonMaking.h"

SINGLETON(PoolMgr);

Object& PoolMgr::CreatePool(const std::string& name) {
  Ref<Object>& pool = m_Pools[name];
  // An entry can outlast its object: a pool that ended with its scene is made anew under the same
  // name.
  if (!pool) pool = Object::Create(name);
  if (name == DefaultPool) pool->KeepAcrossScenes();
  return *pool;
}

void PoolMgr::DestroyPool(const std::string& name) {
  if (const Ref<Object> pool = m_Pools[name]) pool->Destroy();
  m_Pools.erase(name);
}

void PoolMgr::Fill(const Template& model, int count, const std::string& pool) {
  for (int i = 0; i < count; ++i) model.Instantiate(&CreatePool(pool))->SetActive(false);
}

Object& PoolMgr::Spawn(const Template& model, const std::string& pool) {
  // Copies are matched by name alone, so templates whose roots have the same name share their
  // copies within a pool.
  const std::string name = model.Root().Name() + "(Clone)";
  for (Object* copy : CreatePool(pool).Children()) {
    if (copy->Active() || copy->Name() != name) continue;
    copy->SetActive(true);
    return *copy;
  }
  return *model.Instantiate(&CreatePool(pool));
}
