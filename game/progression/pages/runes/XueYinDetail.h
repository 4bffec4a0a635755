#pragma once
#include "engine/ui/Image.h"
#include "game/progression/runes/XueYin.h"

class SelectControl;
class XueYinPage;

/// All about one rune: what it is and does and, while it can still be activated or upgraded, what that costs.
class XueYinDetail {
 public:
  void Init(Object& root, XueYinPage& pictures);

  /// Shows the rune of this entry. Without an entry it says that she has none; one without a rune changes nothing.
  void ViewPanel(const SelectControl* sc);

  // --- the costs fade out and the next tier fades in, by 0.02 s of the time at each Tick
  void ShowBGAni(float time);
  void Tick();
  void StopBgAni();

 private:
  void ShowCrystal(const XueYin& rune);
  void RefreshSelectXueyin(const XueYin& rune);
  void ShowTexts(const XueYin& rune);
  void SetFade(float alpha);
  void SetCostsAlpha(float alpha);

  void Write(std::string_view path, const std::string& text) const;
  void Show(std::string_view path, bool active) const { m_Trans->Child(path).SetActive(active); }
  Image& ImageAt(std::string_view path) const { return m_Trans->Child(path).Get<Image>(); }

  Ref<Object> m_Trans;
  Ref<XueYinPage> m_Pictures;
  Ref<Image> m_ActiveUpBGAni, m_ActiveBUnextIcon;
  float m_CurLifeTime = 0;  // of the fade
  float m_TickVal = 0;
};
