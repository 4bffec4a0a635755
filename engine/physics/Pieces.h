#pragma once
#include <box2d/box2d.h>

#include <span>
#include <variant>
#include <vector>

/// A convex part of a collider, in the form that Box2D takes.
struct Piece {
  std::variant<b2PolygonShape, b2EdgeShape, b2CircleShape> form;
  b2AABB box;  // in the world

  const b2Shape& Shape() const {
    return std::visit([](const auto& shape) -> const b2Shape& { return shape; }, form);
  }
};

/// What is thinner than this is nothing.
constexpr float Thinnest = b2_linearSlop;

/// Cuts the area inside an outline into pieces. The outline may run either way round and be dented; where it crosses
/// itself, the result is near enough.
void AddArea(std::span<const b2Vec2> outline, std::vector<Piece>& pieces);
void AddLine(std::span<const b2Vec2> points, std::vector<Piece>& pieces);
void AddDisc(b2Vec2 center, float radius, std::vector<Piece>& pieces);
