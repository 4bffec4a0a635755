#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "game/tables/SpeaksLanguage.h"

class TweenAnimation;

/// The notice of something gained: its icon, name and amount fade in, stay until they can be read and go. What a
/// journey, a page or a lesson hides too soon is told after it, as is what finds no place. With her life end all, and
/// what she had gained since the last lantern.
class GetThings : public Component, public SpeaksLanguage {
 public:
  /// Fills and starts it. Without an icon for the item it is gone at once. It also says when there was no room for
  /// more, or for what she gets it instead of.
  void InitDetial(int id, int num, bool isFull = false, int insteadOf = 0);
  /// The template says so when its content has faded in, and again when it has faded out.
  void AnimationEnd();

  void RefreshLanguage() override;
  void OnFrame() override;

 private:
  void Begin();
  void End();
  void DetialFadeIn();
  void DetialFadeOut();

  int m_Item = 0, m_Number = 0, m_InsteadOf = 0;
  bool m_IsFull = false;
  std::vector<Ref<TweenAnimation>> m_DetailTween;
  bool m_End = false;  // it is fading out
  bool m_Waits = false;
  bool m_IsIn = false;  // its content can be read
  float m_Seen = 0;     // seconds for which it could
};
