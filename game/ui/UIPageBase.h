#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/scene/Task.h"
#include "game/core/MonoBehaviourEx.h"
#include "game/input/InputListener.h"
#include "game/presentation/audio/UIAudioData.h"
#include "game/tables/SpeaksLanguage.h"
#include "game/ui/EventBindings.h"
#include "game/ui/UIPage.h"

class HandleSelect;
class Image;
class PageFadeInOrOut;
class Text;
enum class EGuideType;

/// Base of every page. The manager adds the class to a copy of the page's template and calls InitSelf once; after that
/// the page is shown and hidden, and hears keys only while it shows.
class UIPageBase : public MonoBehaviourEx, public SpeaksLanguage {
 public:
  // --- for the manager
  virtual void InitSelf();
  /// The callback comes each time the page has been hidden, until another showing replaces it.
  virtual void ShowPage(bool openInput, Callback<> callback);
  virtual void HidePage();
  /// The same, at once or after a fade, but nothing for a page that is hidden already.
  virtual void HidePage(bool fadeOut);
  void RefreshLanguage() override {}

  UIPage ThisPage = UIPage::None;
  bool IsClose = false;   // hidden, or on its way there
  bool IsBroken = false;  // its template lacks something
  Callback<> CloseCallback;

  // --- for everybody
  /// Switches its keys on or off.
  virtual void CheckInputListener(bool isActive);
  bool Listens() const { return m_InputListener && m_InputListener->LActive(); }
  /// It shows, and its keys include this one.
  bool Hears(InputMapData::EEventFunctionType action) const;
  /// The page to go back to.
  virtual void SetLastPage(UIPage lastPage) { m_LastPage = lastPage; }
  UIPage LastPage() const { return m_LastPage; }
  /// How much of the whole page shows, 0 to 1.
  void SetAlpha(float alpha);
  /// A guide takes the page over, and gives it back.
  virtual void EnterGuide(EGuideType) {}
  virtual void EndGuide() { RegisterEvents(); }

  /// After a delay of this length the widgets have been laid out, and texts know their sizes.
  static constexpr float LayoutTime = 0.02f;

  /// Returns the play id; 0 when there is no such sound.
  static int PlayUIAudio(EUIAudioType type, bool loop = false);

  void DoDestroy() override;

 protected:
  using Action = InputMapData::EEventFunctionType;
  using Trigger = InputListener::TriggerType;

  // --- what a page fills in
  /// Finds its widgets, and makes its listener if it has keys.
  virtual void RegisterControl() {}
  /// Binds keys and buttons.
  virtual void RegisterEvents() {}
  virtual void RegisterMessage() {}
  /// Brings what it shows up to date, each time it is shown.
  virtual void ViewPanel() {}
  /// As it is hidden.
  virtual void CloseInput();

  // --- its widgets
  /// What the template must have; its lack ends the call with the path in the log.
  Object& Child(std::string_view path) const;
  template <class T>
  T& Child(std::string_view path) const {
    T* found = Child(path).TryGet<T>();
    if (!found) Lacks(TypeName<T>(), path);
    return *found;
  }
  /// What it may have, or none.
  Object* GetChildTransform(std::string_view path) const { return Self().TryChild(path); }
  Text* GetChildText(std::string_view path) const;
  Image* GetChildImage(std::string_view path) const;
  static void DestroyAllChild(const Object& parent);
  /// A text of the language tables.
  static std::string GetText(const std::string& key);

  // --- keys and pointers
  void AddInputListener();
  template <class Page>
  void AddKey(Action action, Trigger trigger, void (Page::*method)(), float time = -1) {
    m_InputListener->AddDelegate(action, trigger, time, Handler<>(static_cast<Page*>(this), method));
  }
  /// The widget's event calls the method with its own value, if it has one, and then with those given here.
  template <class... Values, class Page, class... Parms, class... Bound>
  void AddEvent(Event<Values...>& event, void (Page::*method)(Parms...), Bound... bound) {
    m_Bindings.Add(event, static_cast<Page*>(this), method, bound...);
  }
  /// A click on the button at this path below an item highlights the item, and then calls the method.
  template <class Page>
  void BindItems(HandleSelect& list, std::string_view button, void (Page::*method)()) {
    BindItems(list, button, Handler<>(static_cast<Page*>(this), method));
  }

  /// Whether a key that is held may act now: at once, after half a second, and then five times a second.
  bool CanKeepInput();
  /// The key is let go.
  void RecoverFirst();

  // --- the world behind a menu; the time scale isn't touched
  static void HoldWorld(bool hold);
  /// The same, and the player doesn't steer her.
  static void PauseScene();
  static void ResumeScene(bool openCantrol);
  static void OpenControl();

  Ref<PageFadeInOrOut> PFIOO;
  std::shared_ptr<InputListener> m_InputListener;  // none in a page without keys

 private:
  [[noreturn]] void Lacks(std::string_view what, std::string_view path) const;
  void BindItems(HandleSelect& list, std::string_view button, Handler<> chosen);
  void OnClickItem(Ref<HandleSelect> list, int index, Handler<> chosen);
  void BeginHiding();
  void FinishHiding();
  void KeepingCD() { m_bCanInput = true; }

  UIPage m_LastPage = UIPage::None;
  EventBindings m_Bindings;
  bool m_bCanInput = true;
  bool m_bFirst = true;
};
