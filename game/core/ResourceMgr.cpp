/*
 * Keeps one pending entry for each asset type and path; Update delivers and drops those whose
 * request is done.
 */
#include "game/core/ResourceMgr.h"

#include "game/core/SingletonMaking.h"

SINGLETON(ResourceMgr);

ResourceMgr::AsyRequestData& ResourceMgr::Pending(std::type_index kind, const std::string& path) {
  for (auto& pending : m_AsyRequestDatas)
    if (pending.kind == kind && pending.path == path) return pending;
  // LoadAsyn must set done before the next Update, which dereferences it.
  return m_AsyRequestDatas.emplace_back(AsyRequestData{kind, path, nullptr, nullptr, {}});
}

void ResourceMgr::Update() {
  auto arrived = [](const AsyRequestData& pending) { return *pending.done; };
  // Searches from the start after each delivery, since a callback may add entries and so
  // invalidate iterators.
  for (;;) {
    const auto next = std::find_if(m_AsyRequestDatas.begin(), m_AsyRequestDatas.end(), arrived);
    if (next == m_AsyRequestDatas.end()) return;
    // Whoever is called may ask for the same path again.
    const AsyRequestData request = std::move(*next);
    m_AsyRequestDatas.erase(next);
    Guard(request.path, request.deliver);
  }
}
