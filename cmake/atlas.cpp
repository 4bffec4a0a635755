// atlas SOURCES DRAWN LIST OUT: puts pictures together in few textures, OUT/atlas/0.png and on, and writes to
// OUT/Pictures.xml where each one lies. LIST names them, one a line, as the game does; they are read from the folder
// DRAWN. A drawing in SOURCES whose root says data-border="left,bottom,right,top" has a border that doesn't stretch.
// The pictures of a folder stay in one texture; where it holds a file called "together", so do those of its
// sub-folders, and a file called "with" names a folder whose texture they join.
#include <fmt/format.h>
#include <stb_image.h>
#include <stb_image_write.h>
#include <stb_rect_pack.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <memory>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr int Shared = 1024;   // as long as they fit into this, folders share a texture
constexpr int Largest = 4096;  // what every phone can hold
constexpr int Edge = 1;        // each picture's outermost pixels are repeated around it

struct Picture {
  std::string name;
  fs::path file;
  std::string border;
  int width, height;
  int x = 0, y = 0;  // from the upper left corner, as image files count
};

struct Page {
  std::vector<Picture> pictures;
  int width, height;
};

Picture Measure(const std::string& name, const fs::path& sources, const fs::path& drawn) {
  Picture picture{.name = name, .file = drawn / (name + ".png"), .border = "", .width = 0, .height = 0};
  if (!stbi_info(picture.file.c_str(), &picture.width, &picture.height, nullptr))
    throw std::runtime_error(picture.file.string() + ": " + stbi_failure_reason());
  if (std::max(picture.width, picture.height) + 2 * Edge > Largest)
    throw std::runtime_error(name + ": too large for a texture");
  pugi::xml_document drawing;
  drawing.load_file((sources / (name + ".svg")).c_str());
  picture.border = drawing.document_element().attribute("data-border").as_string("0,0,0,0");
  int sides[4];
  char rest;
  if (std::sscanf(picture.border.c_str(), "%d,%d,%d,%d%c", &sides[0], &sides[1], &sides[2], &sides[3], &rest) != 4)
    throw std::runtime_error(name + ": data-border is left,bottom,right,top, not " + picture.border);
  return picture;
}

/// Places as many as fit and cuts off the height that isn't needed; answers with the others.
std::vector<Picture> Pack(Page& page) {
  std::vector<stbrp_rect> rects;
  for (const auto& picture : page.pictures)
    rects.push_back({int(rects.size()), picture.width + 2 * Edge, picture.height + 2 * Edge, 0, 0, 0});
  std::vector<stbrp_node> nodes(size_t(page.width));
  stbrp_context context;
  stbrp_init_target(&context, page.width, page.height, nodes.data(), page.width);
  stbrp_pack_rects(&context, rects.data(), int(rects.size()));
  std::vector<Picture> placed, others;
  page.height = 0;
  for (const auto& rect : rects) {
    auto& picture = page.pictures[size_t(rect.id)];
    picture.x = rect.x + Edge;
    picture.y = rect.y + Edge;
    if (rect.was_packed) page.height = std::max(page.height, rect.y + rect.h);
    (rect.was_packed ? placed : others).push_back(std::move(picture));
  }
  page.pictures = std::move(placed);
  return others;
}

std::vector<Page> Arrange(const std::map<fs::path, std::vector<Picture>>& folders) {
  std::vector<Page> pages;
  Page shared{{}, Shared, Shared};
  for (const auto& [folder, pictures] : folders) {
    Page together{shared.pictures, Shared, Shared};
    together.pictures.insert(together.pictures.end(), pictures.begin(), pictures.end());
    if (Pack(together).empty()) {
      shared = together;
      continue;
    }
    for (auto left = pictures; !left.empty();) {
      Page page{left, Shared, Shared};
      auto others = Pack(page);
      if (others.empty()) {
        std::swap(page, shared);
      } else {
        page = {left, Largest, Largest};
        others = Pack(page);
        for (int width = Largest; others.empty() && width > Shared; width -= 128) {
          Page narrow{left, width, Largest};
          if (Pack(narrow).empty() && narrow.width * narrow.height < page.width * page.height) page = narrow;
        }
      }
      if (!page.pictures.empty()) pages.push_back(page);
      left = others;
    }
  }
  if (!shared.pictures.empty()) pages.push_back(shared);
  return pages;
}

void Draw(const Page& page, const fs::path& file) {
  const auto stride = size_t(page.width);
  std::vector<uint32_t> pixels(stride * size_t(page.height));
  for (const auto& picture : page.pictures) {
    int width, height;
    const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> read(
        stbi_load(picture.file.c_str(), &width, &height, nullptr, 4), stbi_image_free);
    if (!read) throw std::runtime_error(picture.file.string() + ": " + stbi_failure_reason());
    const auto* from = reinterpret_cast<const uint32_t*>(read.get());
    for (int y = -Edge; y < height + Edge; ++y)
      for (int x = -Edge; x < width + Edge; ++x)
        pixels[size_t(picture.y + y) * stride + size_t(picture.x + x)] =
            from[std::clamp(y, 0, height - 1) * width + std::clamp(x, 0, width - 1)];
  }
  // Whole or not at all, since a later run trusts what it finds.
  const fs::path part = file.string() + ".part";
  if (!stbi_write_png(part.c_str(), page.width, page.height, 4, pixels.data(), page.width * 4))
    throw std::runtime_error(part.string() + " cannot be written");
  fs::rename(part, file);
}

std::string Places(const Page& page, const std::string& texture) {
  std::string lines;
  for (const auto& [name, file, border, width, height, x, y] : page.pictures)
    lines += fmt::format("  <picture name=\"{}\" texture=\"{}\" rect=\"{},{},{},{}\" border=\"{}\"/>\n", name, texture,
                         x, page.height - y - height, width, height, border);
  return lines;
}

bool IsNewer(const fs::path& file, const Page& page) {
  if (!fs::exists(file)) return false;
  const auto time = fs::last_write_time(file);
  return std::all_of(page.pictures.begin(), page.pictures.end(),
                     [&](const Picture& picture) { return fs::last_write_time(picture.file) < time; });
}

fs::path FolderOf(const fs::path& name, const fs::path& sources) {
  for (fs::path above = name.parent_path(); !above.empty(); above = above.parent_path()) {
    if (std::string other; std::ifstream(sources / above / "with") >> other) return other;
    if (fs::exists(sources / above / "together")) return above;
  }
  return name.parent_path();
}

void Make(const fs::path& sources, const fs::path& drawn, const fs::path& list, const fs::path& out) {
  std::map<fs::path, std::vector<Picture>> folders;
  std::ifstream names(list);
  for (std::string name; std::getline(names, name);)
    if (!name.empty()) folders[FolderOf(name, sources)].push_back(Measure(name, sources, drawn));

  const fs::path index = out / "Pictures.xml";
  std::ifstream file(index);
  const std::string before{std::istreambuf_iterator<char>(file), {}};
  std::string places;
  fs::create_directories(out / "atlas");
  int number = 0;
  for (const auto& page : Arrange(folders)) {
    const std::string texture = fmt::format("atlas/{}", number++);
    const std::string lines = Places(page, texture);
    const fs::path image = out / (texture + ".png");
    if (before.find(lines) == before.npos || !IsNewer(image, page)) Draw(page, image);
    places += lines;
  }
  while (fs::remove(out / fmt::format("atlas/{}.png", number))) ++number;
  std::ofstream(index) << "<pictures>\n" << places << "</pictures>\n";
}

}

int main(int count, char** words) {
  if (count != 5) return 2;
  try {
    Make(words[1], words[2], words[3], words[4]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
