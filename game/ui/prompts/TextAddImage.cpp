/*
 * Turns key marks into quad tags and lays an image over each box of the arranged text. WithKeys
 * and KeyTag only build strings. The images come later: Arrange lays out the text, then
 * UpdateQuadImage matches pool and boxes by index.
 */
#include "game/ui/prompts/TextAddImage.h"

#include "engine/scene/Classes.h"
#include "game/ui/UIManager.h"
#include "game/ui/prompts/KeyPictures.h"

COMPONENT(TextAddImage);

static constexpr float TouchShare = 0.78f;  // of its room: unlike a key's picture, a button's has no margin of its own

std::string TextAddImage::KeyTag(InputMapData::EEventFunctionType action, float size) {
  return fmt::format("<quad name={} size={} width=1 />", KeyPictures::NameOf(action), size);
}

std::string TextAddImage::WithKeys(std::string_view words, float size) {
  constexpr std::string_view mark = "<KEY ";
  std::string result;
  for (size_t at = 0; (at = words.find(mark)) != words.npos;) {
    // In "Press <KEY Up> now" the mark is at 6 and the bracket at 13, so the name has 13 - 6 - 5 =
    // 2 letters.
    const std::string_view name = words.substr(at + mark.size(), words.find('>', at) - at - mark.size());
    result.append(words.substr(0, at))
        .append(KeyTag(ToolBox::GetEnumByValue<InputMapData::EEventFunctionType>(name), size));
    // Without a closing bracket the name runs to the end of the words, and one step more would
    // pass it; hence the limit.
    words.remove_prefix(std::min(at + mark.size() + name.size() + 1, words.size()));
  }
  return result.append(words);
}

void TextAddImage::Arrange() {
  Text::Arrange();
  UpdateQuadImage();
}

void TextAddImage::UpdateQuadImage() {
  std::erase_if(m_ImagesPool, [](const Ref<Image>& image) { return !image; });
  if (m_ImagesPool.empty())  // a copy of a text has come with its images
    for (const Object* child : Self().Children())
      if (auto* image = child->Active() ? child->TryGet<Image>() : nullptr) m_ImagesPool.push_back(image);

  const SpriteArrayCash* icons = IconArray ? IconArray.Get() : UIManager::Instance().UIKeySpriteArrayCash();
  const std::vector<Box> boxes = Boxes();
  for (size_t i = 0; i < boxes.size(); ++i) {
    const auto& [name, size, corner] = boxes[i];
    Image& image = PoolImage(i);
    if (const auto picture = icons ? icons->GetByName(name) : nullptr) image.SetPicture(picture);
    // The middle of the box, counted from the text's lower left corner: with bounds from (-100,
    // -20), a corner at (-60, -10) and size 40 it is (60, 30).
    image.Self().SetRect({.anchorMin = {0, 0},
                          .anchorMax = {0, 0},
                          .position = corner + size / 2 - Self().LocalBounds().min,
                          .size = Vector2(name.ends_with("_Touch") ? TouchShare * size : size)});
  }
  for (size_t i = 0; i < m_ImagesPool.size(); ++i) m_ImagesPool[i]->SetEnabled(i < boxes.size());
}

// The number may be at most the size of the pool, since a call adds a single image; the caller
// counts up from 0.
Image& TextAddImage::PoolImage(size_t number) {
  if (number < m_ImagesPool.size()) return *m_ImagesPool[number];
  Object* object = Object::Create("Image", &Self());
  object->m_Layer = Self().m_Layer;
  Image& image = *m_ImagesPool.emplace_back(object->Add<Image>());
  image.m_CatchesPointer = false;
  return image;
}
