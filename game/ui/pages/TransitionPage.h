#pragma once
#include "game/ui/UIPageBase.h"

class Skeleton;
class Template;

/// The wipe between two places. Opening the page covers the screen; it stays covered until the new place stands.
class TransitionPage : public UIPageBase {
 public:
  void InitSelf() override;
  /// Shows the new place, and closes the page.
  void InNewPartAnimation();

  Callback<> FadeInAction;  // once, when the screen is covered

 private:
  /// In: it is being covered. Out: it is covered, or being uncovered.
  enum class EState { In, Out };

  void ViewPanel() override;
  void Hang(std::shared_ptr<Template> wipe);
  void Play(const char* clip, void (TransitionPage::*end)());
  void OnCovered();
  void OnRevealed();

  Ref<Skeleton> m_Spine;  // it hangs at the camera, and ends with the scene
  EState m_State = EState::In;
};
