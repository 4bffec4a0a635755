#pragma once
#include <string>

#include "engine/scene/Object.h"
#include "game/tables/SpeaksLanguage.h"

/// A card that says who somebody is, and goes with him for a while. It is added to a copy of "UI/Page/Item/NameKey" on
/// the canvas.
class NameKey : public Component, public SpeaksLanguage {
 public:
  /// The name is a key of the language tables. Actor 0 is the heroine; for one that isn't there the card goes at once.
  void InitDetial(const std::string& name, float time, int64_t targetID);
  /// Ends it when its time is over.
  void AnimationEnd();

  void RefreshLanguage() override;
  void OnLate() override;

 private:
  void Follow();

  std::string m_Name;
  Ref<Object> m_Target;
  float m_ShowTime = 0;
  float m_CurTime = 0;
};
