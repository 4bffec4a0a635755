#pragma once
#include "engine/base/Ref.h"
#include "engine/physics/Collider.h"

/// What a component also derives from to hear whom the colliders of its object meet:
///
///   class Plate : public Component, public ContactEvents {
///     void OnTriggerEnter(Collider& other) override { ++m_On; }
///     void OnTriggerExit(const Ref<Collider>& other) override { --m_On; }
///   };
///
/// Where one of the two is a trigger they overlap, otherwise they collide. Each meeting is one enter, a stay in every
/// further step, and one exit. Two that both stand still never meet, and two of the same body neither.
///
/// The calls come after the step; they may create, destroy and re-parent anything, and what this brings about is told
/// after the next step. Who is switched off or destroyed hears no exit; its partner does, and may find the other
/// missing.
class ContactEvents {
 public:
  virtual ~ContactEvents() = default;

  virtual void OnTriggerEnter(Collider&) {}
  virtual void OnTriggerStay(Collider&) {}
  virtual void OnTriggerExit(const Ref<Collider>&) {}

  virtual void OnCollisionEnter(Collider&) {}
  virtual void OnCollisionStay(Collider&) {}
  virtual void OnCollisionExit(const Ref<Collider>&) {}
};
