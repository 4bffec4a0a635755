#pragma once
#include <map>

#include "game/story/ideas/Idea.h"
#include "game/ui/UIPageBase.h"
#include "game/ui/widgets/selection/HandleSelect.h"

/// What she can say or do, on six points around her head: the options of an idea, or what her quests have her think of
/// (NewIdeaPageQuests.cpp). She can't be steered while it shows; the world goes on. During a choice's script it fades.
class NewIdeaPage : public UIPageBase {
 public:
  /// The page while it shows, or while it shows this idea; else none.
  static NewIdeaPage* Shown();
  static NewIdeaPage* Showing(const Idea& idea);

  // --- for who has just opened it; false when there is nothing to choose from
  bool OpenIdea(int id);
  bool OpenMissonIdea();
  bool IsCanCloseByInput = true;

  // --- for the idea
  bool HasItem(const std::string& name) const { return m_HandleSelect->GetSelectByName(name); }
  /// From a choice until the page has come back.
  bool IsChoosing() const { return m_Choice.Running(); }
  void onAutoSelcetEvent(const std::string& name);
  void TimeEndRemoveChildByName(const std::string& name) { RemoveChildByName(name, true); }
  void AddIdeaItemByCondition(const Idea::Option& option);
  /// Strikes out the item of this name, or else the first that has it in its name; isReplace frees its point. With
  /// the last item the idea is finished.
  void RemoveChildByName(const std::string& name, bool isReplace);

  void CheckInputListener(bool isActive) override;
  void DoDestroy() override;

 private:
  enum class EPanelType { IdeaSelect, MissionSelect };
  static constexpr int Points = 6;
  static constexpr float fadeInTime = 0.5f;

  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;
  void CloseInput() override;
  void PlaceFrame(const Object& heroine);
  void BeginPanel(EPanelType type);
  void OnQuitEvent();
  void OnQuit();

  // --- items
  HandleSelect& List() const {
    return m_PanelType == EPanelType::IdeaSelect ? *m_HandleSelect : *m_MissionHandleSelect;
  }
  int FreePoint() const;
  int getCurPosIndex(const SelectControl* item) const;
  /// None, with a line in the log, beyond the last point.
  Object* BuildItem(const std::string& name, const std::string& label, int point, EAniamtion animation, float time = 0);
  Object* InitIdeaSelectItem(const Idea::Option& option, int point);

  // --- choosing
  template <HandleSelect::Dirction To>
  void OnDirection();
  void ActiveChoose();
  /// Lights the first item that has had no answer yet; false when there is none.
  bool LightNextNew();
  /// False when nothing is left to choose that is new.
  bool GoOnAfter(SelectControl* answered);
  void OnClickItem(Ref<SelectControl> item);
  void OnChoose();
  /// In the place of the chosen item, the first of them lit.
  void AddFollowUps(const std::string& chosen, const std::vector<const Idea::Option*>& followUps);
  void FinishIdea();

  // --- what takes its time. It goes on while a comic hides the page, and ends with the page.
  static Task ShowList(float delay, Ref<NewIdeaPage> page);
  static Task Choose(std::string name, Ref<NewIdeaPage> page);
  static Task RunQuestAction(int scriptId, Ref<NewIdeaPage> page);
  void StopAll();

  Idea* m_Idea = nullptr;  // none among her quests
  EPanelType m_PanelType = EPanelType::IdeaSelect;
  Ref<HandleSelect> m_HandleSelect, m_MissionHandleSelect;
  std::map<int, Ref<Object>> m_selectList;  // by point; an item that is struck out may keep its point
  bool IsActive = false;                    // the current item is lit, and can be chosen
  Task m_Coming, m_Choice;
};
