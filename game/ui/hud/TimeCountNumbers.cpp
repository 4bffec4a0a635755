/*
 * Lays out a string as a row of pictures, making images when it is longer than those before and
 * hiding the surplus when it is shorter.
 */
#include "game/ui/hud/TimeCountNumbers.h"

#include "engine/scene/Classes.h"

COMPONENT(TimeCountNumbers);

void TimeCountNumbers::Show(std::string_view timeString, const Digits& digits) {
  constexpr std::string_view characters = "0123456789:";
  const size_t length = timeString.size();
  while (m_ShowImage.size() < length) m_ShowImage.push_back(&TexPrefab->Clone(&Self())->Get<Image>());
  for (size_t i = 0; i < m_ShowImage.size(); ++i) {
    Image& image = *m_ShowImage[i];
    image.Self().SetActive(i < length);
    if (i >= length) continue;
    const size_t digit = characters.find(timeString[i]);
    image.SetPicture(digit < digits.size() ? digits[digit] : nullptr);
    // "1:23" with a Space of 20 stands at -80, -60, -40 and -20.
    image.Self().SetLocalPosition({-float(length - i) * Space, 0, 0});
  }
}
