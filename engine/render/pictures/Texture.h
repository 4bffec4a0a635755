#pragma once
#include <cstdint>
#include <filesystem>
#include <future>
#include <vector>

#include "engine/base/Math.h"

/// An image for the graphics card: RGBA, 8 bits each, colours already multiplied by their alpha, rows from below.
/// It can be written to at any time and comes back by itself when the drawing context is lost.
class Texture {
 public:
  Texture(int width, int height) : m_Width(width), m_Height(height) {}
  /// Of a picture file, which is decoded beside the game and then kept by the graphics card alone. Not for writing to.
  explicit Texture(std::filesystem::path file);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int Width() const { return m_Width; }
  int Height() const { return m_Height; }
  Vector2 Size() const { return {m_Width, m_Height}; }

  /// Replaces a part of it; what lies outside is cut off. What is never written stays transparent.
  void Write(int x, int y, int width, int height, const uint8_t* rgba);

  /// Makes it the texture of this unit, with everything written so far.
  void Bind(int unit) const;

 protected:
  mutable unsigned m_Handle = 0;
  mutable int m_Context = 0;

 private:
  std::vector<uint8_t> FilePixels() const;

  int m_Width = 0, m_Height = 0;
  std::filesystem::path m_File;
  mutable std::future<std::vector<uint8_t>> m_Decoded;
  std::vector<uint8_t> m_Pixels;                   // none until something is written
  mutable int m_WrittenFrom = 0, m_WrittenTo = 0;  // rows that the graphics card doesn't have yet
};
