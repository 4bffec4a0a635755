#pragma once
#include "game/story/guides/GameGuide.h"
#include "game/ui/UIPageBase.h"

/// The page of a weapon drill. Each step begins as her partner comes, is read on a card while the heroine waits, stays
/// in a bar while she tries it, and ends with a banner.
class DrillPage : public UIPageBase {
 public:
  enum class ESubState { page1, page2, page3 };  // the steps; the last means that the drill is over

  /// This step shows, and isn't passed yet.
  bool Awaits(ESubState step) const { return m_state == step && m_Phase != Phase::Succeeded; }
  /// This step is passed.
  void ShowSuccess(ESubState state);

  using UIPageBase::HidePage;
  void HidePage() override;
  void RefreshLanguage() override;
  void DoUpdate() override;

 protected:
  explicit DrillPage(EGuideType drill) : m_Drill(drill) {}

  void RegisterControl() override { AddInputListener(); }
  void RegisterEvents() override;
  void ViewPanel() override;
  /// The player has read the card. A key that it teaches does what it says as the card goes.
  void onOKPressedEvent();

  /// Each frame in which she tries the step.
  virtual void WatchDrill() = 0;
  /// Whom she fights in this step.
  virtual int Partner() const = 0;
  /// The line of this step that the card is made to fit.
  virtual const char* LongestLine() const = 0;

  ESubState m_state = ESubState::page1;

 private:
  enum class Phase { PartnerComes, IsRead, IsTried, Succeeded };

  void OpenStep(ESubState step);
  void ShowCard();
  /// Its prompt shows while its key counts.
  void OfferToGoOn(bool on);
  void SuccesOver();
  void Replace(const char* last, const char* next);
  void HideSteps(const char* place) const;
  std::string StepIn(const char* place) const;
  void JudgeBackSize() const;

  const EGuideType m_Drill;
  Phase m_Phase = Phase::PartnerComes;
  float m_CurTime = 0;  // since the step has begun
  float m_Stands = 0;   // for which her partner has been there
};
