#pragma once
#include <map>
#include <set>
#include <string>

#include "engine/scene/Classes.h"
#include "game/core/Manager.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/UIPageBase.h"

class SpriteArrayCash;
class Template;

/// Opens, finds and closes pages, one of each id at the most. The page that was opened last lies on top.
///
///   if (auto* prompt = UIManager::Instance().Open<PromptUI>(UIPage::PromptUI, true)) prompt->ShowPage(…);
class UIManager : public GameMgrBase<UIManager> {
 public:
  bool Init() override;
  void CleanUp() override;

  /// Shows the page, in front. When it isn't there yet it is made of its template and of this class, below the parent
  /// or else the canvas. None when it has no template, or one that lacks something; the log says what.
  template <class T>
  T* Open(UIPage type, bool openInput, Callback<> callback = {}, Object* parent = nullptr) {
    return dynamic_cast<T*>(Open(typeid(T), type, openInput, std::move(callback), parent));
  }
  /// The same with the class that is called like the page.
  UIPageBase* Open(UIPage type, bool openInput, Callback<> callback = {}, Object* parent = nullptr);
  /// Makes it in the background, and then shows or hides it. Who opens the page before then has made it already.
  template <class T>
  void LoadPage(UIPage type, bool open, Object* parent = nullptr) {
    LoadPage(typeid(T), type, open, parent);
  }
  bool IsShown(UIPage type) const;
  /// The page when it is there, shown or hidden.
  template <class T>
  T* GetUIPage(UIPage type) const {
    return dynamic_cast<T*>(Find(type));
  }
  /// Hides it. Unless it is one that stays, it is forgotten at once and destroyed a moment later, which also cuts a
  /// fade short.
  void Close(UIPage type);
  void Close(UIPage type, bool fadeOut);
  void CloseAllUI();
  /// Takes the player out of the menu or the settings, when something happens that can't wait for him.
  void CloseMenus();
  /// Shows or hides the whole canvas. What is hidden hears no keys.
  void CloseAllUI(bool value);
  /// From now on closing only hides it.
  void AddDonotDestoryPage(UIPage page) { m_dontDestorySet.insert(page); }

  void SetPageSibling(UIPage type, int order);
  /// The player's choice: all pages speak it at once, and the settings keep it.
  void SetLanguage(LocalSymbolData::Language language);
  void RefreshLanguage();

  /// The pages that a level needs are there.
  bool IsPreLoadOver() const { return Find(UIPage::MainPage); }

  /// The canvas.
  Object* AttachPoint();
  /// The pictures of keys and pad buttons, or none.
  SpriteArrayCash* UIKeySpriteArrayCash();
  Image* GetIconHold();
  /// The tags of a colour around "{0}"; white for a name that nobody knows.
  static std::string GetColorStr(std::string_view key);

  bool IsBeginInGame = false;  // the title page has started this game

 private:
  UIPageBase* Find(UIPage type) const;
  UIPageBase* Open(const std::type_info& pageClass, UIPage type, bool openInput, Callback<> callback, Object* parent);
  UIPageBase* Build(const Template* from, const std::type_info& pageClass, UIPage type, Object* parent);
  void LoadPage(const std::type_info& pageClass, UIPage type, bool open, Ref<Object> parent);
  void Forget(UIPage type, const Ref<UIPageBase>& hidden);

  std::map<UIPage, Ref<UIPageBase>> m_UIPageContainer;
  std::set<UIPage> m_dontDestorySet;
  Ref<Object> m_AttachPoint;
};
