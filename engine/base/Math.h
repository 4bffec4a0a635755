/*
 * Names glm's types for the engine and adds angles, blending, colours and rectangles as plain
 * values.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Matrix = glm::mat4;

constexpr float Pi = 3.14159265f;
constexpr float Radians(float degrees) { return degrees * (Pi / 180); }
constexpr float Degrees(float radians) { return radians * (180 / Pi); }

/// From a to b as t goes from 0 to 1; t is held within these.
template <class T>
T Lerp(const T& a, const T& b, float t) {
  // Lerp(2.0f, 6.0f, 0.25f) is 2 + 4 * 0.25 = 3, and with t = 1.5 it stays at 6.
  return a + (b - a) * std::clamp(t, 0.0f, 1.0f);
}

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  friend bool operator==(const Color&, const Color&) = default;
  // Nothing is held within 0 to 1, alpha included. Lerp needs that: from r = 1 to r = 0 the
  // difference is −1.
  friend Color operator+(Color x, Color y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
  friend Color operator-(Color x, Color y) { return {x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a}; }
  friend Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
  friend Color operator*(Color x, float f) { return {x.r * f, x.g * f, x.b * f, x.a * f}; }
};

/// An upright rectangle.
struct Bounds {
  Vector2 min{0, 0}, max{0, 0};

  Vector2 Center() const { return (min + max) * 0.5f; }
  Vector2 Size() const { return max - min; }
  // The edges belong to it, so rectangles that touch share the points between them.
  bool Contains(Vector2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
  // Needs min <= max on both axes, as std::clamp is undefined otherwise. A point inside comes back
  // unchanged.
  Vector2 Closest(Vector2 p) const { return {std::clamp(p.x, min.x, max.x), std::clamp(p.y, min.y, max.y)}; }
  friend bool operator==(const Bounds&, const Bounds&) = default;
};
