#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"
#include "game/story/talk/GoOnMarker.h"
#include "game/story/talk/TextReveal.h"
#include "game/story/talk/WaitingScript.h"
#include "game/tables/SpeaksLanguage.h"

class Camera;
class CanvasGroup;
class InputListener;

/// The measures of a speech bubble, in its template.
class DialogPaoData : public Component {
 public:
  float TextMinWidth = 150;
  float TextMaxWidth = 640;    // longer lines break
  Vector2 SpcingSize{40, 40};  // around the text
  float SideDistance = 0;      // from the right edge of the screen

  void Fields(auto& f) {
    f("TextMinWidth", TextMinWidth);
    f("TextMaxWidth", TextMaxWidth);
    f("SpcingSize", SpcingSize);
    f("SideDistance", SideDistance);
  }
};

/// A speech bubble that goes with somebody, and hangs over the keys that things show there. In a fight it would cover
/// what she must see, so there it hangs over all heads beneath it. It is added to a copy of "UI/Page/DialogPaoNew" on
/// the canvas; ScriptMgr keeps one for each speaker.
///
/// Words are keys of the language tables. Actor 0 is the heroine; for one that isn't there the bubble stays as it is.
/// With isShowIn it shows at once, else it fades in.
class DialogPaoNew : public Component, public SpeaksLanguage {
 public:
  /// Fades out so many seconds from now; with 0, only when it is closed.
  void DialogPaoNormal(const std::string& words, float time, int targetID, bool isShowIn);
  /// Stays until the player has read it; false without the actor.
  bool DialogPaoByWait(const std::string& words, int targetID, bool isShowIn);
  /// The same after some seconds.
  void DialogPaoByWaitLater(const std::string& words, int targetID, float seconds, WaitingScript list);
  void SetScriptList(const ScriptList* list) { m_ScriptList = WaitingScript(list); }

  void Fade(bool val);
  /// Fades out, and takes back words that were still to come. Whoever waits for them goes on.
  void Close();
  bool IsOnScreen() const { return m_State != EState::Gone; }
  /// Its words stay until the player has read them.
  bool Waits() const { return m_Waits; }
  bool IsWaitedFor() const { return m_ScriptList.Waits(); }

  // --- the player reads
  void onOKPressedEvent();
  void ShowAll() { m_Reveal.ShowAll(); }
  void Skip();

  /// Who was reading has all of them at once.
  void RefreshLanguage() override;

  void OnWake() override;
  void OnLate() override;
  void OnDestroy() override;

 private:
  enum class EState { Gone, FadingIn, Ready, FadingOut };

  bool Prepare(const std::string& words, int targetID, bool waits, bool isShowIn);
  void Write();
  void Resize();
  void StepAside();
  void Follow();
  void HangOverHeads(const Camera& camera, Vector2 canvas);
  void LiftTo(float height, float corner);
  void SetInput(bool on);
  void OpenInput() { SetInput(true); }
  bool TakesPresses() const;

  Ref<DialogPaoData> m_Data;
  Ref<CanvasGroup> m_Group;
  Ref<Object> m_Back, m_NextBtn;
  Ref<Text> m_Words;
  GoOnMarker m_Marker;
  std::shared_ptr<InputListener> m_InputListener;

  EState m_State = EState::Gone;
  Ref<Object> m_Target;
  std::string m_What;
  TextReveal m_Reveal;
  WaitingScript m_ScriptList;
  bool m_Waits = false;         // for the player, and not for its time
  float m_Gap = 0;              // between the back and the tip of its pointer
  Vector2 m_Head{0, 0};         // of the speaker, on the canvas
  bool m_OverHeads = false;     // since there has been a fight
  std::optional<float> m_Lift;  // above the speaker's head
  float m_Aside = 0;            // of it, from −1 to 1
  float m_TimeLeft = 0;
  Tween m_Later;
};
