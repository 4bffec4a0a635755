#pragma once
#include "engine/physics/ContactEvents.h"
#include "engine/render/shapes/Sprite.h"

// What brings the sprite beside it to life.

/// It turns see-through while somebody is in its box.
class SpriteFade final : public Component, public ContactEvents {
 public:
  void OnStart() override;
  void OnFrame() override;
  void OnTriggerEnter(Collider&) override;
  void OnTriggerExit(const Ref<Collider>&) override;

  int Opacity = 50;  // percent that are left
  float FadeTime = 1;
  float CurOpacity = 1;
  void Fields(auto& f) {
    f("Opacity", Opacity);
    f("FadeTime", FadeTime);
  }

 private:
  void Begin(float change);

  Ref<Sprite> m_Sprite;
  float m_FromOpacity = 1, m_TargetOpacity = 0;  // where the fade began, and how far it goes
  float m_CurTime = INFINITY;
};

/// A flip-book.
class FrameAni final : public Component {
 public:
  void OnFrame() override;
  std::string Flaw() const override;
  void Fields(auto& f) {
    f("ListTex", ListTex);
    f("FrameCount", FrameCount);
  }

 private:
  std::vector<std::shared_ptr<Picture>> ListTex;
  int FrameCount = 1;  // for each picture
  size_t m_TickCount = 0;
};

/// Sends waves through its picture, by a shader such as "Shaders/Flow".
class MyUVOffset final : public Component {
 public:
  void OnStart() override;
  void OnFrame() override;

  Vector2 OffsetSpeed{0.5f, 0};  // pictures a second
  float Strength = 0.08f;
  void Fields(auto& f) {
    f("OffsetSpeed", OffsetSpeed);
    f("Strength", Strength);
  }

 private:
  std::shared_ptr<Material> _mat;
};
