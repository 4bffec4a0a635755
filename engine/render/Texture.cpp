/*
 * Keeps an image's pixels in memory and brings them to the graphics card when it is bound. Write
 * changes only the copy in memory and widens the range of rows still to be sent. Bind sends just
 * those rows, or everything when the drawing context is a new one. PNG files are loaded through
 * the same Write.
 */
#include "engine/render/Texture.h"

#include <epoxy/gl.h>
#include <stb_image.h>

#include <cstring>

#include "engine/base/Fields.h"
#include "engine/scene/Assets.h"
#include "engine/window/Window.h"

namespace {

std::shared_ptr<Texture> LoadTexture(const AssetFile& asset) {
  int width, height;
  const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> pixels(
      stbi_load(asset.file.c_str(), &width, &height, nullptr, 4), stbi_image_free);
  if (!pixels) throw ContentError(asset.file.string() + ": " + stbi_failure_reason());
  // Adding 127 rounds the division to the nearest: 200 at alpha 128 gives 25727 / 255 = 100.
  for (stbi_uc* pixel = pixels.get(); pixel != pixels.get() + size_t(width) * size_t(height) * 4; pixel += 4)
    for (int i = 0; i < 3; ++i) pixel[i] = stbi_uc((pixel[i] * pixel[3] + 127) / 255);
  auto texture = std::make_shared<Texture>(width, height);
  for (int row = 0; row < height; ++row)  // files begin with the uppermost
    texture->Write(0, height - 1 - row, width, 1, pixels.get() + size_t(row) * size_t(width) * 4);
  return texture;
}

const bool registered = Assets::Kind<Texture>({".png"}, LoadTexture);

}

Texture::~Texture() {
  if (m_Handle && m_Context == Window::Context()) glDeleteTextures(1, &m_Handle);
}

void Texture::Write(int x, int y, int width, int height, const uint8_t* rgba) {
  // The source keeps its full row width when it is cut. With x = -2 and width 5, columns 0 to 2
  // are written from source columns 2 to 4.
  const int left = std::max(x, 0), right = std::min(x + width, m_Width);
  const int low = std::max(y, 0), high = std::min(y + height, m_Height);
  if (left >= right || low >= high) return;
  m_Pixels.resize(size_t(m_Width) * size_t(m_Height) * 4);
  for (int row = low; row < high; ++row)
    std::memcpy(&m_Pixels[(size_t(row) * size_t(m_Width) + size_t(left)) * 4],
                rgba + (size_t(row - y) * size_t(width) + size_t(left - x)) * 4, size_t(right - left) * 4);
  // Equal ends mean that nothing is waiting; without this a first write at row 40 would stretch
  // the range down to 0. Rows 10 to 12 and then 40 make it 10 to 41, the end not included.
  if (m_WrittenFrom == m_WrittenTo) m_WrittenFrom = low, m_WrittenTo = high;
  m_WrittenFrom = std::min(m_WrittenFrom, low);
  m_WrittenTo = std::max(m_WrittenTo, high);
}

void Texture::Bind(int unit) const {
  glActiveTexture(GL_TEXTURE0 + GLenum(unit));
  if (m_Context != Window::Context()) {
    m_Context = Window::Context();
    glGenTextures(1, &m_Handle);
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, m_Width, m_Height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 m_Pixels.empty() ? nullptr : m_Pixels.data());
  } else {
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    // Whole rows are sent, as they lie in memory without gaps.
    if (m_WrittenFrom < m_WrittenTo)
      glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_WrittenFrom, m_Width, m_WrittenTo - m_WrittenFrom, GL_RGBA,
                      GL_UNSIGNED_BYTE, &m_Pixels[size_t(m_WrittenFrom) * size_t(m_Width) * 4]);
  }
  // Either way the card now has every row written so far.
  m_WrittenFrom = m_WrittenTo = 0;
}
