#pragma once
#include "engine/tween/Tween.h"
#include "game/story/talk/TalkPage.h"

/// The box in which people talk, one line at a time. A line ends a while after its last character, or when the player
/// has read it; the box stays until it is closed.
class Dialog : public TalkPage {
 public:
  /// Both are keys of the language tables.
  void playDialog(const std::string& who, const std::string& words);
  /// The same after some seconds, in which the box is deaf. Closing takes it back.
  void playDialogLater(const std::string& who, const std::string& words, float seconds);
  void CloseDialog();

  /// Shows the rest of the line, or ends a line that is all there.
  void ShowAll();
  bool isEnd() const;

  void DoUpdate() override;

 private:
  void RegisterControl() override;
  void Confirm() override { ShowAll(); }
  bool StaysOpen() const override { return m_Later.Playing(); }

  Ref<Text> m_Words;
  Tween m_Later;
};
