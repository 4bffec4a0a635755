#pragma once
#include "engine/scene/Task.h"
#include "game/story/talk/TalkPage.h"

/// A band for what the story tells, and for voices from afar. All texts are keys of the language tables.
class CaptionPage : public TalkPage {
 public:
  /// Closes itself after so many seconds; the play goes on meanwhile. In a fight it is a hint: there at once, and
  /// without the bands of a scene.
  void ShowCaptions(const std::string& words, float time);
  /// Waits until the player has read it, and then stays until the next one or until it is closed.
  void ShowCaptionsByWait(const std::string& who, const std::string& words);
  void CloseCaptions();

  void ShowAll();
  /// The player has read it.
  void Skip();

  void DoUpdate() override;

 private:
  void RegisterControl() override;
  void ViewPanel() override {}  // it depends on the words
  void Confirm() override;
  void Show(const std::string& who, const std::string& words, float holdTime);
  void LayOut() override;
  void BecomeHint();
  bool IsTimed() const { return m_holdTime > 0; }
  bool PlayGoesOn() const override { return IsTimed(); }

  Ref<Text> m_Words, m_Lines;  // with a speaker, and without
  Vector2 m_LinesSize{0, 0};   // in the template; more lines than fit grow beyond it
  float m_holdTime = 0;
  float m_time = 0;
  bool m_IsHint = false;
  Task m_FadeOut;
};
