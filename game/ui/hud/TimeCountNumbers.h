#pragma once
#include "engine/ui/Image.h"

/// A time in digits and colons, a picture each. It ends to the left of its object and grows leftward.
class TimeCountNumbers : public Component {
 public:
  using Digits = std::vector<std::shared_ptr<Picture>>;  // 0 to 9, and the colon

  void SetTimeString(std::string_view timeString) { Show(timeString, Numbers); }
  void SetSpecialTimeString(std::string_view timeString) { Show(timeString, SpecielNumbers); }
  void EndTimeCount() { Show("", Numbers); }

  Digits Numbers, SpecielNumbers;
  float Space = 0;        // from the middle of one to that of the next
  Ref<Object> TexPrefab;  // an inactive image, of which each one is a copy

  void Fields(auto& f) {
    f("Numbers", Numbers);
    f("SpecielNumbers", SpecielNumbers);
    f("Space", Space);
    f("TexPrefab", TexPrefab);
  }

 private:
  void Show(std::string_view timeString, const Digits& digits);

  std::vector<Ref<Image>> m_ShowImage;
};
