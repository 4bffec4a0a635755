#pragma once
#include <map>
#include <string>

#include "engine/scene/Object.h"
#include "game/core/Manager.h"

class Template;

/// Copies of templates that are made beforehand and wait, inactive, in pools with names. The default pool outlives
/// scenes; others end with theirs. Actors and effects have pools of their own.
class PoolMgr : public BaseManager<PoolMgr> {
 public:
  static constexpr char DefaultPool[] = "DefaultPool";

  /// The object that holds the pool of this name; it is made when there is none.
  Object& CreatePool(const std::string& name);
  void DestroyPool(const std::string& name);

  void Fill(const Template& model, int count, const std::string& pool = DefaultPool);
  /// A copy that waits, as it was left, or else a new one. Switched off, it waits again.
  Object& Spawn(const Template& model, const std::string& pool = DefaultPool);

 private:
  std::map<std::string, Ref<Object>> m_Pools;
};
