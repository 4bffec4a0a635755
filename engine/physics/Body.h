#pragma once
#include <memory>
#include <optional>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

/// A dynamic body falls and is stopped by what is solid. A kinematic one goes where its velocity takes it, through
/// everything. A static one stays where it is put.
enum class BodyType { Static, Kinematic, Dynamic };
ENUM_NAMES(BodyType, Static, Kinematic, Dynamic)

/// Moves its object in fixed steps, together with the colliders on it and below it:
///
///   <Body gravityScale="6.5" freezeRotation="true"/>
///
/// Whoever writes the object's place puts the body there; its velocity stays. A body that doesn't move by itself goes
/// with its parent. It never falls asleep, and however fast it is, it doesn't pass through solid things that stand
/// still.
class Body final : public Component {
 public:
  Body();
  ~Body() override;

  BodyType Type() const { return m_Type; }
  /// Keeps the velocity, unless it becomes static. Its collisions end and begin anew.
  void SetType(BodyType type);

  /// In units a second. Switched off, the body loses it.
  Vector2 Velocity() const;
  void SetVelocity(Vector2 velocity);

  float GravityScale() const { return m_GravityScale; }
  void SetGravityScale(float scale);

  void FreezeRotation(bool freeze);
  void FreezePosition(bool x, bool y);

  /// The next step carries it there, whatever velocity it has by then; afterwards that velocity is back. Solid things
  /// on the way stop a dynamic body.
  void MovePosition(Vector2 position);

  void OnEnable() override;
  void OnDisable() override;
  std::string Flaw() const override;
  void Fields(auto& f) {
    f("type", m_Type);
    f("gravityScale", m_GravityScale);
    f("freezeRotation", m_FreezeRotation);
    f("freezeX", m_FreezeX);
    f("freezeY", m_FreezeY);
  }

 private:
  friend class Simulation;

  BodyType m_Type = BodyType::Dynamic;
  float m_GravityScale = 1;
  bool m_FreezeRotation = false;
  bool m_FreezeX = false;
  bool m_FreezeY = false;
  bool m_Warned = false;
  Vector2 m_Velocity{0, 0};  // while there is no frame
  std::optional<Vector2> m_Goal;
  std::unique_ptr<struct Frame> m_Frame;  // while it is on
};
