#pragma once
#include "game/tables/SpeaksLanguage.h"
#include "game/ui/prompts/TextAddImage.h"

/// A text of the language tables with the keys of actions in it, one for each "<ICON>". It follows the device in hand.
/// The keys are twice as large as their pictures, so it is written large and shown at half its size.
///
///   <object name="str" scale="0.5,0.5"><KeyLine key="guideRoll" actions="Down,Attack" size="80" fit="Both"/></object>
///
/// Without actions, an "<ICON>" stands for the picture of its child "Image". With a touchKey it has other words for
/// fingers.
class KeyLine : public TextAddImage, public SpeaksLanguage {
 public:
  void Refresh();
  /// All that the lines of a card tell of.
  static std::vector<InputMapData::EEventFunctionType> ActionsOn(const Object& card);
  void RefreshLanguage() override { Refresh(); }
  /// As large as it is seen.
  Vector2 ShownSize() const { return PreferredSize() * Self().Scale().x; }

  void OnEnable() override;

  void Fields(auto& f) {
    TextAddImage::Fields(f);
    f("key", m_Key);
    f("touchKey", m_TouchKey);
    f("actions", m_Actions);
    f("fitsBack", m_FitsBack);
    f("spacing", m_SpcingSize);
    f("wraps", m_WrapsBetweenThumbs);
  }

 private:
  void JudgeTextBack();

  std::string m_Key, m_TouchKey;
  std::vector<InputMapData::EEventFunctionType> m_Actions;
  bool m_FitsBack = false;       // its parent is made to lie around it,
  Vector2 m_SpcingSize{30, 30};  // so far from it
  bool m_WrapsBetweenThumbs = false;
};
