/*
 * Fits a bar of key prompts to the device in hand, and fills rings around keys that must be held.
 * A page hands over a list of actions, kept in m_ShowData and matched by position with the active
 * entries of the AdjustOperate. ShowKey puts the pictures in, and AdjustPos then measures and
 * places the entries after a short delay. PromptsChanged leads to AdjustAgain, which repeats the
 * last kind of request. The ring methods find their entry through the same matching, so the order
 * of actions and entries must agree.
 */
#include "game/ui/widgets/AdjustOperateMgr.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/ui/UIManager.h"
#include "game/ui/prompts/KeyPictures.h"
#include "game/ui/widgets/SpriteArrayCash.h"

COMPONENT(AdjustOperate);
COMPONENT(AdjustOperateMgr);

namespace {

using Action = InputMapData::EEventFunctionType;
using Device = CheckKeyboardInput::DeviesType;

constexpr float Margin = 50, Gap = 30, EntryEnd = 20, EntryHeight = 100, EntryY = 15;
constexpr float RingStep = 0.02f;  // of its time, in each frame
constexpr float FullRingTime = 0.1f;

Device CurDevice() { return CheckKeyboardInput::Instance().DeviesInHand(); }
bool IsXbox() { return CurDevice() == Device::XBOX || CurDevice() == Device::XBOXONE || CurDevice() == Device::BeTop; }

std::shared_ptr<Picture> KeyPicture(const std::string& name) {
  const SpriteArrayCash* pictures = UIManager::Instance().UIKeySpriteArrayCash();
  return pictures ? pictures->GetByName(name) : nullptr;
}

// The right bumper has rings of its own; other pad keys, and a key without a picture, share one
// for each family. A device that is neither a PC nor in IsXbox gets the PS4 names.
std::string RingName(const Picture* key) {
  if (CurDevice() == Device::PC) return "winCD";
  if (key && key->name.find("RightBumper") != std::string::npos)
    return IsXbox() ? "RightBumperCD_Xbox" : "RightBumperCD_PS4";
  return IsXbox() ? "XboxCD" : "PS4CD";
}

}

std::shared_ptr<Picture> AdjustOperateMgr::GetSpriteNameByKeyEvent(const SUIKeyShow& keyEvent) {
  return KeyPicture(KeyPictures::NameOf(keyEvent.eventType));
}

std::shared_ptr<Picture> AdjustOperateMgr::RingAround(const Picture* key) { return KeyPicture(RingName(key)); }

// Inactive and empty entries are skipped, so positions shift when a page switches an entry on or
// off, and its actions must follow.
std::vector<Object*> AdjustOperateMgr::ActiveEntries() const {
  std::vector<Object*> entries;
  for (const auto& entry : Self().GetBelow<AdjustOperate>(Object::Inactive::Included).OperateList)
    if (entry && entry->Active()) entries.push_back(entry.Get());
  return entries;
}

// --- the layout

void AdjustOperateMgr::OnEnable() {
  CheckKeyboardInput::Instance().PromptsChanged.Add(this, &AdjustOperateMgr::AdjustAgain);
  // The device may have changed while the bar was off and not listening.
  AdjustAgain();
}

void AdjustOperateMgr::AdjustAgain() {
  const bool byTouch = CheckKeyboardInput::Instance().InHand() == CheckKeyboardInput::Hand::Touch;
  const auto* bar = Self().TryGetBelow<AdjustOperate>(Object::Inactive::Included);
  // Set before the return below, so a bar that has no actions yet is hidden from fingers as well.
  Self().GetOrAdd<CanvasGroup>()->SetAlpha(byTouch && !(bar && bar->ForTouch) ? 0 : 1);
  // The counts differ until the page has named its actions, or while it is changing its entries.
  if (!IsOn() || m_ShowData.size() != ActiveEntries().size()) return;
  m_LaidOut ? AdjustOperatePos(m_ShowData) : AdjustOperateImage(m_ShowData);
}

// By value, since AdjustAgain passes m_ShowData itself: the copy is complete before the member is
// overwritten.
void AdjustOperateMgr::AdjustOperatePos(std::vector<SUIKeyShow> param) {
  m_ShowData = std::move(param);
  m_LaidOut = true;
  Delay(UIPageBase::LayoutTime, &AdjustOperateMgr::AdjustPos);
}

void AdjustOperateMgr::AdjustOperateImage(std::vector<SUIKeyShow> param) {
  m_ShowData = std::move(param);
  const auto entries = ActiveEntries();
  // Spare actions are ignored, but an active entry without an action makes at() throw.
  for (size_t i = 0; i < entries.size(); ++i) ShowKey(*entries[i], m_ShowData.at(i));
}

void AdjustOperateMgr::AdjustPos() {
  const auto entries = ActiveEntries();
  // Each entry adds a gap, one too many, so one is taken off here. Entries of 100 and 140 give 70
  // + 130 + 170 = 370, which is 50 + 100 + 30 + 140 + 50.
  float width = 2 * Margin - Gap;
  for (size_t i = 0; i < entries.size(); ++i) {
    Object &entry = *entries[i], &icon = entry.GetBelow<Image>(Object::Inactive::Included).Self(),
           &label = entry.GetBelow<Text>(Object::Inactive::Included).Self();
    // First, because the new picture sets the icon's size, which the next lines measure.
    ShowKey(entry, m_ShowData.at(i));
    // The label counts as scaled: an icon of 60 and a text of 200 at scale 0.5 make 60 + 100 + 20
    // = 180.
    entry.SetSize({icon.Size().x + label.Size().x * label.Scale().x + EntryEnd, EntryHeight});
    icon.SetLocalPosition({0, 0, 0});
    if (Object* ring = entry.TryChild("iconHold")) ring->SetLocalPosition({0, 0, 0});
    label.SetLocalPosition({icon.Size().x, 0, 0});
    width += entry.Size().x + Gap;
  }

  const bool isRight = Self().GetBelow<AdjustOperate>(Object::Inactive::Included).IsRight;
  Self().SetSize({width, Self().Size().y});
  RectPlace bar = *Self().Rect();
  bar.pivot = {isRight ? 1 : 0, 0.5f};
  Self().SetRect(bar);
  // With the pivot at the right end, the bar spans from -width to 0: at a width of 370 the first
  // entry starts at -320.
  float x = isRight ? Margin - width : Margin;
  for (Object* entry : entries) {
    entry->SetLocalPosition({x, EntryY, 0});
    x += entry->Size().x + Gap;
  }
}

void AdjustOperateMgr::ShowKey(Object& entry, const SUIKeyShow& key) {
  Image& icon = entry.GetBelow<Image>(Object::Inactive::Included);
  icon.SetPicture(GetSpriteNameByKeyEvent(key));
  icon.SetNativeSize();
  if (!key.isHold) return;

  Object* place = entry.TryChild("iconHold");
  if (!place) {
    // Made once and found by this name afterwards. It takes the icon's rect, and stays empty until
    // a hold begins.
    place = Object::Create("iconHold", &entry);
    place->m_Layer = entry.m_Layer;
    place->SetRect(*icon.Self().Rect());
    auto* made = place->Add<Image>();
    made->SetType(Image::Type::FillRound);
    made->SetFillAmount(0);
  }
  Image& ring = place->GetBelow<Image>(Object::Inactive::Included);
  // After the icon's picture is set, as its name decides which ring fits.
  ring.SetPicture(RingAround(icon.GetPicture().get()));
  ring.SetNativeSize();
}

// --- rings

Image* AdjustOperateMgr::HoldIcon(Action type) const {
  // An action that isn't shown gives the list's size as its index, which fails the test below and
  // yields null. Of two equal actions the first is taken.
  const auto index = size_t(std::ranges::find(m_ShowData, type, &SUIKeyShow::eventType) - m_ShowData.begin());
  const auto entries = ActiveEntries();
  const Object* ring =
      index < std::min(m_ShowData.size(), entries.size()) ? entries[index]->TryChild("iconHold") : nullptr;
  return ring ? ring->TryGet<Image>() : nullptr;
}

void AdjustOperateMgr::ShowHoldAni(Action type, float time) {
  if (Image* ring = HoldIcon(type)) PlayHoldAni(ring, time);
}

void AdjustOperateMgr::StopHoldAni(Action type) {
  // Before emptying, or a task that is still filling the ring would draw it again in the next
  // frame.
  StopTasks();
  if (Image* ring = HoldIcon(type)) ring->SetFillAmount(0);
}

Task AdjustOperateMgr::PlayHoldAni(Ref<Image> icon, float time) {
  // Counted in frames, not in measured time: 1 second makes 50 steps, and 0.05 is rounded up to 3,
  // filling a third each. At 0 the loop is skipped.
  const float frames = std::ceil(time / RingStep);
  for (float frame = 1; frame <= frames; ++frame) {
    icon->SetFillAmount(frame / frames);
    co_await NextFrame();
  }
  // Leaves the full ring visible for a moment before it empties.
  co_await Seconds(FullRingTime);
  icon->SetFillAmount(0);
}
