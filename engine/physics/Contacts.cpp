/*
 * Keeps the set of collider pairs and turns it, once per Round, into enter, stay and exit calls on
 * ContactEvents listeners. Solid pairs come from Touch and Part, which count touching pieces;
 * trigger pairs are found in Round through Places and tested by shape. Round first settles the
 * whole set and queues events, and only then tells them, so that listeners don't change the set
 * while it is compared. A pair ended by Leave or Release is marked over and stays in the set until
 * Round has queued its exit.
 */
#include "engine/physics/Contacts.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/physics/ContactEvents.h"
#include "engine/physics/Simulation.h"
#include "engine/scene/Object.h"

namespace {

bool StandsStill(const LiveCollider& live) { return !live.body || live.body->Type() == BodyType::Static; }

// Two without a body pass the first test, but then both stand still and the second refuses them.
bool MayOverlap(const LiveCollider& a, const LiveCollider& b) {
  return (!a.body || a.body != b.body) && !(StandsStill(a) && StandsStill(b)) && (a.meets & b.bit);
}

bool Overlap(const LiveCollider& a, const LiveCollider& b) {
  for (const Piece& one : a.pieces) {
    if (!b2TestOverlap(one.box, b.box)) continue;
    for (const Piece& other : b.pieces)
      if (b2TestOverlap(one.box, other.box) && b2TestOverlap(&one.Shape(), 0, &other.Shape(), 0, a.place, b.place))
        return true;
  }
  return false;
}

}

// A linked pair is in the lists of both colliders, so the shorter list will do: with 2 pairs
// against 300, at most 2 are looked at.
Pair* Contacts::Find(const LiveCollider& a, const LiveCollider& b) {
  const bool fewer = a.pairs.size() < b.pairs.size();
  const LiveCollider& other = fewer ? b : a;
  for (Pair* pair : fewer ? a.pairs : b.pairs)
    if (pair->live[0] == &other || pair->live[1] == &other) return pair;
  return nullptr;
}

Pair& Contacts::Make(LiveCollider& a, LiveCollider& b, bool solid) {
  if (m_Spare.empty()) m_Spare.push_back(std::make_unique<Pair>());
  Pair& pair = *m_Pairs.emplace_back(std::move(m_Spare.back()));
  m_Spare.pop_back();
  LiveCollider &older = a.age < b.age ? a : b, &younger = a.age < b.age ? b : a;
  // The assignment also resets the counts and flags that a reused pair still carries from its last
  // use.
  pair = {{&older, &younger}, {older.collider, younger.collider}, solid};
  a.pairs.push_back(&pair);
  b.pairs.push_back(&pair);
  return pair;
}

void Contacts::Unlink(Pair& pair) {
  for (LiveCollider* live : pair.live) std::erase(live->pairs, &pair);
}

void Contacts::AddPair(LiveCollider& a, LiveCollider& b) {
  const bool trigger = a.collider->IsTrigger() || b.collider->IsTrigger();
  if (trigger && MayOverlap(a, b) && !Find(a, b)) Make(a, b, false);
}

void Contacts::Touch(LiveCollider& a, LiveCollider& b) {
  Pair* pair = Find(a, b);
  // Counts 0, 1, 2 as two pieces touch; losing one leaves 1, and the meeting goes on. A fall to 0
  // and back before the next Round is no end either.
  ++(pair ? *pair : Make(a, b, true)).touches;
}

void Contacts::Part(LiveCollider& a, LiveCollider& b) {
  if (Pair* pair = Find(a, b)) --pair->touches;
}

void Contacts::Leave(LiveCollider& live) {
  // Only its own side is silenced. The partner's flag stays, so Tell still gives it the exit.
  for (Pair* pair : live.pairs) pair->told[pair->live[0] == &live ? 0 : 1] = false;
  Release(live);
}

void Contacts::Release(LiveCollider& live) {
  while (!live.pairs.empty()) {
    Pair& pair = *live.pairs.back();
    // Unlinking hides the pair from Find, so the same two may get a new pair while this one still
    // waits for its exit.
    pair.over = true;
    Unlink(pair);
  }
}

void Contacts::Renew(LiveCollider& live) {
  for (Pair* pair : live.pairs) pair->anew = pair->solid;
}

void Contacts::Round(Places& places) {
  const auto known = ptrdiff_t(m_Pairs.size());
  places.ForNewNeighbours([this](LiveCollider& a, LiveCollider& b) { AddPair(a, b); });
  std::ranges::sort(m_Pairs.begin() + known, m_Pairs.end(), {},
                    [](const auto& pair) { return std::pair(pair->live[0]->age, pair->live[1]->age); });
  size_t kept = 0;
  for (size_t i = 0; i < m_Pairs.size(); ++i) {
    Pair& pair = *m_Pairs[i];
    bool touching = false, near = false;
    if (pair.solid) {
      touching = near = !pair.over && pair.touches > 0;
    } else if (!pair.over) {
      // Reached only by pairs that aren't over, because the live pointers of the others may lead
      // to colliders that have left.
      const LiveCollider &a = *pair.live[0], &b = *pair.live[1];
      near = places.Near(a, b) && MayOverlap(a, b);
      const bool changed = a.moved == m_Round || b.moved == m_Round;
      touching = near && (changed ? Overlap(a, b) : pair.touching);
    }
    // A solid pair that still touches but is marked anew queues an exit here and an enter in the
    // next line, in that order.
    if (pair.touching && (!touching || pair.anew)) m_Events.push_back({&pair, What::Exit});
    if (touching) m_Events.push_back({&pair, pair.touching && !pair.anew ? What::Stay : What::Enter});
    pair.touching = touching;
    pair.anew = false;
    // Near trigger pairs are kept even without overlap, since Places reports them again only after
    // one has been touched there.
    if (!near && !pair.over) Unlink(pair);
    if (near)
      std::swap(m_Pairs[kept++], m_Pairs[i]);
    else
      m_Spare.push_back(std::move(m_Pairs[i]));
  }
  m_Pairs.resize(kept);
  // Counted up before the telling, so what listeners move belongs to the next round and is tested
  // then.
  ++m_Round;

  for (const Event& event : m_Events) Tell(event);
  m_Events.clear();
}

void Contacts::Tell(const Event& event) {
  Pair& pair = *event.pair;
  for (int i = 0; i < 2; ++i) {
    Collider* self = pair.collider[i].Get();
    const Ref<Collider> other = pair.collider[1 - i];
    if (!self || !self->IsOn()) continue;
    if (event.what == What::Exit) {
      // Who never heard the enter hears no exit, and clearing the flag keeps it to one.
      if (!std::exchange(pair.told[i], false)) continue;
    } else {
      // An earlier listener may have ended the pair or destroyed the partner since the event was
      // queued.
      if (pair.over || !other) continue;
      if (event.what == What::Enter) pair.told[i] = true;
      if (!pair.told[i]) continue;
    }
    Call(*self, other, pair.solid, event.what);
  }
}

void Contacts::Call(Collider& self, const Ref<Collider>& other, bool solid, What what) {
  // Works on a list of its own, since a listener may add or remove components of the object.
  m_Listeners = self.Self().Components();
  for (Component* component : m_Listeners) {
    auto* listener = dynamic_cast<ContactEvents*>(component);
    if (!listener || !component->IsOn()) continue;
    if (what != What::Exit && !other) return;
    try {
      switch (what) {
        case What::Enter:
          solid ? listener->OnCollisionEnter(*other) : listener->OnTriggerEnter(*other);
          break;
        case What::Stay:
          solid ? listener->OnCollisionStay(*other) : listener->OnTriggerStay(*other);
          break;
        case What::Exit:
          solid ? listener->OnCollisionExit(other) : listener->OnTriggerExit(other);
          break;
      }
    } catch (...) {
      ReportError(component->Name());
    }
  }
}
