/*
 * Draws clips as a sheet of still figures, one row each, and saves it as a picture. DrawClips
 * finds the clips, opens an offscreen window as large as the sheet and lets a single skeleton pose
 * for all cells. For each cell, Sheet moves and scales the skeleton's object, sets its time and
 * draws it into a shared batch, then adds boxes, bones and text. The skeleton has to be drawn
 * before it moves on to the next cell, and the batch is flushed before the window shows its
 * picture.
 */
#include "engine/skeleton/ClipSheet.h"

#include <fmt/format.h>

#include <glm/ext/matrix_clip_space.hpp>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/Batch.h"
#include "engine/render/text/Font.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Object.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/window/Window.h"

namespace {

// All in pixels of the picture.
constexpr int Columns = 12;
constexpr float Cell = 160;      // its width
constexpr float Height = 350;    // of a row, for raised swords and leaps
constexpr float Line = 50;       // of it, for the text below and what goes down
constexpr size_t MostRows = 40;  // below each other; more stand beside them, or no driver would draw them
constexpr int FontSize = 13;

constexpr Color Paper{0.93f, 0.92f, 0.88f, 1};
constexpr Color Ground{0.78f, 0.76f, 0.7f, 1};
constexpr Color Ink{0.25f, 0.25f, 0.3f, 1};
constexpr Color Box{0.9f, 0.2f, 0.1f, 1};

class Sheet {
 public:
  explicit Sheet(Vector2 size) {
    m_Batch.SetView(glm::ortho(0.0f, size.x, 0.0f, size.y));
    Fill({{0, 0}, size}, Paper);
  }

  void DrawClip(Skeleton& skeleton, const SkeletonData::Clip& clip, Vector2 row) {
    const Bounds figure = FigureOf(*skeleton.Data());
    // The longer side of the figure fills a cell. One of 1.5 units is drawn at about 107 pixels a
    // unit.
    const float scale = Cell / std::max(figure.Size().x, figure.Size().y);
    // Comes before SetTrackTime, since it sets the time back to 0. If the clip's first key is
    // later than frame 0, it also keeps the last pose of the row before, from which the first
    // figures then move.
    skeleton.Play(clip.name, clip.loop);
    for (int column = 0; column < Columns; ++column) {
      // A loop of 24 frames shows 0, 2 and so on to 22, as its end would repeat its beginning. A
      // clip of 22 frames that runs once is divided by 11 instead, so that the last cell shows its
      // end.
      const float frame = clip.length * float(column) / float(clip.loop ? Columns : Columns - 1);
      const Vector2 corner = row + Vector2(Cell * float(column), Line);
      // Puts the middle of the figure, not its origin, into the middle of the cell's square above
      // the text line.
      const Vector2 origin = corner + Vector2(Cell / 2, Cell / 2) - figure.Center() * scale;
      Fill({{corner.x + 4, origin.y - 1}, {corner.x + Cell - 4, origin.y}}, Ground);
      skeleton.Self().SetPosition(Vector3(origin, 0));
      skeleton.Self().SetScale({scale, scale, 1});
      skeleton.SetTrackTime(frame / SkeletonData::FramesPerSecond);
      skeleton.Draw(m_Batch);
      DrawBones(skeleton, origin, scale);
      Write(fmt::format("{}{:.0f}", column == 0 ? clip.name + "  " : "", frame), {corner.x + 6, row.y + 6});
    }
  }

  void Finish() { m_Batch.Flush(); }

 private:
  /// What a cell shows: the figure as it is drawn, with room around it to move.
  static Bounds FigureOf(const SkeletonData& data) {
    // At least one unit each way, so that a skeleton without spread-out bones doesn't make the
    // scale divide by zero.
    Bounds all{{-0.5f, 0}, {0.5f, 1}};
    std::vector<SkeletonData::Place> places(data.bones.size());
    data.PlaceBones(data.rest, places);
    for (const auto& place : places) {
      all.min = glm::min(all.min, place.position);
      all.max = glm::max(all.max, place.position);
    }
    const Vector2 room = all.Size() * 0.25f;
    return {all.min - room, all.max + room};
  }

  /// The outlines of bounding boxes, and the bones themselves while there are no pictures.
  void DrawBones(const Skeleton& skeleton, Vector2 origin, float scale) {
    const SkeletonData& data = *skeleton.Data();
    for (const auto& slot : data.slots)
      for (const auto& one : data.skins[0].slots[size_t(slot.index)])
        for (size_t i = 0; i < one.box.size(); ++i) {
          // Places are relative to the skeleton's object, so origin and scale are applied here by
          // hand, to match what its Draw does through the object.
          const auto& place = skeleton.PlaceOf(slot);
          Stroke(origin + place(one.box[i]) * scale, origin + place(one.box[(i + 1) % one.box.size()]) * scale, Box);
        }
    if (data.bounds.Size() != Vector2(0, 0)) return;
    for (const auto& bone : data.bones)
      if (bone.parent >= 0)
        Stroke(origin + skeleton.PlaceOf(data.bones[size_t(bone.parent)]).position * scale,
               origin + skeleton.PlaceOf(bone).position * scale, Ink);
  }

  void Write(std::string_view text, Vector2 place) {
    while (!text.empty()) {
      const char32_t letter = NextCharacter(text);
      const auto& glyph = Font::Get(letter, FontSize);
      // A letter without a picture draws nothing but still moves the place on.
      if (glyph.texture) {
        const Bounds rect{place + glyph.rect.min, place + glyph.rect.max};
        Quad(glyph.texture, {rect.min, {rect.max.x, rect.min.y}, rect.max, {rect.min.x, rect.max.y}}, glyph.uv, Ink);
      }
      place.x += Font::Advance(letter) * FontSize;
    }
  }
  void Fill(const Bounds& rect, Color color) {
    Quad(nullptr, {rect.min, {rect.max.x, rect.min.y}, rect.max, {rect.min.x, rect.max.y}}, {}, color);
  }
  void Stroke(Vector2 from, Vector2 to, Color color) {
    const Vector2 way = to - from;
    // One pixel to each side, so lines are two wide. The lower limit keeps a line of no length
    // from dividing by zero.
    const Vector2 side = Vector2(-way.y, way.x) / std::max(glm::length(way), 1e-3f);
    Quad(nullptr, {from + side, from - side, to - side, to + side}, {}, color);
  }
  void Quad(const Texture* texture, const std::array<Vector2, 4>& corners, const Bounds& uv, Color color) {
    const Vector2 uvs[] = {uv.min, {uv.max.x, uv.min.y}, uv.max, {uv.min.x, uv.max.y}};
    Vertex vertices[4];
    for (size_t i = 0; i < 4; ++i) vertices[i] = {Vector3(corners[i], 0), uvs[i], color};
    static constexpr uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
    m_Batch.Triangles(texture, nullptr, vertices, triangles);
  }

  Batch m_Batch;
};

}

bool DrawClips(std::string_view asked, const std::filesystem::path& file) {
  // Without a colon this is the length of the text: the whole of it names the skeleton, and all
  // clips are drawn.
  const size_t colon = std::min(asked.find(':'), asked.size());
  const auto data = Assets::Load<SkeletonData>(asked.substr(0, colon));
  if (!data) {
    Log::Error("there is no skeleton {}", asked.substr(0, colon));
    return false;
  }
  std::vector<const SkeletonData::Clip*> clips;
  if (colon == asked.size())
    for (const auto& clip : data->clips) clips.push_back(&clip);
  else
    for (const auto name : Split(asked.substr(colon + 1), ',')) {
      clips.push_back(data->FindClip(name));
      if (clips.back()) continue;
      Log::Error("{} has no clip {}", data->name, name);
      return false;
    }

  // 90 clips make 40 rows in three blocks side by side, 5760 by 14000 pixels. No clips at all
  // still give one empty row, so that the size isn't zero.
  const size_t rows = std::clamp<size_t>(clips.size(), 1, MostRows);
  const float width = Columns * Cell;
  const Vector2 size{width * std::ceil(float(std::max(clips.size(), rows)) / float(rows)), Height * float(rows)};
  if (!Window::Open({.title = "", .size = size, .offscreen = true, .narrowest = 0})) return false;
  Sheet sheet(size);
  Skeleton* skeleton = Object::Create(data->name)->Add<Skeleton>();
  skeleton->SetData(data);
  for (size_t i = 0; i < clips.size(); ++i)
    sheet.DrawClip(*skeleton, *clips[i], {width * float(i / rows), size.y - Height * float(i % rows + 1)});
  sheet.Finish();
  Engine::Quit();
  Window::Show();
  const bool saved = Window::SaveLastPicture(file);
  Window::Close();
  return saved;
}
