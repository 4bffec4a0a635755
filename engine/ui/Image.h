#pragma once
#include <memory>
#include <string>

#include "engine/render/pictures/Picture.h"
#include "engine/scene/files/Assets.h"
#include "engine/ui/Widget.h"

/// Shows a picture over its rectangle; nothing without one. The picture "white" gives plain areas of its color.
class Image : public Graphic {
 public:
  enum class Type {
    Simple,
    Sliced,     // its borders keep their size
    FillLeft,   // only a part of it, grown from the left
    FillRight,  // from the right
    FillRound   // clockwise from the top
  };

  const std::shared_ptr<Picture>& GetPicture() const { return m_Picture; }
  void SetPicture(const std::shared_ptr<Picture>& picture) { Change(m_Picture, picture); }
  /// The picture's size; zero without one.
  Vector2 NativeSize() const { return m_Picture ? m_Picture->size : Vector2(0, 0); }
  void SetNativeSize() { Self().SetSize(NativeSize()); }

  void SetType(Type type) { Change(m_Type, type); }
  bool IsFilled() const { return m_Type >= Type::FillLeft; }
  float FillAmount() const { return m_FillAmount; }
  void SetFillAmount(float amount) { Change(m_FillAmount, std::clamp(amount, 0.0f, 1.0f)); }

  void Draw(Painter& painter) const override;

  void Fields(auto& f) {
    Graphic::Fields(f);
    f("picture", m_Picture);
    f("type", m_Type);
    f("fillAmount", m_FillAmount);
  }

 private:
  void DrawSliced(Painter& painter) const;
  void DrawRound(Painter& painter) const;

  std::shared_ptr<Picture> m_Picture;
  Type m_Type = Type::Simple;
  float m_FillAmount = 1;
};
ENUM_NAMES(Image::Type, Simple, Sliced, FillLeft, FillRight, FillRound)

/// Shows any texture over its rectangle: a film, or what a camera sees.
class RawImage : public Graphic {
 public:
  const std::shared_ptr<Texture>& GetTexture() const { return m_Texture; }
  void SetTexture(const std::shared_ptr<Texture>& texture) { Change(m_Texture, texture); }

  void Draw(Painter& painter) const override;

  void Fields(auto& f) {
    Graphic::Fields(f);
    f("texture", m_Texture);
  }

 private:
  std::shared_ptr<Texture> m_Texture;
};
