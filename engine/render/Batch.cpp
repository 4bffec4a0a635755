/*
 * Gathers triangles in one list of vertices and one of indices, and cuts the indices into runs
 * that share texture, shader, values, view and clip. Triangles lets Join continue the last run or
 * begin another, then appends; Quad and Cover build on it. Draw uploads the lists if they changed
 * and makes one call per run, in the order of adding. Clear empties the lists but keeps view and
 * clip. The OpenGL objects belong to one window context and are made anew when Window::Context()
 * changes.
 */
#include "engine/render/Batch.h"

#include <epoxy/gl.h>

#include "engine/render/pictures/Picture.h"
#include "engine/window/Window.h"

namespace {

constexpr uint16_t QuadIndices[] = {0, 1, 2, 0, 2, 3};

constexpr Vector2 FarOff(1 << 20);  // in pixels, from any window

Batch::Counts s_Counts;

const Texture& White() {
  static const auto white = [] {
    auto texture = std::make_unique<Texture>(1, 1);
    texture->Write(0, 0, 1, 1, std::array<uint8_t, 4>{255, 255, 255, 255}.data());
    return texture;
  }();
  return *white;
}

/// A page may say anything about its sizes, even that they are no numbers.
glm::ivec2 WholePixel(Vector2 place) { return glm::round(glm::min(glm::max(-FarOff, place), FarOff)); }

const Material& OrdinaryMaterial() {
  static const Material ordinary;
  return ordinary;
}

}

Batch::~Batch() {
  // In another context the same numbers could name somebody else's objects, so they are deleted
  // only in the one that made them.
  if (!m_Array || m_Context != Window::Context()) return;
  glDeleteVertexArrays(1, &m_Array);
  glDeleteBuffers(1, &m_VertexBuffer);
  glDeleteBuffers(1, &m_IndexBuffer);
}

void Batch::SetView(const Matrix& toScreen) { m_View = toScreen; }

void Batch::SetClip(const Bounds* pixels) { m_Clip = pixels ? std::optional(*pixels) : std::nullopt; }

std::span<const ShaderValue> Batch::ValuesOf(const Run& run) const {
  return std::span(m_Values).subspan(run.values, run.shader->Parameters().size());
}

// Makes the last run one that these triangles can go into.
void Batch::Join(const Texture* texture, const Material* material) {
  if (!texture) texture = &White();
  if (!material) material = &OrdinaryMaterial();
  if (!m_Runs.empty()) {
    const Run& last = m_Runs.back();
    // Textures and shaders are compared by address, values by content, so two materials with equal
    // values can share a run.
    if (last.texture == texture && last.shader == &material->GetShader() && last.view == m_View &&
        last.clip == m_Clip && std::ranges::equal(ValuesOf(last), material->Values()))
      return;
  }
  // The run begins empty, with its end at the present count of indices; Triangles moves it on. The
  // size of m_Values must be taken before the insertion below, as it is where this run's values
  // start.
  m_Runs.push_back({texture, &material->GetShader(), m_Values.size(), m_View, m_Clip, m_Indices.size()});
  m_Values.insert(m_Values.end(), material->Values().begin(), material->Values().end());
}

void Batch::Triangles(const Texture* texture, const Material* material, std::span<const Vertex> vertices,
                      std::span<const uint16_t> indices) {
  if (indices.empty()) return;
  Join(texture, material);
  const auto first = uint32_t(m_Vertices.size());
  m_Vertices.insert(m_Vertices.end(), vertices.begin(), vertices.end());
  // Indices count from the caller's own first vertex. With 4 vertices already stored, a quad's 0,
  // 1, 2, 0, 2, 3 become 4, 5, 6, 4, 6, 7.
  for (const uint16_t index : indices) m_Indices.push_back(first + index);
  m_Uploaded = false;
  m_Runs.back().end = m_Indices.size();
}

void Batch::Quad(const Picture* picture, const Material* material, const Matrix& place, const Bounds& rect, Color color,
                 float glow) {
  const Bounds uv = picture ? picture->uv : Bounds{};
  const auto corner = [&](float x, float y) { return Vector3(place[0] * x + place[1] * y + place[3]); };
  const Vertex vertices[] = {{corner(rect.min.x, rect.min.y), uv.min, color, glow},
                             {corner(rect.max.x, rect.min.y), {uv.max.x, uv.min.y}, color, glow},
                             {corner(rect.max.x, rect.max.y), uv.max, color, glow},
                             {corner(rect.min.x, rect.max.y), {uv.min.x, uv.max.y}, color, glow}};
  Triangles(picture ? picture->texture.get() : nullptr, material, vertices, QuadIndices);
}

void Batch::Cover(const Texture& texture, const Material* material) {
  // The corners are already in the screen's range of -1 to 1, so the view must be the identity
  // while they are added. The clip still applies.
  const Matrix view = std::exchange(m_View, Matrix(1));
  const Vertex corners[] = {{{-1, -1, 0}, {0, 0}}, {{1, -1, 0}, {1, 0}}, {{1, 1, 0}, {1, 1}}, {{-1, 1, 0}, {0, 1}}};
  Triangles(&texture, material, corners, QuadIndices);
  m_View = view;
}

void Batch::Upload() {
  if (m_Context != Window::Context()) {
    m_Context = Window::Context();
    m_Uploaded = false;
    glGenVertexArrays(1, &m_Array);
    glGenBuffers(1, &m_VertexBuffer);
    glGenBuffers(1, &m_IndexBuffer);
    glBindVertexArray(m_Array);
    glBindBuffer(GL_ARRAY_BUFFER, m_VertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_IndexBuffer);
    const auto part = [](unsigned place, int numbers, size_t offset) {
      glEnableVertexAttribArray(place);
      glVertexAttribPointer(place, numbers, GL_FLOAT, false, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    part(0, 3, offsetof(Vertex, position));
    part(1, 2, offsetof(Vertex, uv));
    part(2, 4, offsetof(Vertex, color));
    part(3, 1, offsetof(Vertex, glow));
  }
  glBindVertexArray(m_Array);
  if (std::exchange(m_Uploaded, true)) return;
  // The vertex array remembers its index buffer but not the current GL_ARRAY_BUFFER, so only this
  // one must be bound again.
  glBindBuffer(GL_ARRAY_BUFFER, m_VertexBuffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_Vertices.size() * sizeof(Vertex)), m_Vertices.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(m_Indices.size() * sizeof(uint32_t)), m_Indices.data(),
               GL_STREAM_DRAW);
}

void Batch::Draw() {
  s_Counts.calls += int(m_Runs.size());
  s_Counts.triangles += int(m_Indices.size() / 3);
  if (Window::Context() && !m_Runs.empty()) {
    Upload();
    glEnable(GL_BLEND);
    // Takes colours as already multiplied by their alpha; with alpha 0 a colour is purely added to
    // what is behind.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    size_t begin = 0;
    for (const Run& run : m_Runs) {
      run.texture->Bind(0);
      run.shader->Use(ValuesOf(run), run.view);
      if (run.clip) {
        // Corners are rounded, not sizes, so neighbouring rectangles keep a common edge: 10.4 to
        // 20.6 becomes 10 to 21, a width of 11. A negative size would be an OpenGL error, hence
        // the 0.
        const glm::ivec2 low = WholePixel(run.clip->min), high = WholePixel(run.clip->max);
        glEnable(GL_SCISSOR_TEST);
        glScissor(low.x, low.y, std::max(high.x - low.x, 0), std::max(high.y - low.y, 0));
      } else {
        glDisable(GL_SCISSOR_TEST);
      }
      // The offset is in bytes. If runs end at 6 and 18, the second draws 12 indices from byte 24.
      glDrawElements(GL_TRIANGLES, int(run.end - begin), GL_UNSIGNED_INT,
                     reinterpret_cast<const void*>(begin * sizeof(uint32_t)));
      begin = run.end;
    }
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
  }
}

Batch::Counts Batch::TakeCounts() { return std::exchange(s_Counts, {}); }

// m_Uploaded can stay as it is: without runs nothing is uploaded, and the next Triangles resets
// it.
void Batch::Clear() {
  m_Vertices.clear();
  m_Indices.clear();
  m_Runs.clear();
  m_Values.clear();
}
