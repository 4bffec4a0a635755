#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/Event.h"

/// Something that several may keep from the player at once: her steering, the keys of the HUD, the view. Each of them
/// has a hold of his own, which ends when he gives it back and, at the latest, with himself. What nobody holds is free.
///
///   m_View.Take(Owner(page));  …  if (m_View.Free()) FollowHer();
class Holds {
 public:
  Holds() { s_All.push_back(this); }
  ~Holds() { std::erase(s_All, this); }
  Holds(const Holds&) = delete;
  Holds& operator=(const Holds&) = delete;

  /// Taking twice is taking once.
  void Take(const Owner& who) {
    GiveBack(who);
    m_Holds.push_back(who);
  }
  void GiveBack(const Owner& who) {
    std::erase_if(m_Holds, [&](const Owner& other) { return other.Gone() || other.Object() == who.Object(); });
  }
  bool Has(const Owner& who) const {
    return std::ranges::any_of(m_Holds, [&](const Owner& o) { return !o.Gone() && o.Object() == who.Object(); });
  }
  bool Free() const { return std::ranges::all_of(m_Holds, &Owner::Gone); }
  void Clear() { m_Holds.clear(); }

  /// Whoever ends before he is gone, as a page does that is hidden, gives back all that he holds.
  static void EndAllOf(const Owner& who) {
    for (Holds* holds : s_All) holds->GiveBack(who);
  }

 private:
  std::vector<Owner> m_Holds;
  static inline std::vector<Holds*> s_All;
};
