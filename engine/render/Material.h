#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Math.h"

class Texture;

/// What a shader can be told: numbers and textures.
using ShaderValue = std::variant<float, Vector2, Vector4, std::shared_ptr<Texture>>;

/// A way to colour triangles. It is found by its name and stands beside the class that uses it:
///
///   const Shader s_Fog("Weather/Fog", {{"_Thickness", 0.5f}}, R"(
///     vec4 Paint() { return mix(texture(picture, uv), vec4(1), _Thickness); }
///   )");
///
/// Paint() knows the picture, the vertex's uv and color, and the parameters by their names. Every colour is multiplied
/// by its alpha.
///
/// Or it is content, a file that ends in .glsl and names its parameters on lines of their own:
///
///   uniform float _Thickness = 0.5;
///   uniform vec2 _Wind = vec2(1, 0);
///   uniform sampler2D _Clouds;
///
/// One that doesn't compile is logged, and paints the picture as it is.
class Shader {
 public:
  struct Parameter {
    std::string name;
    ShaderValue value;  // to begin with; this also says what kind it is
  };

  Shader(std::string name, std::vector<Parameter> parameters, std::string paint);
  Shader(const Shader&) = delete;
  ~Shader();

  static const Shader* Find(std::string_view name);
  /// The one for pictures: "_TextureAlpha" fades them, "_AddColor" lights them up, "_MaskFade" covers them with
  /// "_MaskColor".
  static const Shader& Ordinary();
  static const std::vector<const Shader*>& All();

  const std::string& Name() const { return m_Name; }
  const std::vector<Parameter>& Parameters() const { return m_Parameters; }

  /// Draws with it and these values from now on.
  void Use(std::span<const ShaderValue> values, const Matrix& toScreen) const;

 private:
  void Build() const;

  std::string m_Name;
  std::vector<Parameter> m_Parameters;
  std::string m_Paint;

  mutable int m_Context = 0;
  mutable unsigned m_Program = 0;
  mutable int m_ToScreen = 0;
  mutable std::vector<int> m_Places;
};

/// A shader with values of its own.
class Material {
 public:
  explicit Material(const Shader& shader = Shader::Ordinary());
  explicit Material(std::shared_ptr<Shader> loaded) : Material(*loaded) { m_Loaded = std::move(loaded); }

  const Shader& GetShader() const { return *m_Shader; }

  /// A parameter that the shader lacks is passed over.
  void Set(std::string_view parameter, const ShaderValue& value);
  void Set(std::string_view parameter, Color value) { Set(parameter, Vector4(value.r, value.g, value.b, value.a)); }
  /// Zero or none when the shader lacks it.
  template <class T>
  T Get(std::string_view parameter) const {
    const int place = Find(parameter);
    const T* value = place < 0 ? nullptr : std::get_if<T>(&m_Values[size_t(place)]);
    return value ? *value : T{};
  }

  const std::vector<ShaderValue>& Values() const { return m_Values; }

 private:
  int Find(std::string_view parameter) const;

  const Shader* m_Shader;
  std::shared_ptr<Shader> m_Loaded;  // keeps one that is content
  std::vector<ShaderValue> m_Values;
};
