/*
 * Carries small pictures from their throw to their end. Play begins a cycle; OnFrame then moves
 * what flies, removes what is too old and throws what the burst and the rate demand. Particles
 * that stay behind are kept in world coordinates, the others in those of their object, and Throw,
 * Space and Draw must agree on which it is.
 */
#include "engine/render/shapes/Particles.h"

#include <fmt/core.h>

#include "engine/base/Random.h"
#include "engine/render/Batch.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(Particles);

/// In a second, or in a burst.
static constexpr int MostParticles = 10000;

std::string Particles::Flaw() const {
  if (m_Rate >= 0 && m_Rate <= MostParticles && m_Burst <= MostParticles) return {};
  return fmt::format("rate and burst lie between 0 and {}", MostParticles);
}

void Particles::Play() {
  m_Flying.clear();
  m_Throws = true;
  m_Time = m_Owed = 0;
}

void Particles::OnDisable() {
  m_Flying.clear();
  m_Throws = false;
}

// Those of one frame are thrown one after another, `age` seconds ago.
void Particles::Throw(float age) {
  if (m_Flying.size() >= size_t(MostParticles)) return;
  const float angle = Radians(m_Direction + Random::Float(-m_Spread, m_Spread));
  const float speed = Random::Float(m_Speed.x, m_Speed.y);
  Particle particle{
      .position = Vector2(Random::Float(-0.5f, 0.5f), Random::Float(-0.5f, 0.5f)) * m_Area,
      .velocity = speed * Vector2(std::cos(angle), std::sin(angle)),
      .age = age,
      .life = Random::Float(m_Life.x, m_Life.y),
      .size = Random::Float(m_Size.x, m_Size.y),
      .color = m_Color,
      .angle = m_Spin == 0 ? 0 : Random::Float(0, 2 * Pi),
      .spin = m_Spin == 0 ? 0 : Radians(Random::Float(-m_Spin, m_Spin)),
  };
  if (m_StaysBehind) {
    const Matrix& toWorld = Self().ToWorld();
    // The 1 makes the object's position count for a place; the 0 below leaves a velocity only its
    // turn and scale.
    particle.position = toWorld * Vector4(particle.position, 0, 1);
    particle.velocity = toWorld * Vector4(particle.velocity, 0, 0);
  }
  // One that was due earlier in the frame has already flown a little, so those of a long frame
  // form a stream and not a clump.
  particle.position += particle.velocity * age;
  m_Flying.push_back(particle);
}

void Particles::OnFrame() {
  const float seconds = Time::Delta() * m_SimulationSpeed;
  if (seconds <= 0) return;
  // What drag leaves does not depend on how the time is cut into frames: at drag 1, exp(-1) = 0.37
  // of the speed remains after a second.
  const float kept = std::exp(-m_Drag * seconds);
  for (Particle& particle : m_Flying) {
    particle.age += seconds;
    particle.angle += particle.spin * seconds;
    particle.velocity *= kept;
    particle.velocity.y -= m_Gravity * seconds;
    particle.position += particle.velocity * seconds;
  }
  std::erase_if(m_Flying, [](const Particle& particle) { return particle.age >= particle.life; });

  // Throwing counts as playing, so the object outlives the first frame, in which nothing flies
  // yet.
  if (m_EndsObject && !IsPlaying()) return Self().Destroy();
  if (!m_Throws) return;
  // Time has passed whenever this is reached, so m_Time is 0 only in the first frame of a cycle
  // and the burst comes once in each.
  if (m_Time == 0)
    for (int i = 0; i < std::min(m_Burst, MostParticles); ++i) Throw(0);
  // Without a loop, the last frame owes only for the rest of the cycle: with 0.02 s left, a frame
  // of 0.05 s at a rate of 100 adds 2 and not 5.
  m_Owed += m_Rate * (m_Loop ? seconds : std::min(seconds, m_Duration - m_Time));
  m_Owed = std::min(m_Owed, float(MostParticles));
  // The oldest comes first, and the fraction stays for the next frame: 2.5 owed at a rate of 10
  // throws one 0.15 s old and one 0.05 s old, and keeps 0.5.
  for (; m_Owed >= 1; --m_Owed) Throw((m_Owed - 1) / m_Rate);
  m_Time += seconds;
  if (m_Time < m_Duration) return;
  m_Throws = m_Loop;
  // For a looping one, the 0 also sets off the next burst.
  m_Time = 0;
}

// World coordinates need no transform, so those that stay behind take only the depth from their
// object.
Matrix Particles::Space() const {
  const Matrix place = Place();
  if (!m_StaysBehind) return place;
  Matrix world(1);
  world[3].z = place[3].z;
  return world;
}

void Particles::Draw(Batch& batch) {
  if (!m_Picture) return;
  const Matrix space = Space();
  // Their space has no scale either, so the length of the object's x axis stands in for it.
  const float scale = m_StaysBehind ? glm::length(Self().ToWorld()[0]) : 1;
  const Vector2 half = m_Picture->size * (0.5f * scale / PixelsPerUnit);
  for (const auto& [position, velocity, age, life, size, color, angle, spin] : m_Flying) {
    const Vector2 reach = half * size * Lerp(1.0f, m_EndSize, age / life);
    const float turn = m_Points ? std::atan2(velocity.y, velocity.x) : angle;
    const float cos = std::cos(turn), sin = std::sin(turn);
    const Matrix place(space[0] * cos + space[1] * sin, space[1] * cos - space[0] * sin, space[2],
                       space * Vector4(position, 0, 1));
    Color now = color * Lerp(Color(), m_EndColor, age / life);
    // With a fade-in of 0 the test fails at any age, so there is no division by 0.
    if (age < m_FadeIn) now.a *= age / m_FadeIn;
    batch.Quad(m_Picture.get(), m_Material.get(), place, {-reach, reach}, now, m_Glows ? 1.0f : 0.0f);
  }
}

Bounds Particles::WorldBounds() const {
  if (m_Flying.empty() || !m_Picture) return {};
  Bounds bounds{m_Flying[0].position, m_Flying[0].position};
  for (const Particle& particle : m_Flying) {
    bounds.min = glm::min(bounds.min, particle.position);
    bounds.max = glm::max(bounds.max, particle.position);
  }
  const Vector2 reach = m_Picture->size * (std::max(m_Size.y, m_Size.y * m_EndSize) / PixelsPerUnit);
  return BoundsOf(Space(), {bounds.min - reach, bounds.max + reach});
}
