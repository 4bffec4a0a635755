#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "engine/base/Math.h"
#include "engine/render/Material.h"

class Texture;
struct Picture;

struct Vertex {
  Vector3 position;
  Vector2 uv{0, 0};
  Color color{};
  float glow = 0;  // 0 covers what is behind it, 1 adds its light to that
};

/// Collects triangles and draws them in order, in as few calls as texture, material and clipping allow. Textures must
/// last until Flush().
class Batch {
 public:
  Batch() = default;
  ~Batch();
  Batch(const Batch&) = delete;
  Batch& operator=(const Batch&) = delete;

  /// How positions become places on the screen. Counts for what is added from now on.
  void SetView(const Matrix& toScreen);
  /// Leaves out all that lies outside of this rectangle of screen pixels; none lifts it.
  void SetClip(const Bounds* pixels);

  /// No texture means plain white; no material means the ordinary one.
  void Triangles(const Texture* texture, const Material* material, std::span<const Vertex> vertices,
                 std::span<const uint16_t> indices);
  /// A picture over a rectangle that a matrix places.
  void Quad(const Picture* picture, const Material* material, const Matrix& place, const Bounds& rect, Color color,
            float glow = 0);
  /// A texture over the whole target, whatever the view.
  void Cover(const Texture& texture, const Material* material);

  /// Draws it all to where the drawing context draws now. Without a context it is only counted.
  void Flush() {
    Draw();
    Clear();
  }
  /// The same, and keeps it: to draw it again costs next to nothing.
  void Draw();
  void Clear();

  /// Calls to the graphics card and triangles of all batches since the last question.
  struct Counts {
    int calls = 0;
    int triangles = 0;
  };
  static Counts TakeCounts();

 private:
  /// Triangles that go to the graphics card in one call.
  struct Run {
    const Texture* texture;
    const Shader* shader;
    size_t values;  // the first among m_Values
    Matrix view;
    std::optional<Bounds> clip;
    size_t end;  // among the indices
  };
  std::span<const ShaderValue> ValuesOf(const Run& run) const;
  void Join(const Texture* texture, const Material* material);
  void Upload();

  std::vector<Vertex> m_Vertices;
  std::vector<uint32_t> m_Indices;
  std::vector<Run> m_Runs;
  std::vector<ShaderValue> m_Values;
  Matrix m_View{1};
  std::optional<Bounds> m_Clip;

  bool m_Uploaded = false;
  int m_Context = 0;
  unsigned m_Array = 0, m_VertexBuffer = 0, m_IndexBuffer = 0;
};
