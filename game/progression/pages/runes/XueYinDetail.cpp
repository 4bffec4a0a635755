/*
 * Fills the panel about one rune with its name, tier, effect, status and price, and with what is
 * missing for it. ViewPanel is the way in and needs Init before it: ShowCrystal writes the price,
 * then RefreshSelectXueyin picks the views to show and has ShowTexts fill them. Several views hold
 * the same texts and icons, so these are written to all of them and only visibility depends on the
 * rune. The fade runs beside that: ShowBGAni starts it, Tick moves it on and StopBgAni breaks it
 * off.
 */
#include "game/progression/pages/runes/XueYinDetail.h"

#include "engine/ui/Canvas.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/pages/runes/XueYinPage.h"
#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/progression/pages/runes/widgets/XueyinItem.h"
#include "game/tables/LocalizeText.h"

using namespace RuneLook;

namespace {

constexpr float FadeStep = 0.02f;

// It has a view for what is still to be paid for and one for what is done, each for a rune of her body and of a weapon.
constexpr const char* Infos[] = {"ActivePanel/Info/", "NormalPanel/Info/"};
constexpr const char* Prices[] = {"ActivePanel/BasePanel/", "ActivePanel/NoramlUpPanel/"};
// The chosen rune's own picture, once for each view that can show it.
constexpr const char* RuneIcons[] = {"ActivePanel/BasePanel/Active/icon", "ActivePanel/BasePanel/UpGrade/icon",
                                     "ActivePanel/NoramlUpPanel/icon", "NormalPanel/Base/icon",
                                     "NormalPanel/Normal/icon"};
// What fades out while the next tier fades in.
constexpr const char* FadingIcons[] = {
    "ActivePanel/BasePanel/stuff_1/Icon",         "ActivePanel/NoramlUpPanel/stuff_1/Icon",
    "ActivePanel/BasePanel/stuff_2/CostIcon",     "ActivePanel/NoramlUpPanel/stuff_2/CostIcon",
    "ActivePanel/BasePanel/UpGrade/stuff_3/icon", "ActivePanel/BasePanel/UpGrade/icon"};

constexpr float RestingButton = 0.3f;  // how much of it shows while it wouldn't activate anything

// Indexed by the number of the rune's color, so the order must follow those numbers and each color
// needs an entry.
constexpr const char* TierKeys[] = {"普通", "itemGreen", "itemBlue", "itemPurple", "itemGold", ""};

std::string NeedAndHeld(int need, int held) {
  // A need of 3 with 5 held gives a green 3 and "/5", with 2 held a red 3 and "/2". Exactly enough
  // counts as green.
  return Colored(held >= need ? "green" : "red", ToText(need)) + "/" + ToText(held);
}

/// What an upgrade changes is a number: "restores 5 → 8% of her health".
std::string FromTo(const std::string& now, const std::string& then) {
  const auto isDigit = [](char sign) { return sign >= '0' && sign <= '9'; };
  // The shared beginning is cut back to before any digit, so that numbers stay whole: "10%" and
  // "15%" share the 1, but become "10 → 15%" and not "10 → 5%".
  size_t from = 0, left = 0;  // of the signs before the change, and of those after it
  while (from < std::min(now.size(), then.size()) && now[from] == then[from]) ++from;
  while (from > 0 && isDigit(now[from - 1])) --from;
  // Counts from the end, 0 being the last sign. The signs already counted in from are left out, so
  // beginning and end can't overlap. "12%" and "22%" share "2%", which is cut back to "%" and
  // gives "12 → 22%".
  const auto fromEnd = [](const std::string& text, size_t number) { return text[text.size() - 1 - number]; };
  while (left < std::min(now.size(), then.size()) - from && fromEnd(now, left) == fromEnd(then, left)) ++left;
  while (left > 0 && isDigit(fromEnd(now, left - 1))) --left;
  return now.substr(0, now.size() - left) + " → " + then.substr(from);
}

void SetAlpha(Image& image, Color color, float alpha) {
  // The color is a copy, so the one that the caller passed keeps its alpha.
  color.a = alpha;
  image.SetColor(color);
}

}

void XueYinDetail::Init(Object& root, XueYinPage& pictures) {
  m_Trans = &root;
  m_Pictures = &pictures;
  m_ActiveUpBGAni = &ImageAt("ActivePanel/BasePanel/UpGrade/BG_UpAni");
  m_ActiveBUnextIcon = &ImageAt("ActivePanel/BasePanel/UpGrade/icon_up");
  // The amounts are written to "ready" instead.
  for (const std::string price : Prices) Show(price + "stuff_1/num", false);
}

void XueYinDetail::Write(std::string_view path, const std::string& text) const {
  m_Trans->Child(path).Get<Text>().SetText(text);
}

void XueYinDetail::ViewPanel(const SelectControl* sc) {
  Show("Empty", !sc);
  if (!sc) {
    Show("ActivePanel", false);
    Show("NormalPanel", false);
    Write("Name", "");
  } else if (const XueYin* rune = XueyinItem::RuneOf(sc)) {
    ShowCrystal(*rune);
    RefreshSelectXueyin(*rune);
  }
}

// --- what it costs

void XueYinDetail::ShowCrystal(const XueYin& rune) {
  const XueYin* next = UpgradeOf(rune);
  // The price is that of the upgrade, if there is one, otherwise that of the rune itself.
  const SXueYinInfo& paid = (next ? *next : rune).Info();
  const auto& package = PackageMgr::Instance();
  const int crystals = package.Count(paid.crystalID), souls = package.Count(ItemID::Souls);
  // Made 0 or 1 from a condition, because it is printed as a number held.
  const int keystones = next && next->CurState() != XueYin::State::NotGet;

  const SItemInfo crystal = RowOf(paid.crystalID);
  // Both views get the price; RefreshSelectXueyin decides which is seen.
  for (const std::string price : Prices) {
    ShowPicture(ImageAt(price + "stuff_1/Icon"), m_Pictures->GetCrystalTex(), crystal.icon);
    Write(price + "stuff_1/Text", Words(crystal.name));
    Write(price + "stuff_1/ready", NeedAndHeld(paid.crystalNum, crystals));
    Write(price + "stuff_2/Cost", Colored("white", Words("soul")));
    Write(price + "stuff_2/ready", NeedAndHeld(paid.useSoul, souls));
  }

  // An upgrade also asks that she has found the next rune.
  const std::string keystone = "ActivePanel/BasePanel/UpGrade/stuff_3";
  Show(keystone, paid.IsBase());
  if (next && paid.IsBase()) {
    ShowPicture(ImageAt(keystone + "/icon"), m_Pictures->GetCrystalTex(), ToText(paid.type));
    ShowPicture(ImageAt(keystone + "/level"), m_Pictures->GetBloodGradeTex(), ToText(RowOf(paid.templateId).color));
    Write(keystone + "/name", Words("runesKeystone"));
    // Reads "1/1" once the next rune is found and "1/0" before, with the first part in green or
    // red.
    Write(keystone + "/ready", Colored(keystones > 0 ? "green" : "red", "1/") + ToText(keystones));
  }

  // Names one lack at a time, crystals before souls before the next rune. The same result hides
  // the prompt and dims the button.
  const char* lack = crystals < paid.crystalNum ? "runesLackofStone"
                     : souls < paid.useSoul     ? "runesLackofSoul"
                     : next && keystones == 0   ? "runesLackofStuff"
                                                : nullptr;
  Write("ActivePanel/CostPrompt", lack ? Colored("red", Words(lack)) : "");
  Show("ActivePanel/Promt", !lack);
  // Only the look changes: a click on the dimmed button is still left to the page to answer.
  m_Trans->Child("ActivePanel/ActiveButton").Get<CanvasGroup>().SetAlpha(lack ? RestingButton : 1);
}

// --- what it is

void XueYinDetail::RefreshSelectXueyin(const XueYin& rune) {
  const bool base = rune.Info().IsBase(), activated = IsActivated(rune);
  // Only a base rune is asked for its upgrade here, so another kind is done as soon as it is
  // activated, a base rune once nothing follows it.
  const XueYin* next = base ? UpgradeOf(rune) : nullptr;
  const bool done = activated && !next;
  Show("NormalPanel", done);
  Show("NormalPanel/Base", base);
  Show("NormalPanel/Normal", !base);
  Show("ActivePanel", !done);
  Show("ActivePanel/BasePanel", base);
  Show("ActivePanel/BasePanel/Active", !activated);
  Show("ActivePanel/BasePanel/UpGrade", activated);
  Show("ActivePanel/NoramlUpPanel", !base);

  const SItemInfo row = RowOf(rune.ID());
  for (const char* icon : RuneIcons) ShowPicture(ImageAt(icon), m_Pictures->GetBloodStainTex(), IconOf(rune, row));
  if (next) ShowPicture(*m_ActiveBUnextIcon, m_Pictures->GetBloodStainTex(), RowOf(next->ID()).iconActive);
  if (activated) SetAlpha(*m_ActiveUpBGAni, m_ActiveUpBGAni->Color(), base && done ? 1 : 0);
  // Brings the costs back if a fade had hidden them for the rune shown before.
  SetCostsAlpha(1);
  ShowTexts(rune);
}

/// Of an upgrade, what it leads to, also whether that is activated; and what it changes.
void XueYinDetail::ShowTexts(const XueYin& rune) {
  const XueYin* next = UpgradeOf(rune);
  const XueYin& shown = next ? *next : rune;
  const SItemInfo row = RowOf(shown.ID());
  using enum XueYin::State;
  // The first match counts: what can be activated now, then an upgrade that can't be yet, and
  // without an upgrade the rune's own state.
  const XueYin::State state = shown.CanActive() ? (next ? CanUpgrade : CanActive) : next ? NotActive : rune.CurState();
  const std::string effect = Words(row.effectStr);
  Write("Name", Words(row.name));
  for (const std::string info : Infos) {
    Write(info + "Level", Words("itemQuality") + " " + Colored("normal", Words(TierKeys[size_t(shown.Info().color)])));
    // With an upgrade the text shows the change from this rune's effect to the next one's,
    // otherwise the plain effect.
    Write(info + "Effect", Colored("normal", next ? FromTo(Words(RowOf(rune.ID()).effectStr), effect) : effect));
  }
  Write("NormalPanel/Info/Status", Colored("green", Words(XueYin::StateKey(state))));
  Write("NormalPanel/desc", Words(row.infoStr));
  Write("ActivePanel/Info/Status", Words(XueYin::StateKey(state)));
  m_Trans->Child("ActivePanel/ActiveButton/Text")
      .Get<LocalizeText>()
      .SetLocalizeKey(next ? "upgradeRunes" : "activeRunes");
}

// --- the fade

void XueYinDetail::ShowBGAni(float time) {
  // The alpha added at each Tick makes the fade complete when the time is up: 0.05 s at 0.02 s a
  // Tick are 2.5, rounded up to 3 Ticks of a third each.
  m_CurLifeTime = time;
  m_TickVal = 1 / std::ceil(time / FadeStep);
}

void XueYinDetail::Tick() {
  // The page calls this at every update, so without a running fade it must do nothing.
  if (m_CurLifeTime <= 0) return;
  m_CurLifeTime -= FadeStep;
  // Goes on from the alpha that the image has, so no separate progress is kept. The limit catches
  // rounding and a start above 0.
  SetFade(std::min(m_ActiveUpBGAni->Color().a + m_TickVal, 1.0f));
}

void XueYinDetail::StopBgAni() {
  // A fade that has run to its end isn't undone; only one still under way is set back.
  if (std::exchange(m_CurLifeTime, 0) > 0) SetFade(0);
}

void XueYinDetail::SetFade(float alpha) {
  // Both pictures take their color from the background, and the costs get the opposite alpha: at
  // 0.25 here they are at 0.75.
  for (const auto& image : {m_ActiveUpBGAni, m_ActiveBUnextIcon}) SetAlpha(*image, m_ActiveUpBGAni->Color(), alpha);
  SetCostsAlpha(1 - alpha);
}

void XueYinDetail::SetCostsAlpha(float alpha) {
  for (const char* icon : FadingIcons) SetAlpha(ImageAt(icon), m_ActiveUpBGAni->Color(), alpha);
}
