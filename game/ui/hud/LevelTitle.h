#pragma once
#include <string>

#include "engine/scene/Object.h"
#include "engine/scene/Task.h"
#include "game/tables/SpeaksLanguage.h"

/// The name of a chapter on its scroll, which unrolls below the camera. It is seen at its full length: when a scene, a
/// page or other words come in between, it begins anew after them.
class LevelTitle : public Component, public SpeaksLanguage {
 public:
  /// A clip of the scroll, and a key of the language tables.
  void Show(const std::string& clip, const std::string& text);
  /// The words alone, in or out. When they go out, it has been read.
  void Fade(bool in);
  void Write(const std::string& text);
  /// At once, and for good.
  void End();

  void RefreshLanguage() override { Write(m_Words); }
  void OnFrame() override;
  void OnDisable() override { Stop(); }

 private:
  void Stop();

  std::string m_Words;
  std::string m_Clip;  // that is still to be seen
  bool m_OfScene = false;
  bool m_Runs = false;
  Task m_Fade;
};
