#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

/// An image for the graphics card: RGBA, 8 bits each, colours already multiplied by their alpha, rows from below.
/// It can be written to at any time and comes back by itself when the drawing context is lost.
class Texture {
 public:
  /// Transparent, until something is written.
  Texture(int width, int height);
  virtual ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int Width() const { return m_Width; }
  int Height() const { return m_Height; }
  Vector2 Size() const { return {m_Width, m_Height}; }

  /// Replaces a part of it. What lies outside is cut off.
  void Write(int x, int y, int width, int height, const uint8_t* rgba);

  /// Makes it the texture of this unit, with everything written so far.
  virtual void Bind(int unit) const;

 protected:
  struct WithoutPixels {};
  Texture(int width, int height, WithoutPixels) : m_Width(width), m_Height(height) {}
  /// Binds the texture of the current drawing context; true when it had to be made.
  bool BindFresh(int unit) const;

  mutable unsigned m_Handle = 0;

 private:
  int m_Width, m_Height;
  std::vector<uint8_t> m_Pixels;
  mutable int m_Context = 0;
  mutable int m_WrittenFrom = 0, m_WrittenTo = 0;  // rows that the graphics card doesn't have yet
};
