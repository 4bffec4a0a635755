/*
 * Builds pages from templates, keeps them in a map by id, and shows, hides and destroys them.
 * Opening takes the page from the map or builds it on the spot; loading in the background builds
 * it when the template arrives, unless it is there by then. Closing hides a page first and only
 * then decides whether to forget it, because hiding can run callbacks that open pages again. The
 * canvas is the default parent and also the root from which a change of language reaches the
 * texts.
 */
#include "game/ui/UIManager.h"

#include "engine/scene/files/Template.h"
#include "engine/ui/Image.h"
#include "engine/window/Window.h"
#include "game/core/ResourceMgr.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/save/SystermMgr.h"
#include "game/input/touch/MobileInputView.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/SpeaksLanguage.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/widgets/SpriteArrayCash.h"

SINGLETON(UIManager);

namespace {

constexpr float TimeToDestroy = 0.2f;

constexpr std::pair<std::string_view, std::string_view> Colors[] = {
    {"red", "FF0000FF"},    {"green", "48F55EFF"},     {"blue", "00B0F0FF"},     {"purple", "7030A0FF"},
    {"gold", "FEC000FF"},   {"razortail", "FEC000FF"}, {"orriange", "FF66006B"}, {"title", "F2F2F0FF"},
    {"normal", "A5A5A5FF"}, {"minor", "7F7F7FFF"}};

std::string PathOf(UIPage type) { return "UI/Page/" + ToText(type); }

/// Holds the place of a page whose template lacks something. Who asks for that page by its class finds none, and
/// does without it.
class BrokenPage : public UIPageBase {
 public:
  void InitSelf() override {
    UIPageBase::InitSelf();
    IsBroken = true;
  }
};
COMPONENT(BrokenPage);

// The class must derive from UIPageBase, or the cast throws. InitSelf runs here, so IsBroken can
// be read as soon as this returns.
UIPageBase& AddPage(Object& object, const std::type_info& pageClass, UIPage type) {
  auto& page = dynamic_cast<UIPageBase&>(*object.Add(ClassInfo::Of(pageClass)));
  page.ThisPage = type;
  page.InitSelf();
  return page;
}

}

bool UIManager::Init() {
  // The root of animations that fill the screen.
  Object::Create("SpineMapRoot")->KeepAcrossScenes();
  // Both pages stay hidden when they arrive. The result of Init doesn't tell whether they have;
  // IsPreLoadOver does that for the main page.
  LoadPage<MainPage>(UIPage::MainPage, false);
  LoadPage<MobileInputView>(UIPage::MobileInputView, false);
  return true;
}

void UIManager::CleanUp() {
  // The map is emptied before the first page is destroyed, so nothing that runs meanwhile can find
  // a page in it or disturb the loop.
  for (const auto& [type, page] : std::exchange(m_UIPageContainer, {}))
    if (page) page->Self().Destroy();
}

// --- opening

UIPageBase* UIManager::Find(UIPage type) const {
  // None stands both for an id that was never built and for a page that has been destroyed since,
  // whose reference is empty.
  const auto found = m_UIPageContainer.find(type);
  return found == m_UIPageContainer.end() ? nullptr : found->second.Get();
}

UIPageBase* UIManager::Open(const std::type_info& pageClass, UIPage type, bool openInput, Callback<> callback,
                            Object* parent) {
  UIPageBase* page = Find(type);
  if (!page) page = Build(ResourceMgr::Instance().Load<Template>(PathOf(type)).get(), pageClass, type, parent);
  if (!page) return nullptr;
  page->Self().SetIndex(std::numeric_limits<int>::max());
  page->Self().SetLocalPosition({0, 0, 0});
  if (!page->IsBroken && Guard(page->Name(), [&] { page->ShowPage(openInput, std::move(callback)); })) return page;
  Close(type);  // or it would keep the keys and the picture for ever
  return nullptr;
}

UIPageBase* UIManager::Open(UIPage type, bool openInput, Callback<> callback, Object* parent) {
  // MenuAchievePage borrows the class of AchievePage but keeps its own id and template path, so
  // the two can exist side by side.
  const std::string name = ToText(type == UIPage::MenuAchievePage ? UIPage::AchievePage : type);
  if (const ClassInfo* pageClass = ClassInfo::Find(name))
    return Open(*pageClass->type, type, openInput, std::move(callback), parent);
  Log::Error("there is no page {}", name);
  return nullptr;
}

bool UIManager::IsShown(UIPage type) const {
  const UIPageBase* page = Find(type);
  return page && page->Active();
}

UIPageBase* UIManager::Build(const Template* from, const std::type_info& pageClass, UIPage type, Object* parent) {
  if (!from) {
    Log::Error("Can not find this page~~~~~~~~~~~{}", ToText(type));
    return nullptr;
  }
  Object* object = from->Instantiate(parent ? parent : AttachPoint());
  UIPageBase* page = &AddPage(*object, pageClass, type);
  // Only the page component is replaced; the object made from the template stays and carries the
  // placeholder. The id is then taken in the map, and a typed lookup yields none because the cast
  // fails.
  if (page->IsBroken) {
    Object::Destroy(*page);
    page = &AddPage(*object, typeid(BrokenPage), type);
  }
  m_UIPageContainer[type] = page;
  return page;
}

void UIManager::LoadPage(const std::type_info& pageClass, UIPage type, bool open, Ref<Object> parent) {
  // The parent is held as a Ref since it may be gone when the template arrives; the page then goes
  // below the canvas. Capturing pageClass by reference is fine, as type_info objects live until
  // the program ends.
  const auto arrived = [this, &pageClass, type, open, parent](std::shared_ptr<Template> from) {
    // Open may have built the page while the template was loading, and a second one would push it
    // out of the map.
    if (Find(type)) return;
    UIPageBase* page = Build(from.get(), pageClass, type, parent.Get());
    if (page) open && !page->IsBroken ? page->ShowPage(true, {}) : page->HidePage();
  };
  ResourceMgr::Instance().LoadAsyn<Template>(PathOf(type), {this, arrived});
}

// --- closing

void UIManager::Close(UIPage type) {
  // Held as a Ref, not a plain pointer, because callbacks run by HidePage may destroy the page.
  const Ref<UIPageBase> page = Find(type);
  if (page) page->HidePage();
  Forget(type, page);
}

void UIManager::Close(UIPage type, bool fadeOut) {
  const Ref<UIPageBase> page = Find(type);
  if (page) page->HidePage(fadeOut);
  Forget(type, page);
}

/// Its close callback may have opened it again; then it stays.
void UIManager::Forget(UIPage type, const Ref<UIPageBase>& hidden) {
  if (!hidden || (hidden->Active() && !hidden->IsClose) || m_dontDestorySet.contains(type)) return;
  // A callback may have put another page under this id, and that one must stay. The entry goes
  // now, not after the delay, so that the next Open builds a new page instead of showing one about
  // to be destroyed.
  if (hidden == Find(type)) m_UIPageContainer.erase(type);
  hidden->Self().DestroyAfter(TimeToDestroy);
}

void UIManager::CloseMenus() {
  Close(UIPage::ReadLiterature);
  // Without an open menu only the literature page is closed, and the main page is left as it is.
  if (!IsShown(UIPage::SettingPage) && !IsShown(UIPage::MenuPage)) return;
  for (const UIPage page : {UIPage::PromptUI, UIPage::SettingPage, UIPage::MenuPage}) Close(page);
  if (!IsShown(UIPage::MainPage)) Open<MainPage>(UIPage::MainPage, true);
}

void UIManager::CloseAllUI() {
  // Works on a copy, since Close erases entries from the map and callbacks may add some. A page
  // opened meanwhile under an id that isn't in the copy stays open.
  const auto pages = m_UIPageContainer;
  for (const auto& [type, page] : pages) Close(type);
  ScriptMgr::Instance().ClearDialogPao();
}

void UIManager::CloseAllUI(bool value) { ToolBox::SetActiveSafe(AttachPoint(), value); }

// --- all the rest

void UIManager::SetPageSibling(UIPage type, int order) {
  if (const UIPageBase* page = Find(type)) page->Self().SetIndex(order);
}

void UIManager::SetLanguage(LocalSymbolData::Language language) {
  auto& settings = SystermMgr::Instance();
  // The settings must change before the refresh, because GetText reads the language from them.
  settings.Language = settings.CurLanguage = language;
  settings.Save();
  RefreshLanguage();
}

void UIManager::RefreshLanguage() {
  Window::SetTitle(BaseDataMananger::Instance().LSData().GetText("GameName"));
  // Hidden pages are included, or they would still show the old language when they are next
  // opened.
  if (const Object* canvas = AttachPoint())
    for (SpeaksLanguage* each : canvas->GetAllBelow<SpeaksLanguage>(Object::Inactive::Included))
      each->RefreshLanguage();
}

Object* UIManager::AttachPoint() {
  // Searched by name again whenever the reference is empty, so callers must expect none while
  // there is no canvas.
  if (!m_AttachPoint) m_AttachPoint = Object::Find("Canvas");
  if (m_AttachPoint) m_AttachPoint->GetOrAdd<DontDestroyOnLoadMono>();
  return m_AttachPoint.Get();
}

SpriteArrayCash* UIManager::UIKeySpriteArrayCash() {
  const Object* canvas = AttachPoint();
  return canvas ? canvas->TryGet<SpriteArrayCash>() : nullptr;
}

Image* UIManager::GetIconHold() {
  const Object* ring = AttachPoint() ? AttachPoint()->TryChild("iconHold") : nullptr;
  return ring ? ring->TryGet<Image>() : nullptr;
}

std::string UIManager::GetColorStr(std::string_view key) {
  std::string_view color = "ffffffff";
  for (const auto& [name, value] : Colors)
    if (name == key) color = value;
  // The doubled braces come out as a literal {0} for the caller to fill: "red" gives
  // <color=#FF0000FF>{0}</color>.
  return fmt::format("<color=#{}>{{0}}</color>", color);
}
