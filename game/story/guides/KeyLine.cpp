/*
 * Builds the text of a guide line anew whenever it is enabled, the prompts change or the language
 * does. Refresh() picks the words for the device in hand, puts key pictures or a gap for the
 * child's own picture into them, and then fits the parent around the result if asked to.
 */
#include "game/story/guides/KeyLine.h"

#include "engine/scene/Classes.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/story/guides/NewGuidePage.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/screen/GivesWay.h"

COMPONENT(KeyLine);

static constexpr float IconScale = 2;

void KeyLine::OnEnable() {
  CheckKeyboardInput::Instance().PromptsChanged.Add(this, &KeyLine::Refresh);
  Refresh();
}

void KeyLine::Refresh() {
  const bool touched = CheckKeyboardInput::Instance().InHand() == CheckKeyboardInput::Hand::Touch;
  const std::string words =
      BaseDataMananger::Instance().LSData().GetText(touched && !m_TouchKey.empty() ? m_TouchKey : m_Key);
  std::vector<SUIKeyShow> keys;
  for (const auto action : m_Actions) keys.push_back({action});
  if (!keys.empty()) {
    SetText(NewGuidePage::GetImageTextString(words, keys, IconScale));
  } else if (const Object* own = Self().TryChild("Image")) {
    // A picture 40 wide keeps a gap of 80 in the text.
    const std::string room = NewGuidePage::QuadTag("NoReplace", own->Get<Image>().NativeSize().x * IconScale);
    SetText(NewGuidePage::GetImageTextString(words, std::vector{room}));
  } else {
    SetText(words);
  }
  if (m_FitsBack) JudgeTextBack();
}

std::vector<InputMapData::EEventFunctionType> KeyLine::ActionsOn(const Object& card) {
  std::vector<InputMapData::EEventFunctionType> actions;
  for (const KeyLine* line : card.GetAllBelow<KeyLine>())
    actions.insert(actions.end(), line->m_Actions.begin(), line->m_Actions.end());
  return actions;
}

void KeyLine::JudgeTextBack() {
  // Text is measured before scaling: with a room of 1000, a spacing of 30 and a scale of 0.5 it
  // wraps at (1000 - 60) / 0.5 = 1880.
  if (m_WrapsBetweenThumbs) GivesWay::Wrap(*this, (GivesWay::Room() - 2 * m_SpcingSize.x) / Self().Scale().x);
  const Vector2 size = m_WrapsBetweenThumbs ? Self().Size() * Self().Scale().x : ShownSize();
  // The spacing counts on both sides, so 400 by 80 with 30 by 30 gives 460 by 140.
  Self().Parent()->SetSize(size + 2.0f * m_SpcingSize);
}
