#pragma once
#include <functional>
#include <vector>

#include "engine/tween/Tween.h"
#include "game/ui/UIPageBase.h"

enum class EShowTipsType { UITips, SceneTips };
ENUM_NAMES(EShowTipsType, UITips, SceneTips)

class GivesWay;

/// A line that pops up, stays for a while and closes itself. Answers to what the player does come at once. What the
/// story tells waits until all before it has been read, and comes again when an answer has cut it short.
class ShowTipsPage : public UIPageBase {
 public:
  /// The line goes at once when this is true.
  using Over = std::function<bool()>;

  /// Right after it was opened. The words are a key of the language tables.
  void InitDetial(EShowTipsType type, const std::string& words, float time, bool isSpecial, Over over = {});

  /// Opens it with a plain tip.
  static void Tell(const std::string& words, float time, Over over = {});
  /// The same, unless it says so already.
  static void Remind(const std::string& words, float time, Over over = {});
  /// An answer goes at once, with what it spoke of.
  static void EndAnswer();

  void RefreshLanguage() override { Write(); }
  void DoUpdate() override;

 private:
  struct Line {
    EShowTipsType type = EShowTipsType::UITips;
    std::string words;
    float time = 0;
    bool isSpecial = false;
    Over over;
  };

  void RegisterControl() override;
  void Show(const Line& line);
  void Write();
  void End();
  void ScaleTo(float scale);
  void ResetSize();
  void Close();

  Line m_Line;                // the one that shows
  std::vector<Line> m_Later;  // of the story
  Ref<GivesWay> m_Place;
  Ref<Text> m_Words;  // the one of its two that shows
  float m_CurTime = 0;
  bool isEnd = false;
  Tween m_ScaleTween;
};
