#pragma once
#include "engine/scene/Task.h"
#include "engine/ui/Image.h"
#include "game/input/InputMapData.h"

/// An action whose key is shown.
struct SUIKeyShow {
  InputMapData::EEventFunctionType eventType;
  bool isHold = false;  // its key must be held: it gets a ring
};

/// What a template says of a bar of key prompts. Each entry has an image and a text below it; all three have their
/// pivots on the left.
class AdjustOperate : public Component {
 public:
  std::vector<Ref<Object>> OperateList;
  bool IsRight = false;   // it grows from its right end
  bool ForTouch = false;  // fingers are shown their buttons

  void Fields(auto& f) {
    f("OperateList", OperateList);
    f("IsRight", IsRight);
    f("ForTouch", ForTouch);
  }
};

/// Lays such a bar out, with the keys of the player's device. A page adds it beside the AdjustOperate, writes the texts
/// itself, and names one action for each entry that is active. It follows the device in hand, and hides from fingers.
class AdjustOperateMgr : public Component {
 public:
  /// A moment later, when the texts know their sizes.
  void AdjustOperatePos(std::vector<SUIKeyShow> param);
  /// Only other pictures, at once.
  void AdjustOperateImage(std::vector<SUIKeyShow> param);
  /// The same actions once more, after the texts or the keys have changed.
  void AdjustAgain();
  /// None when the canvas has no picture of that key.
  static std::shared_ptr<Picture> GetSpriteNameByKeyEvent(const SUIKeyShow& keyEvent);
  /// The ring that fits this key, for one that must be held.
  static std::shared_ptr<Picture> RingAround(const Picture* key);

  /// Fills the ring around an action's key, or empties it.
  void ShowHoldAni(InputMapData::EEventFunctionType type, float time);
  void StopHoldAni(InputMapData::EEventFunctionType type);

  void OnEnable() override;

 private:
  std::vector<Object*> ActiveEntries() const;
  void AdjustPos();
  static void ShowKey(Object& entry, const SUIKeyShow& key);
  Image* HoldIcon(InputMapData::EEventFunctionType type) const;
  Task PlayHoldAni(Ref<Image> icon, float time);

  std::vector<SUIKeyShow> m_ShowData;
  bool m_LaidOut = false;  // by us, and not by its template
};
