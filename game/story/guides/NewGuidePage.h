#pragma once
#include "engine/scene/Task.h"
#include "game/story/guides/GameGuide.h"
#include "game/ui/UIPageBase.h"
#include "game/ui/widgets/AdjustOperateMgr.h"

/// The overlay of the plain guides: a panel for each, called like its kind. Most hold the heroine until the player has
/// read them and goes on. The world stands still as long, under a shade. Those that come in the middle of things go by
/// themselves.
class NewGuidePage : public UIPageBase {
 public:
  /// For the next guide: the wait before it asks the player to go on, or how long a panel shows that goes by itself.
  void SetTime(float time) { m_NextTime = time; }
  /// A guide that still shows is finished by it.
  void EnterGuide(EGuideType type) override;
  /// Together with the button that goes on.
  void CheckInputListener(bool isActive) override;
  using UIPageBase::HidePage;
  void HidePage() override;
  void RefreshLanguage() override;
  /// The picture is dark behind the panel.
  bool Shades() const { return Child("Shade").Active(); }

  void DoUpdate() override;

  // --- texts in which each "<ICON>" stands for a picture
  /// With the keys of one to eight actions; else empty.
  static std::string GetImageTextString(std::string_view targetStr, const std::vector<SUIKeyShow>& data, float scale);
  /// With one to three finished tags; else empty.
  static std::string GetImageTextString(std::string_view targetStr, const std::vector<std::string>& data);
  /// With "{0}", "{1}" and so on.
  static std::string GetStringFormat(std::string_view targetStr);
  static std::string QuadTag(std::string_view picture, float size);

 private:
  static constexpr float NoTime = -1;

  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;
  void SetInputInfo();
  void ShowMoveKeys(bool second);
  void FitMoveBack() const;
  bool IsDone();
  void HearTaughtKeys(bool hear);
  void onOKPressedEvent();
  void ReadyToClose();
  void ReleaseHeroine();
  void EndCurrent();

  EGuideType m_CurType = EGuideType::None;
  Ref<Object> m_CurGuide;
  float m_NextTime = NoTime, m_Time = NoTime;
  float m_CurTime = 0;  // since it has faded in; of a guide that goes by itself, since it came
  bool m_In = false;    // it has, and isn't closing
  bool m_IsLeaving = false;
  Task m_Fade;
  bool m_IsKey = false;       // it holds the heroine and waits for the player
  bool m_HasClimbed = false;  // since it came
  bool m_bIsMove = false;     // the panel Move is at its second step

  Ref<AdjustOperateMgr> m_AdjustOperateMoveMgr;
};
