#pragma once

/// A component that has something to show in the layer of lines (Lines.h).
class HasShape {
 public:
  virtual ~HasShape() = default;
  virtual void DrawShape() const = 0;
};
