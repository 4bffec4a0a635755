#pragma once
#include <any>

#include "engine/ui/Widget.h"
#include "game/ui/widgets/TweenAnimation.h"

/// One item of a list (HandleSelect.h). It says what being highlighted looks like.
class SelectControl : public Component {
 public:
  void SetBackActive(bool val);

  void OnWake() override;

  // While it is highlighted:
  std::vector<Ref<Object>> SelectTextures;     // these show
  std::vector<Ref<Object>> CloseObjs;          // these don't
  std::vector<Ref<TweenAnimation>> TweenAnis;  // these have played forward
  std::vector<Ref<Graphic>> ColorObjs;         // these have the colour
  Color TargetColor;
  Vector3 TargetScale{1, 1, 1};  // its own, or with IsNewScale that of the ChangeSizeObjs
  bool IsNewScale = false;
  std::vector<Ref<Object>> ChangeSizeObjs;

  bool Hide = false;     // lists leave it out when they are built again
  std::any CustomValue;  // whatever its page wants to know of it

  void Fields(auto& f) {
    f("SelectTextures", SelectTextures);
    f("CloseObjs", CloseObjs);
    f("TweenAnis", TweenAnis);
    f("ColorObjs", ColorObjs);
    f("TargetColor", TargetColor);
    f("TargetScale", TargetScale);
    f("IsNewScale", IsNewScale);
    f("ChangeSizeObjs", ChangeSizeObjs);
    f("Hide", Hide);
  }

 private:
  void Init();
  void HandleTextures(bool val);

  bool m_bInit = false;
  std::vector<Color> m_BornColor;
  Vector3 m_BornScale{1, 1, 1};
};
