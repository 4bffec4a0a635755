#pragma once
#include "game/story/talk/GoOnMarker.h"
#include "game/story/talk/TextReveal.h"
#include "game/story/talk/WaitingScript.h"
#include "game/ui/UIPageBase.h"

/// What the dialogue box and the captions share: two bands that move in, a name between two flags, words that appear,
/// a marker that asks for the next ones, and a script that waits for them. The HUD makes way while the play waits for
/// one of them.
class TalkPage : public UIPageBase {
 public:
  enum class EDialogState { Hide, ReadyToDiaplay, Displaying };

  void SetScriptList(const ScriptList* list);
  bool IsWaitedFor() const { return m_ScriptList.Waits(); }
  EDialogState State() const { return m_State; }

  /// One of the bands tells that they have moved in, or out.
  void DialogMoveEnd();

  /// Who was reading has all of them at once.
  void RefreshLanguage() override;

  using UIPageBase::HidePage;
  void HidePage() override;

 protected:
  /// Finds bands, marker and button, and the name with its flags below this path.
  void FindParts(const std::string& speaker);
  void RegisterEvents() override;
  void ViewPanel() override;

  /// Has these words of the language tables appear in the widget: at once when the page is open, else when it has
  /// moved in. Nobody is named for an empty key.
  void Say(const std::string& who, Text& widget, const std::string& words);
  /// Makes room for the words.
  virtual void LayOut() {}
  /// Moves out, and closes then. A script that still waits is forgotten.
  void MoveOut();
  /// Bands that are on their way out leave the page open, for words that are to come.
  virtual bool StaysOpen() const { return false; }
  /// She can be steered, and hurt, while it shows.
  virtual bool PlayGoesOn() const { return false; }
  static void TellHUD();
  /// The words have had their time, or the player has read them.
  void EndLine();
  /// A press is heard, and meant for these words.
  bool TakesPresses() const;
  /// What OK, Enter and a tap do while there are words to be read.
  virtual void Confirm() = 0;

  TextReveal m_Reveal;
  GoOnMarker m_Marker;
  bool m_IsReady = false;  // words show, and have not ended

 private:
  void Write();
  void onOKPressedEvent();
  void Move(bool in);

  EDialogState m_State = EDialogState::Hide;
  WaitingScript m_ScriptList;
  Ref<TweenAnimation> m_TopTween, m_ButtomTween;
  std::string m_Who, m_What;
  Ref<Text> m_Name, m_Spoken;
  Ref<Object> m_LeftFlag, m_RightFlag;
};
