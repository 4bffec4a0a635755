#pragma once
#include <map>
#include <string>

#include "engine/input/Input.h"
#include "game/input/InputMapData.h"
#include "game/ui/widgets/SpriteArrayCash.h"

/// A picture of every key there is: "winJ" and "winSpace" of the keyboard, "Action1_Xbox" and "LeftBumper_PS4" of pads,
/// "Jump_Touch" of the buttons on the screen. Those that aren't among its Arrays are lettered when they are first asked
/// for, so that the player can bind any key.
class KeyPictures : public SpriteArrayCash {
 public:
  std::shared_ptr<Picture> GetByName(std::string_view name) const override;

  void OnFrame() override;

  /// What stands on a key.
  static std::string LabelOf(Key key);

  /// The name of the picture that stands for an action now: its key as it is bound, on the device in hand.
  static std::string NameOf(InputMapData::EEventFunctionType action);

 private:
  int m_Layout = Input::Layout();  // of the keyboard that they were made for
  mutable std::map<std::string, std::shared_ptr<Picture>, std::less<>> m_Made;
};
