/*
 * Lets the player step through her weapons and her potion, and shows the lore texts, figures and
 * rune slots of the entry under the cursor. The entry's object name drives it all: ShowInfo turns
 * it into a weapon or the potion, picks the text keys and shows or hides the weapon part. Key
 * handlers go through Moved, which ends in ShowInfo, so whatever changes the selection must do so
 * before that call. Opening the page resets the selection first and then writes the texts.
 * PropertyDataPage stands apart and fills a list elsewhere by matching property names to child
 * objects.
 */
#include "game/progression/pages/runes/PropertyPage.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/selection/HandleMgr.h"

COMPONENT(PropertyPage);

using namespace RuneLook;

namespace {

/// In the order of WeaponType.
constexpr const char* SlotLists[] = {"bg1/waikuang2/XYInfo/DBList", "bg1/waikuang2/XYInfo/GSList",
                                     "bg1/waikuang2/XYInfo/LBList"};

// Path of a label and the key of its text. The two names differ, so the object HP gets the text
// SuckHP.
constexpr std::pair<const char*, const char*> PropertyLabels[] = {
    {"bg1/waikuang1/proData/HPbg/HP", "SuckHP"},
    {"bg1/waikuang1/proData/Defencebg/Defence", "DotDamage"},
    {"bg1/waikuang1/proData/Toughnessbg/Toughness", "HitKill"}};

// The keys of the four texts; a weapon's follow its name.
constexpr const char* WeaponLore[] = {"MainInforTitle", "MainInforPoem", "MainInforNotice", "MainInforDetails"};
// Must have as many entries as WeaponLore, because ShowInfo takes its loop bound from that one and
// reads both by the same index.
constexpr const char* PotionLore[] = {"HealthPotionName", "HealthPotionEffect", "HealthPotionPoem",
                                      "HealthPotionInfor"};

constexpr int LastWeapon = int(WeaponType::LongBow);

}

void PropertyPage::RegisterControl() {
  AddInputListener();
  Child("propPanel").SetActive(true);
  m_HandleMgr = &Child<HandleMgr>("propPanel");
  m_WeaponSelect = &Child<HandleSelect>("propPanel/weaponSelect");
  m_HandleMgr->SetCurHandle(m_WeaponSelect.Get());
  // Built only here, since the figures need objects that can be looked up once the page exists.
  m_Figures.emplace(Child("bg1/waikuang1/proData"), Child("bg1/waikuang2/Infos"));
  // Follows SlotLists, so the index in m_WPXueyins is the WeaponType; RefreshLanguage relies on
  // that.
  for (const char* list : SlotLists)
    m_WPXueyins.emplace_back(Child(list), Child<SpriteArrayCash>("XueYinCash"),
                             Child<SpriteArrayCash>("XueYinGradeCash"));
  BindItems(*m_WeaponSelect, "Button", &PropertyPage::OnClick_WeaponBtn);
}

void PropertyPage::RegisterEvents() {
  AddKeys(Action::Left, Trigger::Down, &PropertyPage::onLeftPressedEvent);
  AddKeys(Action::Right, Trigger::Down, &PropertyPage::onRightPressedEvent);
  AddKeys(Action::Up, Trigger::Down, &PropertyPage::onUpPressedEvent);
  AddKeys(Action::Down, Trigger::Down, &PropertyPage::onDownPressedEvent);
}

void PropertyPage::RefreshLanguage() {
  for (const auto& [path, key] : PropertyLabels) Say(path, key);
  OfferKeys("propPanel/operateBack", {{"K", Action::Cancel, "back"}});
  // Fills the lists of all weapons, also the hidden ones, because ShowWeapon later only switches
  // which of them is visible.
  for (size_t i = 0; i < m_WPXueyins.size(); ++i) m_WPXueyins[i].SetItems(WeaponType(i));
  ShowInfo();
}

void PropertyPage::ViewPanel() {
  InitWeapon();
  m_Figures->RefreshPropertyData();
  // The selection is reset before RefreshLanguage, whose last step reads the current object to
  // decide what to show.
  m_HandleMgr->SetCurHandle(m_WeaponSelect.Get());
  m_WeaponSelect->SetFirstActive();
  RefreshLanguage();
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
}

/// Keys still reach a weapon that she hasn't found, but it can't be clicked.
void PropertyPage::InitWeapon() {
  for (int i = 0; i <= LastWeapon; ++i) {
    const Object& entry = m_WeaponSelect->Self().Child(ToText(WeaponType(i)));
    // The weapons' item IDs must follow each other in the order of WeaponType: 0 asks for
    // DualBlade itself, 2 for the ID two after it.
    const bool held = PackageMgr::Instance().Count(ItemID::DualBlade + i) > 0;
    entry.Child("grey").SetActive(!held);
    entry.Child("noHaveIcon").SetActive(!held);
    entry.Child("Button").SetActive(held);
  }
}

void PropertyPage::ShowInfo() {
  const std::string& name = m_HandleMgr->CurHandle()->CurObject().Name();
  WeaponType weapon = WeaponType::AW;
  // AW can be read from a name too, but this page has no entry for it, so it doesn't count as a
  // weapon.
  const bool isWeapon = FromText(name, weapon) && weapon != WeaponType::AW;
  // For any other object the texts stay as they were.
  if (!isWeapon && name.find("prop") == name.npos) return;
  // Entry 0 goes to info_1, and so on. A weapon's key is the object's name with the ending
  // attached, the potion's stands in its table complete.
  for (size_t i = 0; i < std::size(WeaponLore); ++i)
    Child<Text>(fmt::format("propPanel/info_{}", i + 1))
        .SetText(GetText(isWeapon ? name + WeaponLore[i] : PotionLore[i]));
  Child("bg1").SetActive(isWeapon);
  if (isWeapon) ShowWeapon(weapon);
}

void PropertyPage::ShowWeapon(WeaponType weapon) {
  Child<Text>("bg1/waikuang2/Infos/neikuang/title/WeaponName").SetText(GetText(ToText(weapon) + WeaponLore[0]));
  m_Figures->ShowOnly(weapon);
  for (size_t i = 0; i < std::size(SlotLists); ++i) Child(SlotLists[i]).SetActive(WeaponType(i) == weapon);
}

// --- keys and clicks

void PropertyPage::OnClick_WeaponBtn() {
  if (m_HandleMgr->CurHandle() != m_WeaponSelect) m_HandleMgr->ClearCurSelect();
  m_HandleMgr->SetCurHandle(m_WeaponSelect.Get());
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  ShowInfo();
}

void PropertyPage::onLeftPressedEvent() {
  const bool inWeapons = m_HandleMgr->CurHandle() == m_WeaponSelect;
  if (inWeapons) m_WeaponSelect->SetFirstActive();
  Moved(inWeapons);
}

void PropertyPage::onRightPressedEvent() {
  // Within the weapon list there is nothing further right. From another list the cursor returns to
  // the weapon with the index LastWeapon.
  if (m_HandleMgr->CurHandle() == m_WeaponSelect) return Moved(false);
  m_HandleMgr->ClearCurSelect();
  m_HandleMgr->SetCurHandle(m_WeaponSelect.Get());
  m_WeaponSelect->SetActiveByIndex(LastWeapon);
  Moved(true);
}

void PropertyPage::onUpPressedEvent() { Moved(m_HandleMgr->CurHandle()->ChangeUp()); }

void PropertyPage::onDownPressedEvent() { Moved(m_HandleMgr->CurHandle()->ChangeDown()); }

// A refused step also shows the entry again; only the sound tells the two apart.
void PropertyPage::Moved(bool moved) {
  SoundStep(moved);
  ShowInfo();
}

void PropertyPage::EnterGuide(EGuideType type) {
  if (type == EGuideType::SkillUI || type == EGuideType::XueYin) CheckInputListener(false);
}

// --- a list of her properties

void PropertyDataPage::InitData(const Object& rootTransform, bool onlyMax) {
  CharacterProperty& hers = *MyPlayer::Instance()->Property();
  for (size_t i = 0; i < CharacterPropertyData::Count; ++i) {
    const auto property = EActorProperty(i);
    // Walks the properties by number and lets the layout decide: one without a matching "_Info"
    // child is skipped.
    const Object* place = rootTransform.TryChild(ToText(property) + "_Info");
    if (!place) continue;
    const float value = hers.getProperty().getValue(property);
    Text& text = place->Get<Text>();
    switch (property) {
      case EActorProperty::HP:
        // Current health is rounded up, so that 0.4 left reads as 1 and not as 0.
        text.SetText(onlyMax ? Colored("white", Number(value))
                             : Colored("red", Number(std::ceil(hers.getCurHP()))) + "/" + Number(value));
        break;
      // These are kept as fractions: 0.25 is shown as 25%.
      case EActorProperty::CritRate:
      case EActorProperty::CritDamage:
      case EActorProperty::Toughness:
      case EActorProperty::Lucky:
        text.SetText(Number(value * 100) + "%");
        break;
      default:
        // Other values are rounded up to whole numbers, 12.1 to 13.
        text.SetText(Number(std::ceil(value)));
    }
  }
}

void PropertyDataPage::InitLanguage(const Object& rootTransform) {
  for (size_t i = 0; i < CharacterPropertyData::Count; ++i) {
    const std::string name = ToText(EActorProperty(i));
    // The property's name is both the child's name and the key of its text.
    if (const Object* label = rootTransform.TryChild(name)) label->Get<Text>().SetText(Words(name));
  }
  // Looked up without TryChild: a list may lack labels, but it needs a title.
  rootTransform.Child("title").Get<Text>().SetText(Words("basePropertyNow"));
}
