/*
 * Keeps an image in step with the graphics card. For a file, the constructor reads only the size
 * and hands the decoding to Assets::Decode; a texture that is written to keeps its own pixels and
 * remembers which rows still have to be sent. Bind creates the card's texture on its first use in
 * a context and fills it whole, and after that sends only the rows that changed.
 */
#include "engine/render/pictures/Texture.h"

#include <epoxy/gl.h>
#include <stb_image.h>

#include <cstring>

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/scene/files/Assets.h"
#include "engine/window/Window.h"

namespace {

/// None when the file is broken, or no longer of this size.
std::vector<uint8_t> Decode(const std::filesystem::path& file, int width, int height) {
  int columns = 0, rows = 0;
  const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> read(stbi_load(file.c_str(), &columns, &rows, nullptr, 4),
                                                                  stbi_image_free);
  if (!read || columns != width || rows != height) return {};
  const size_t rowSize = size_t(width) * 4;
  std::vector<uint8_t> pixels(rowSize * size_t(height));
  for (int row = 0; row < height; ++row) {  // files begin with the uppermost
    const stbi_uc* from = read.get() + size_t(row) * rowSize;
    uint8_t* to = pixels.data() + size_t(height - 1 - row) * rowSize;
    for (const stbi_uc* end = from + rowSize; from != end; from += 4, to += 4) {
      // The target begins as zeros, so a fully transparent pixel is already right.
      if (from[3] == 0) continue;
      // Adding 127 rounds to the nearest: 100 at alpha 128 is (12800 + 127) / 255 = 50, and 101 is
      // 51.
      for (int i = 0; i < 3; ++i) to[i] = uint8_t((from[i] * from[3] + 127) / 255);
      to[3] = from[3];
    }
  }
  return pixels;
}

const bool textureRegistered =
    Assets::Kind<Texture>({".png"}, [](const AssetFile& asset) { return std::make_shared<Texture>(asset.file); });

}

Texture::Texture(std::filesystem::path file) : m_File(std::move(file)) {
  if (!stbi_info(m_File.c_str(), &m_Width, &m_Height, nullptr))
    throw ContentError(m_File.string() + ": " + stbi_failure_reason());
  m_Decoded = Assets::Decode(std::bind(Decode, m_File, m_Width, m_Height));
}

std::vector<uint8_t> Texture::FilePixels() const {
  // The future gives its pixels away once and is invalid afterwards, so a texture that is made
  // again in a new context decodes its file here.
  auto pixels = m_Decoded.valid() ? m_Decoded.get() : Decode(m_File, m_Width, m_Height);
  if (pixels.empty()) Log::Error("{}: the picture is broken", m_File.string());
  return pixels;
}

Texture::~Texture() {
  if (m_Handle && m_Context == Window::Context()) glDeleteTextures(1, &m_Handle);
}

void Texture::Write(int x, int y, int width, int height, const uint8_t* rgba) {
  // Cut to the texture: x = -2 with a width of 5 leaves columns 0 to 2, and the source is then
  // read from its third column on.
  const int left = std::max(x, 0), right = std::min(x + width, m_Width);
  const int low = std::max(y, 0), high = std::min(y + height, m_Height);
  if (left >= right || low >= high) return;
  // The first write makes the whole image, filled with zeros; later ones find it at this size
  // already.
  m_Pixels.resize(size_t(m_Width) * size_t(m_Height) * 4);
  for (int row = low; row < high; ++row)
    std::memcpy(&m_Pixels[(size_t(row) * size_t(m_Width) + size_t(left)) * 4],
                rgba + (size_t(row - y) * size_t(width) + size_t(left - x)) * 4, size_t(right - left) * 4);
  // Equal ends mean that no rows wait, so the range starts anew instead of stretching from 0. It
  // is one range without gaps, its end not included: rows 2 to 4 and then 8 to 10 are sent as 2 to
  // 10.
  if (m_WrittenFrom == m_WrittenTo) m_WrittenFrom = low, m_WrittenTo = high;
  m_WrittenFrom = std::min(m_WrittenFrom, low);
  m_WrittenTo = std::max(m_WrittenTo, high);
}

void Texture::Bind(int unit) const {
  glActiveTexture(GL_TEXTURE0 + GLenum(unit));
  // A handle from another context is worthless here, so the texture is made anew and filled from
  // the file or from m_Pixels.
  if (m_Context != Window::Context()) {
    m_Context = Window::Context();
    glGenTextures(1, &m_Handle);
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    const auto decoded = m_File.empty() ? std::vector<uint8_t>() : FilePixels();
    const auto& pixels = m_File.empty() ? m_Pixels : decoded;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, m_Width, m_Height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels.empty() ? nullptr : pixels.data());
  } else {
    glBindTexture(GL_TEXTURE_2D, m_Handle);
    if (m_WrittenFrom < m_WrittenTo)
      glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_WrittenFrom, m_Width, m_WrittenTo - m_WrittenFrom, GL_RGBA,
                      GL_UNSIGNED_BYTE, &m_Pixels[size_t(m_WrittenFrom) * size_t(m_Width) * 4]);
  }
  // Either branch has sent all that was written, so nothing waits any more.
  m_WrittenFrom = m_WrittenTo = 0;
}
