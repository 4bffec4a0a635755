#pragma once
#include "game/ui/UIPageBase.h"

class JoystickListener;

/// The buttons and the stick on the screen, which stand for actions, whatever keys those are bound to. The page is open
/// whenever she can be steered; it is seen and felt only while fingers are what the player uses.
class MobileInputView : public UIPageBase {
 public:
  void InitSelf() override;
  void HidePage() override;
  void HidePage(bool fadeOut) override;

  /// Something to use has come within her reach, or gone. The button for it is always there.
  void SetBtnHActive(bool) {}
  /// Where the world shows the key of an action, which a finger may press there as well. Who shows it moves the spot
  /// along and destroys it. It is gone, too, when keys are bound anew. None where the template has no room for spots.
  Object* AddSpot(Action action);
  /// Puts the buttons away, or brings them back; for a control of the template.
  void OnActiveShowPanel() { m_ShowPanel->SetActive(!m_ShowPanel->Active()); }
  /// At once. When the page has been opened, the controls fade in.
  void SetShowActive(bool active);

  void DoUpdate() override;
  void DoLateUpdate() override;
  void OnFocus(bool focus) override;

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;
  void FadeIn();
  void FollowHand();
  void ReleaseAll();
  void onHealthStoneChange(const std::string& num);

  Ref<Object> m_ShowPanel, m_JoystickCanvas;
  Ref<JoystickListener> mStaticJoystick, mDynamicJoystick;
  Ref<Image> greatSwordIcon, longBowIcon;
  std::vector<Ref<Object>> m_Controls;
  float now_waitTime = 0;  // until the controls are wholly seen
};
