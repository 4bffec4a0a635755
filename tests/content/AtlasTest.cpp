/*
 * Compares the built atlases with the drawn pictures: each place listed in Pictures.xml must hold
 * its picture pixel for pixel, within a border one pixel wide that repeats the picture's edge. The
 * second test draws a skeleton in a small window and expects the whole figure to take a single
 * draw call.
 */
#include <stb_image.h>

#include <pugixml.hpp>

#include "ContentFolders.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/window/Window.h"
#include "tests/support/TestEngine.h"

namespace {

struct Pixels {
  // The 4 has stb give RGBA whatever the file holds, which is why At steps by 4 bytes.
  explicit Pixels(const std::string& path)
      : all(stbi_load((ContentBuilt + ("/" + path + ".png")).c_str(), &width, &height, nullptr, 4), stbi_image_free) {
    if (!all) throw std::runtime_error("no picture " + path);
  }
  const uint8_t* At(int x, int y) const { return &all.get()[(y * width + x) * 4]; }
  int width, height;
  std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> all;
};

}

TEST(AtlasTest, EveryPictureIsWholeAndItsEdgeGoesOn) {
  pugi::xml_document index;
  ASSERT_TRUE(index.load_file((std::string(ContentBuilt) + "/Pictures.xml").c_str()));
  std::map<std::string, Pixels> atlases;
  for (const auto& place : index.document_element()) {
    const std::string name = place.attribute("name").value(), texture = place.attribute("texture").value();
    const Pixels drawn("../drawn/" + name);
    // try_emplace loads an atlas at its first picture only; the later ones find it in the map.
    const Pixels& atlas = atlases.try_emplace(texture, texture).first->second;
    int left, low, width, height;
    ASSERT_EQ(sscanf(place.attribute("rect").value(), "%d,%d,%d,%d", &left, &low, &width, &height), 4);
    EXPECT_EQ(std::pair(width, height), std::pair(drawn.width, drawn.height)) << name;
    // rect counts from the bottom, the rows of stb from the top: in an atlas 100 high, a picture
    // 20 high at low 10 begins in row 70.
    const int top = atlas.height - low - height;
    int wrong = 0;
    // From -1 up to and including height and width, so the border is compared too. clamp pairs it
    // with the nearest edge pixel: x = -1 with column 0.
    for (int y = -1; y <= height; ++y)
      for (int x = -1; x <= width; ++x)
        wrong += !std::equal(atlas.At(left + x, top + y), atlas.At(left + x, top + y) + 4,
                             drawn.At(std::clamp(x, 0, width - 1), std::clamp(y, 0, height - 1)));
    EXPECT_EQ(wrong, 0) << name;
  }
}

TEST(AtlasTest, AFigureIsDrawnAtOnce) {
  TestEngine engine;
  ASSERT_TRUE(Window::Open({.title = "test", .size = {192, 108}}));
  Object::Create("camera")->Add<Camera>()->Self().SetPosition({0, 0, -60});
  auto* figure = Object::Create("figure")->Add<Skeleton>();
  figure->SetData(Assets::Load<SkeletonData>("Skeletons/MC"));
  ASSERT_TRUE(figure->Play("run", true));
  engine.Frames(2);
  EXPECT_EQ(Drawing::Counts().calls, 1);
  // A single call could also be an almost empty one, so the figure must have some triangles to it.
  EXPECT_GT(Drawing::Counts().triangles, 20);
  Window::Close();
}
