#pragma once
#include <optional>
#include <string>

#include "engine/scene/Task.h"
#include "game/core/Holds.h"
#include "game/core/MessageManager.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/ui/UIPageBase.h"

class BossHPSilder;
class HPSilder;
class TimeCountNumbers;

/// The display over the game: HP, potions, bosses, countdowns, the bars of a cut scene. It has the keys that lead to
/// the other pages while she is played (MainPageKeys.cpp). There is one for the whole run; closing only hides it.
class MainPage : public UIPageBase {
 public:
  void InitSelf() override;
  /// Ends what a fight, a cut scene or a guide has left behind, when a death or the title has cut it short.
  void Reset();

  // --- the heroine
  void RefreshMCData();
  /// Her potions.
  void InitProp();
  void ShowHurtEffect();
  /// Locked, low HP go without their warning.
  void LockDyingEff(bool val);
  /// Hears the number of her potions, as it is shown.
  Event<const std::string&> OnHealthStoneChange;

  // --- her panel, which makes way for stories
  void ShowMCProByLevel(bool val);
  /// True fades it out.
  void FadeMCUI(bool value);
  /// A dialogue opens, or closes, or captions that the play waits for.
  void ShowDialog(bool value);
  /// The bars of a cut scene come, or go; when they are gone, the template calls QuestSceneEnd.
  void QuestScene(bool value);
  void QuestSceneEnd();
  bool QuestShow() const { return m_IsQuestSceneShow; }

  // --- a boss
  void InitBossHP(int totalNum);
  void SetBossHpActive(bool val);
  void SetBossHP(float curPercent);
  void SetBossHPText(float curHp, float maxHp);
  void CloseBossHP();

  // --- a countdown
  /// The clock, and what it is for: a key of the language tables. One that counts up says how much time is left.
  void TimeCountShow(float time, const std::string& name, std::optional<float> left = {});
  /// The stick of incense that burns down beside it.
  void SmokeCountDown(float curTime, float totalTime);
  void EndTimeCountShow();

  // --- notices
  void FadeLevelTitle(bool val, const std::string& text);
  void HideLevelTitle();
  void SaveEffectBegin();
  void SaveAnimationEnd();
  void ShowSkipPanel(bool val);
  /// Its prompt is still to come, and a press now is meant for what came before. It waits for who keeps pressing.
  bool IsSkipNew() const;

  // --- its keys: the player's, while he steers her and nobody has taken them
  /// False takes them for this owner. True ends his hold, and nobody else's.
  using UIPageBase::CheckInputListener;
  template <class T>
  void CheckInputListener(bool isActive, T* owner) {
    isActive ? m_KeyHolds.GiveBack(Owner(owner)) : m_KeyHolds.Take(Owner(owner));
    DecideKeys();
  }
  /// A guide holds her, and from now on waits for the key of the menu.
  void AwaitMenuKey() { m_AwaitsMenuKey = true; }
  void DecideKeys();
  bool CanOpenCorESC() const;
  /// True takes the key for ideas away; false gives it back.
  void CloseIdeaEvent(bool val);
  void EnterGuide(EGuideType type) override;
  void EndGuide() override;
  /// A button on the screen stands for this action.
  void buttonDownAndUp(Action action);
  int CurIdeaID = 0;  // what the key for ideas opens; 0: her quests

  bool ShowHpText = false;  // figures for developers

  void DoUpdate() override;
  void DoLateUpdate() override;

 private:
  /// A throb around the picture, with its sound.
  struct Warning {
    Ref<Object> overlay;
    int voiceID = 0;
    void Show(bool shown);
  };

  void RegisterControl() override;
  void RegisterMessage() override;
  void ViewPanel() override;
  void OnHanderHPChange(const MsgParam& param);
  void OnHanderBleedState(const MsgParam& param);
  void FadePanel(bool in);
  void PlayBars();
  void ShowDevice();
  void ShowTestTexts();

  // --- its keys
  void RegisterEvents() override;
  void BindKeys(std::initializer_list<Action> actions, void (MainPage::*handler)(), bool bound);
  void onEscEvent();
  void onPropertyEvent();
  void onPropertyGuideEvent();
  void OpenMenu(bool withKeys);
  void OnIdeaEvent();
  static Task AskWhenSheStands(Ref<MainPage> page);
  void OpenIdea();
  void FadeSkip() const;
  void CheckConsoleKeys();
  /// A key that leads out of the play does nothing at the moment.
  void SayWhyNoPause();
  void SayWhyNoMenu();
  void SayWhyNoIdeas();
  bool IsDeafTo(InputMapData::EEventFunctionType key) const;

  Ref<Object> m_MCPropertyPanel;
  Task m_PanelFade;  // the last one; two at once would fight over it
  Ref<HPSilder> m_HPSilder;
  Warning m_Dying, m_Bleed;
  bool m_bIsLockDyingEff = false;
  bool m_IsMCProShow = true;  // nobody has faded it out
  bool m_IsShowDialog = false;
  bool m_IsQuestSceneShow = false;
  bool m_WarningsRest = false;  // in a scene
  double m_SkipOfferedAt = 0;

  Ref<BossHPSilder> m_BossHPSilder;
  Vector2 m_BossHPPos{0, 0};
  std::vector<Ref<Object>> m_OverThePlay;  // the parts that let see through
  Ref<Object> m_IncenseObj;
  Ref<TimeCountNumbers> m_TimeCount;
  Vector3 m_IncenseHeadPos{0, 0, 0};

  Task m_Asked;                               // for ideas, in a blow or a jump
  std::shared_ptr<InputListener> m_Refusals;  // hears those keys always
  CheckKeyboardInput::DeviesType m_CurDeviesType = CheckKeyboardInput::DeviesType::PC;
  Holds m_KeyHolds;
  bool m_AwaitsMenuKey = false;
};
