/*
 * Gives the menu's pages their shared way out, paired keys, step sounds, key prompts and list
 * items. A page binds its keys through AddKeys, which asks TwinOf for the second key, and passes
 * the result of a step through SoundStep. OfferKeys fills a bar entry by entry and then lets the
 * bar's AdjustOperateMgr arrange what is left visible.
 */
#include "game/progression/pages/TabPage.h"

#include "engine/scene/files/Template.h"
#include "engine/ui/Text.h"
#include "game/core/ResourceMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/AdjustOperateMgr.h"

void TabPage::LeaveMenu() {
  // A second call would otherwise close the menu and open the main page once more.
  if (IsClose) return;
  UIManager::Instance().Close(ThisPage);
  UIManager::Instance().Close(UIPage::MenuPage);
  UIManager::Instance().Open(UIPage::MainPage, true);
}

// Looks from left to right only: Cancel gives ESC, but ESC gives ESC, as does any action without a
// pair give itself.
auto TabPage::TwinOf(Action action) -> Action {
  static constexpr std::pair<Action, Action> twins[] = {{Action::Up, Action::Up2},     {Action::Down, Action::Down2},
                                                        {Action::Left, Action::Left2}, {Action::Right, Action::Right2},
                                                        {Action::OK, Action::Enter},   {Action::Cancel, Action::ESC}};
  for (const auto& [one, other] : twins)
    if (one == action) return other;
  return action;
}

bool TabPage::SoundStep(bool moved) {
  PlayUIAudio(moved ? EUIAudioType::CursorMove_Normal : EUIAudioType::CursorError);
  return moved;
}

void TabPage::Say(std::string_view path, const std::string& key) const { Child<Text>(path).SetText(GetText(key)); }

void TabPage::OfferKeys(std::string_view bar, std::initializer_list<KeyOffer> offers) const {
  std::vector<SUIKeyShow> keys;
  for (const auto& [entry, key, words] : offers) {
    Object& place = Child(bar).Child(entry);
    place.SetActive(!words.empty());
    // A hidden entry must add no key either. Of two offers where the second has no words, one
    // entry stays visible and one key is handed on.
    if (words.empty()) continue;
    // Inactive objects are searched too, so the text is found even while it is switched off.
    place.GetBelow<Text>(Object::Inactive::Included).SetText(GetText(words));
    keys.push_back({key});
  }
  Prompts(bar).AdjustOperatePos(std::move(keys));
}

AdjustOperateMgr& TabPage::Prompts(std::string_view path) const { return *Child(path).GetOrAdd<AdjustOperateMgr>(); }

Object* TabPage::AddItem(const std::string& kind, Object* list) {
  const std::string path = "UI/Page/Item/" + kind;
  const auto item = ResourceMgr::Instance().Load<Template>(path);
  if (!item) Log::Error("there is no template {}", path);
  return item ? item->Instantiate(list) : nullptr;
}
