#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/pictures/Picture.h"

/// Throws many small pictures: sparks, dust, rain. It plays as soon as it is switched on; switched off, it is empty.
///
///   <Particles picture="effects/spark" burst="12" duration="0.1" life="0.2,0.4" speed="3,6" spread="180"
///              gravity="10" glows="true"/>
///
/// A pair of numbers is a range to choose from.
class Particles final : public Renderer {
 public:
  /// Begins a new cycle, without the particles of an old one.
  void Play();
  /// Throws no more. What flies, flies on.
  void Stop() { m_Throws = false; }
  /// It still throws, or something still flies. A looping one always plays.
  bool IsPlaying() const { return m_Throws || !m_Flying.empty(); }

  float m_SimulationSpeed = 1;  // 0 lets everything hang in the air
  Color m_Color;                // of those that come from now on

  void OnEnable() override { Play(); }
  void OnDisable() override;
  void OnFrame() override;
  void Draw(Batch& batch) override;
  Bounds WorldBounds() const override;
  std::string Flaw() const override;

  void Fields(auto& f) {
    Renderer::Fields(f);
    f("picture", m_Picture);
    f("glows", m_Glows);
    f("duration", m_Duration);
    f("loop", m_Loop);
    f("burst", m_Burst);
    f("rate", m_Rate);
    f("area", m_Area);
    f("life", m_Life);
    f("speed", m_Speed);
    f("direction", m_Direction);
    f("spread", m_Spread);
    f("gravity", m_Gravity);
    f("drag", m_Drag);
    f("spin", m_Spin);
    f("points", m_Points);
    f("size", m_Size);
    f("endSize", m_EndSize);
    f("color", m_Color);
    f("endColor", m_EndColor);
    f("fadeIn", m_FadeIn);
    f("staysBehind", m_StaysBehind);
    f("endsObject", m_EndsObject);
  }

 private:
  struct Particle {
    Vector2 position, velocity;
    float age, life, size;
    Color color;
    float angle, spin;
  };
  void Throw(float age);
  Matrix Space() const;

  std::shared_ptr<Picture> m_Picture;
  bool m_Glows = false;
  float m_Duration = 1;
  bool m_Loop = false;
  int m_Burst = 0;               // at the start of each cycle
  float m_Rate = 0;              // a second
  Vector2 m_Area{0, 0};          // the rectangle around its object in which they begin
  Vector2 m_Life{1, 1};          // seconds
  Vector2 m_Speed{1, 1};         // units a second
  float m_Direction = 90;        // in degrees: 0 is to the right, 90 up
  float m_Spread = 0;            // how far to either side of it
  float m_Gravity = 0;           // units a second, every second
  float m_Drag = 0;              // how quickly the air takes their speed: 1 leaves a third of it after a second
  float m_Spin = 0;              // they tumble, by up to this many degrees a second either way
  bool m_Points = false;         // or their right side points where they fly
  Vector2 m_Size{1, 1};          // a factor
  float m_EndSize = 1;           // what its size is multiplied with by the end…
  Color m_EndColor{1, 1, 1, 0};  // … and its colour
  float m_FadeIn = 0;            // seconds until one is fully there
  bool m_StaysBehind = true;     // where it was thrown, when its object goes on
  bool m_EndsObject = false;     // which is destroyed when it no longer plays

  std::vector<Particle> m_Flying;
  bool m_Throws = false;
  float m_Time = 0;  // in this cycle
  float m_Owed = 0;  // a part of a particle
};
