#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/input/InputMapData.h"
#include "game/ui/widgets/SpriteArrayCash.h"

/// A text with pictures in the middle of its sentences: an image lies over each <quad name=… size=… width=1 />.
class TextAddImage : public Text {
 public:
  /// The tag that shows an action's key, as it is bound now and on the device in hand.
  static std::string KeyTag(InputMapData::EEventFunctionType action, float size);
  /// The words with an action's key in place of each "<KEY Up>".
  static std::string WithKeys(std::string_view words, float size);

  void Arrange() override;

  /// Where the pictures are looked up; none means those of the keys.
  Ref<SpriteArrayCash> IconArray;

  void Fields(auto& f) {
    Text::Fields(f);
    f("IconArray", IconArray);
  }

 private:
  void UpdateQuadImage();
  Image& PoolImage(size_t number);

  std::vector<Ref<Image>> m_ImagesPool;  // one a tag; those left over are switched off
};
