/*
 * Places objects between fixed steps by taking back part of the last step's movement. Add records
 * what each carrier moved; DrawnPlace looks for the nearest one from the object up through its
 * parents. The list is sorted by address only at the first question after an Add, since Find
 * searches by halves.
 */
#include "engine/render/Motion.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

namespace {

struct Stride {
  const Object* carrier;
  Vector2 by;
  float degrees;
};
std::vector<Stride> s_Strides;
bool s_Sorted = true;

const Stride* Find(const Object* carrier) {
  const auto found = std::ranges::lower_bound(s_Strides, carrier, {}, &Stride::carrier);
  return found != s_Strides.end() && found->carrier == carrier ? &*found : nullptr;
}

}

void Motion::Forget() { s_Strides.clear(); }

void Motion::Add(const Object& carrier, Vector2 by, float degrees) {
  s_Strides.push_back({&carrier, by, degrees});
  s_Sorted = false;
}

Matrix Motion::DrawnPlace(const Object& object) {
  Matrix place = object.ToWorld();
  if (s_Strides.empty()) return place;
  if (!std::exchange(s_Sorted, true)) std::ranges::sort(s_Strides, {}, &Stride::carrier);

  const Object* carrier = &object;
  const Stride* stride = Find(carrier);
  while (!stride && (carrier = carrier->Parent())) stride = Find(carrier);
  if (!stride) return place;

  // With Between() at 0.25 this is -0.75, so a step of 4 units is drawn 3 units back.
  const float back = Time::Between() - 1;
  if (stride->degrees != 0) {
    // The carrier's position is the one after the step, so the turn is undone around it before the
    // shift.
    const Vector3 center = carrier->Position();
    place = glm::translate(Matrix(1), center) * glm::rotate(Matrix(1), Radians(stride->degrees * back), {0, 0, 1}) *
            glm::translate(Matrix(1), -center) * place;
  }
  place[3] += Vector4(stride->by * back, 0, 0);
  return place;
}
