#pragma once
#include <optional>
#include <random>

#include "engine/render/Renderer.h"
#include "game/levels/scenery/Sheet.h"

/// Chance that falls the same way at every visit, and leaves the game's own alone.
class Dice {
 public:
  explicit Dice(unsigned seed) : m_Source(seed) {}

  float Between(float low, float high) { return Lerp(low, high, float(Cast()) / float(std::mt19937::max())); }
  float Between(Vector2 range) { return Between(range.x, range.y); }
  bool OneIn(unsigned count) { return Cast() % count == 0; }
  template <class T>
  const T& OneOf(const std::vector<T>& all) {
    return all[Cast() % all.size()];
  }

 private:
  /// Throws when the casts have no end, as over a length that is mistyped.
  std::mt19937::result_type Cast();

  std::mt19937 m_Source;
  int m_Casts = 0;
};

/// What a place is drawn with. Each kind says in a line or two what it is, and cuts its paper from that when it is
/// first seen. An object may carry many, and the later ones lie on top. Their order is behind all fighters and things
/// unless a file says otherwise.
class Scenery : public Renderer {
 public:
  void Draw(Batch& batch) override;
  Bounds WorldBounds() const override { return CutSheet().WorldBounds(); }

  void Fields(auto& f) {
    Renderer::Fields(f);
    f("seed", m_Seed);
  }

 protected:
  static constexpr int BackOrder = -10, PlankOrder = -7, GroundOrder = -5;
  explicit Scenery(int order = BackOrder) { m_Order = order; }

  virtual void Cut(Sheet& sheet) const = 0;
  /// Then it is cut anew for every picture.
  virtual bool Moves() const { return false; }

  /// All that a camera can ever see at its object's depth while it keeps to the place, in the object's units.
  Bounds Reach() const;
  /// They fall by its object's name, its place among the components, and the seed.
  Dice OwnDice() const;

 private:
  const Sheet& CutSheet() const;

  unsigned m_Seed = 0;
  mutable Sheet m_Sheet;
  mutable std::optional<uint32_t> m_CutAt;  // the version of its object's place
};

/// Moves its object this far behind the plane of play, or before it, and enlarges it so that it looks as large as ever.
/// So a backdrop is written as it is seen with the camera on its parent, in the 19.2 × 10.8 units of the screen, and
/// the depth only says how slowly it passes: at 60 half as fast as the ground, at 540 a tenth.
class Distance final : public Component {
 public:
  void OnWake() override;
  void Fields(auto& f) { f("depth", m_Depth); }

 private:
  float m_Depth = 0;
};
