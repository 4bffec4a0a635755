/*
 * Turns a path into a picture: "white" gets no texture, a path in the index becomes a part of a
 * shared texture, and any other is loaded as a whole texture. Both loaders are registered with
 * Assets at start-up, and the one for pictures fetches the index through Assets as well.
 */
#include "engine/render/pictures/Picture.h"

#include "engine/base/Fields.h"

namespace {

struct Place {
  std::string name;
  std::string texture;
  Vector4 rect{0, 0, 0, 0};
  Vector4 border{0, 0, 0, 0};
  void Fields(auto& f) {
    f("name", name);
    f("texture", texture);
    f("rect", rect);
    f("border", border);
  }
};
struct PictureIndex {
  std::unordered_map<std::string, Place> places;
};

/// The index stays loaded for as long as any picture does.
struct IndexedPicture : Picture {
  std::shared_ptr<PictureIndex> index;
};

std::shared_ptr<PictureIndex> LoadIndex(const AssetFile& asset) {
  auto index = std::make_shared<PictureIndex>();
  const XmlFile file(asset.file.string(), asset.Text());
  for (const auto node : file.Root().children()) {
    Place place;
    FieldReader(file, node, FieldReader::Names::Strict).Read(place);
    // Of two entries with the same name the later one wins.
    index->places[place.name] = place;
  }
  return index;
}

std::shared_ptr<Picture> LoadPicture(const AssetFile& asset) {
  auto picture = std::make_shared<IndexedPicture>();
  picture->name = asset.path.substr(asset.path.rfind('/') + 1);
  picture->size = {1, 1};
  // Returns before the index is asked for, so plain white needs no content file.
  if (asset.path == "white") return picture;
  const auto index = picture->index = Assets::Load<PictureIndex>("Pictures");
  const auto place = index ? index->places.find(asset.path) : decltype(index->places.end())();
  if (index && place != index->places.end()) {
    const auto& [name, texture, rect, border] = place->second;
    picture->texture = Assets::Load<Texture>(texture);
    if (!picture->texture) throw ContentError(asset.path + ": there is no texture " + texture);
    picture->size = {rect.z, rect.w};
    // Pixels become shares of the texture: the rect 2,2,64,32 in a texture of 128 by 64 begins at
    // (0.016, 0.031) and ends at (0.516, 0.531).
    picture->uv.min = Vector2(rect) / picture->texture->Size();
    picture->uv.max = picture->uv.min + picture->size / picture->texture->Size();
    picture->border = border;
  } else {
    picture->texture = Assets::Load<Texture>(asset.path);
    // A path that is neither listed nor a texture gives no picture, while a listed one without its
    // texture throws above.
    if (!picture->texture) return nullptr;
    picture->size = picture->texture->Size();
  }
  return picture;
}

const bool pictureRegistered =
    Assets::Kind<PictureIndex>({".xml"}, LoadIndex) && Assets::Kind<Picture>({}, LoadPicture);

}
