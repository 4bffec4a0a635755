#pragma once
#include <optional>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/scene/Object.h"

class Text;

/// Where words may stand.
enum class WordPlace {
  Ground,    // at the foot of the picture, below the floor that she stands on and between the thumbs
  Captions,  // there too, but above the captions
  Sky,       // below the bar of a boss
  Left,      // below her own
  Right,
  Above,  // over her head, as she stands still
  Title,  // at the top, instead of a boss's bar
  Gains,  // one below the other at the right
  GainsLeft
};
ENUM_NAMES(WordPlace, Ground, Captions, Sky, Left, Right, Above, Title, Gains, GainsLeft)

/// Beside a notice, a card or a title: it keeps them out of the way. Speech bubbles, captions, the stars that announce
/// blows, names and keys in the world, the HUD and the touch controls stay where they are. Words stand where nothing of
/// that is, nor any others, and if they can where nobody is and nothing that she may need. Who comes later takes what
/// is left, or waits out of sight.
///
///   <object name="Roll" template="UI/Parts/Guides/Note"><GivesWay places="Ground,Sky"/></object>
class GivesWay : public Component {
 public:
  /// It has a place, and can be read. Its time is to begin with that.
  bool Stands() const { return m_Box.has_value(); }
  /// Words that don't show yet want a place, or no longer.
  void Ask(bool asks) { m_Asks = asks; }
  /// The part of it that the words stand on.
  const Object& Card() const { return m_Card ? *m_Card : Self(); }
  /// Those of now, with and without a place.
  static const std::vector<GivesWay*>& All();
  /// The place for what asks the player to go on, seen from the middle of the canvas.
  Vector2 GoOnPlace() const;

  /// How wide words at the foot of the picture can be.
  static float Room();
  /// Gives the text the size that it needs, in as few lines as there can be, of about the same length.
  static void Wrap(Text& text, float most, float least = 0);

  void OnEnable() override;
  void OnDisable() override;
  void OnLate() override;

  void Fields(auto& f) {
    f("places", m_Places);
    f("card", m_Card);
    f("scale", m_Scale);
    f("waits", m_Waits);
  }

 private:
  bool Shows() const;
  void LookForPlace();
  std::optional<Bounds> BoxAt(WordPlace which, int row) const;
  std::vector<Bounds> PartsOf(const Bounds& box) const;
  bool IsFree(const Bounds& box) const;
  bool CoversWorld(const Bounds& box) const;
  bool HasColumn(WordPlace place) const;
  bool Stays() const;
  void StandAt(Vector2 middle);

  std::vector<WordPlace> m_Places{WordPlace::Ground, WordPlace::Captions, WordPlace::Sky,
                                  WordPlace::Left,   WordPlace::Right,    WordPlace::Above};  // the best first
  Ref<Object> m_Card;                                                                         // none means all of it
  float m_Scale = 0;     // that it grows to; without one, its own
  bool m_Waits = false;  // for the player: over the card is room for what asks him to go on

  bool m_Asks = false;
  WordPlace m_Place = WordPlace::Ground;
  int m_Row = 0;
  std::optional<Bounds> m_Box;  // on the canvas, from its lower left corner
  float m_InTheWay = 0;         // seconds for which it has covered somebody
  float m_Opacity = 0;          // in the last frame
};
