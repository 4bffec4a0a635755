#pragma once
#include <string>

#include "game/progression/items/ItemData.h"

class Image;
class SpriteArrayCash;
class XueYin;

/// What the pages about runes have in common in showing them.
namespace RuneLook {

/// A text of the language tables.
std::string Words(const std::string& key);
/// The text in one of the pages' colours: "green", "red", "normal".
std::string Colored(std::string_view color, const std::string& text);
/// With seven digits at the most, and without the dust that sums of floats leave in the last of them.
std::string Number(float value);

/// The row of an item. For one that has none the log says so, and it goes by its number.
SItemInfo RowOf(int id);
/// A picture that the cache lacks is logged, and the image shows nothing; so it does for an empty name.
void ShowPicture(Image& image, const SpriteArrayCash& pictures, const std::string& name);

/// Which of its row's three icons a rune has by now.
const std::string& IconOf(const XueYin& rune, const SItemInfo& row);

/// It has been paid for, whether she wears it or not.
bool IsActivated(const XueYin& rune);
/// What an activated rune grows into, or none.
XueYin* UpgradeOf(const XueYin& rune);

}
