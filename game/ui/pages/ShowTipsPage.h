#pragma once
#include "engine/tween/Tween.h"
#include "game/ui/UIPageBase.h"

enum class EShowTipsType { UITips, SceneTips };
ENUM_NAMES(EShowTipsType, UITips, SceneTips)

/// A line that pops up, stays for a while and closes itself.
class ShowTipsPage : public UIPageBase {
 public:
  /// Right after it was opened. The words are a key of the language tables.
  void InitDetial(EShowTipsType type, const std::string& words, float time, bool isSpecial);

  /// Opens it with a plain tip.
  static void Tell(const std::string& words, float time);

  void DoUpdate() override;

 private:
  void ViewPanel() override;
  void ScaleTo(float scale);
  void ResetSize();
  void Close();

  EShowTipsType m_Type = EShowTipsType::UITips;
  Ref<Text> m_Words;  // the one of its two that shows
  float m_ShowTime = 0;
  float m_CurTime = 0;
  bool isEnd = false;
  Tween m_ScaleTween;
};
