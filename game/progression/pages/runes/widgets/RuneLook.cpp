/*
 * Helpers that turn a rune and its table row into the words, numbers and pictures of the rune
 * pages. Missing rows and pictures are logged and the page goes on with what it has.
 */
#include "game/progression/pages/runes/widgets/RuneLook.h"

#include <cmath>

#include "engine/ui/Image.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/SpriteArrayCash.h"

namespace RuneLook {

std::string Words(const std::string& key) { return BaseDataMananger::Instance().LSData().GetText(key); }

std::string Colored(std::string_view color, const std::string& text) {
  return Fill(UIManager::GetColorStr(color), {text});
}

// Rounds to four decimals and drops trailing zeros, so 15.500001 becomes "15.5". Seven digits hide
// what the multiplication by Finest leaves behind; from ten million on the format would switch to
// an exponent.
std::string Number(float value) {
  constexpr double Finest = 1e-4;
  return fmt::format("{:.7g}", std::round(double(value) / Finest) * Finest);
}

SItemInfo RowOf(int id) {
  if (const SItemInfo* row = BaseDataMananger::Instance().GetItemInfo(id)) return *row;
  Log::Error("the item {} has no row", id);
  SItemInfo plain;
  plain.id = id;
  plain.name = ToText(id);
  return plain;
}

void ShowPicture(Image& image, const SpriteArrayCash& pictures, const std::string& name) {
  image.SetPicture(pictures.GetByName(name));
  // An empty name means that no picture is wanted, so it isn't logged.
  if (!image.GetPicture() && !name.empty()) Log::Error("{} has no picture {}", pictures.Name(), name);
}

// The result refers into the row, which has to outlive it.
const std::string& IconOf(const XueYin& rune, const SItemInfo& row) {
  return rune.CurState() == XueYin::State::NotGet ? row.iconNoHave : IsActivated(rune) ? row.iconActive : row.icon;
}

// Relies on the order of State: whatever comes from Actived on counts as activated.
bool IsActivated(const XueYin& rune) { return rune.CurState() >= XueYin::State::Actived; }

// Null both for a rune not yet activated and for one without a next grade.
XueYin* UpgradeOf(const XueYin& rune) { return IsActivated(rune) ? rune.Next() : nullptr; }

}
