/*
 * Builds GLSL programs from a Shader's parameters and its Paint() text, and hands them a
 * Material's values. Each Shader enters a common list when constructed, where Find looks it up by
 * name. Linking waits for the first Use in a drawing context and is repeated when the context
 * changes. Parameters, their uniform locations and a material's values are matched by index alone,
 * so all three must keep the same order.
 */
#include "engine/render/Material.h"

#include <epoxy/gl.h>

#include "engine/base/Log.h"
#include "engine/render/pictures/Texture.h"
#include "engine/window/Window.h"

namespace {

// Attribute locations are fixed by number here, and the vertex data has to follow them. The colour
// is multiplied by its alpha on the way: (1, 0.5, 0, 0.5) becomes (0.5, 0.25, 0, 0.5).
constexpr char VertexText[] = R"(#version 300 es
uniform mat4 toScreen;
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;
layout(location = 3) in float vertexGlow;
out vec2 uv;
out vec4 color;
out float glow;
void main() {
  uv = vertexUv;
  color = vec4(vertexColor.rgb * vertexColor.a, vertexColor.a);
  glow = vertexGlow;
  gl_Position = toScreen * vec4(position, 1);
}
)";

constexpr char FragmentText[] = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
in vec2 uv;
in vec4 color;
in float glow;
out vec4 result;
)";

/// Stands in for a text that is wrong.
constexpr char PlainPaint[] = "vec4 Paint() { return texture(picture, uv) * color; }";

// With blending for premultiplied colours, a glow of 1 takes the alpha to 0, so nothing behind is
// dimmed and the colour is purely added.
constexpr char FragmentMain[] = R"(
void main() {
  result = Paint();
  result.a *= 1.0 - glow;
}
)";

/// Of a shader or a program that has failed.
std::runtime_error Failure(const std::string& name, unsigned failed) {
  // The log has to be read before the object is deleted. A longer one is cut to fit, with its
  // closing zero.
  char log[1000] = "";
  const bool isShader = glIsShader(failed);
  (isShader ? glGetShaderInfoLog : glGetProgramInfoLog)(failed, sizeof(log), nullptr, log);
  (isShader ? glDeleteShader : glDeleteProgram)(failed);
  return std::runtime_error(name + ": " + log);
}

unsigned Compile(GLenum kind, const std::string& text, const std::string& name) {
  const unsigned shader = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  int good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (!good) throw Failure(name, shader);
  return shader;
}

unsigned Link(const std::string& name, const std::string& fragmentText) {
  const unsigned fragment = Compile(GL_FRAGMENT_SHADER, fragmentText, name);
  const unsigned vertex = Compile(GL_VERTEX_SHADER, VertexText, name);
  const unsigned program = glCreateProgram();
  glAttachShader(program, vertex);
  glAttachShader(program, fragment);
  glLinkProgram(program);
  // Attached shaders are only marked here; GL frees them together with the program.
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  int good = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &good);
  if (!good) throw Failure(name, program);
  return program;
}

std::vector<const Shader*>& Shaders() {
  // Made at the first call, so shaders that are globals in other files can register in whatever
  // order they are constructed, and can still remove themselves at exit.
  static std::vector<const Shader*> shaders;
  return shaders;
}

}

Shader::Shader(std::string name, std::vector<Parameter> parameters, std::string paint)
    : m_Name(std::move(name)), m_Parameters(std::move(parameters)), m_Paint(std::move(paint)) {
  Shaders().push_back(this);
}

Shader::~Shader() {
  std::erase(Shaders(), this);
  // After a change of context the old number may belong to some other program, so it is left
  // alone.
  if (m_Program && m_Context == Window::Context()) glDeleteProgram(m_Program);
}

const std::vector<const Shader*>& Shader::All() { return Shaders(); }

const Shader* Shader::Find(std::string_view name) {
  for (const Shader* shader : Shaders())
    if (shader->m_Name == name) return shader;
  return nullptr;
}

const Shader& Shader::Ordinary() {
  static const Shader ordinary("Picture",
                               {{"_TextureAlpha", 1.0f},
                                {"_AddColor", Vector4(0, 0, 0, 0)},
                                {"_MaskFade", 0.0f},
                                {"_MaskColor", Vector4(1, 0.1f, 0.1f, 1)}},
                               R"(
vec4 Paint() {
  vec4 c = texture(picture, uv) * color;
  c.rgb = mix(c.rgb + _AddColor.rgb * c.a, _MaskColor.rgb * c.a, _MaskFade * _MaskColor.a);
  return c * _TextureAlpha;
}
)");
  return ordinary;
}

void Shader::Build() const {
  // Noted before linking, so that a failed build isn't tried again at each Use.
  m_Context = Window::Context();
  m_Places.assign(m_Parameters.size(), -1);  // nothing is drawn by one that can't be linked
  std::string text = FragmentText;
  for (const auto& [name, value] : m_Parameters) {
    // Indexed by the alternative that the value holds, so the order must be that of ShaderValue. A
    // Vector2 has index 1 and gives "uniform vec2 _Wind;".
    constexpr const char* types[] = {"float ", "vec2 ", "vec4 ", "sampler2D "};
    text.append("uniform ").append(types[value.index()]).append(name).append(";\n");
  }
  if (!Guard("shader", [&] { m_Program = Link(m_Name, text + m_Paint + FragmentMain); }))
    m_Program = Link(m_Name, text + PlainPaint + FragmentMain);

  // A uniform that the program doesn't use has location -1, which glUniform calls silently ignore.
  m_ToScreen = glGetUniformLocation(m_Program, "toScreen");
  for (size_t i = 0; i < m_Places.size(); ++i)
    m_Places[i] = glGetUniformLocation(m_Program, m_Parameters[i].name.c_str());
}

void Shader::Use(std::span<const ShaderValue> values, const Matrix& toScreen) const {
  if (m_Context != Window::Context()) Build();
  glUseProgram(m_Program);
  glUniformMatrix4fv(m_ToScreen, 1, false, &toScreen[0][0]);
  int unit = 0;  // unit 0 has the picture
  for (size_t i = 0; i < values.size(); ++i) {
    const int place = m_Places[i];
    if (const auto* number = std::get_if<float>(&values[i])) {
      glUniform1f(place, *number);
    } else if (const auto* two = std::get_if<Vector2>(&values[i])) {
      glUniform2f(place, two->x, two->y);
    } else if (const auto* four = std::get_if<Vector4>(&values[i])) {
      glUniform4f(place, four->x, four->y, four->z, four->w);
    } else if (const auto& texture = std::get<std::shared_ptr<Texture>>(values[i])) {
      // Only textures that are set take a unit: a texture, a number, an empty texture and another
      // texture get units 1, none, 0 and 2.
      texture->Bind(++unit);
      glUniform1i(place, unit);
    } else {
      glUniform1i(place, 0);  // or it would keep its last texture, which may be the one that is drawn to now
    }
  }
}

// Only the address of the shader is kept, so it must outlive the material; m_Loaded sees to that
// for one from a file.
Material::Material(const Shader& shader) : m_Shader(&shader) {
  for (const auto& parameter : shader.Parameters()) m_Values.push_back(parameter.value);
}

int Material::Find(std::string_view parameter) const {
  const auto& all = m_Shader->Parameters();
  for (size_t i = 0; i < all.size(); ++i)
    if (all[i].name == parameter) return int(i);
  return -1;
}

void Material::Set(std::string_view parameter, const ShaderValue& value) {
  const int place = Find(parameter);
  // A value of another kind is ignored too, so each entry keeps the type that its uniform was
  // declared with.
  if (place >= 0 && m_Values[size_t(place)].index() == value.index()) m_Values[size_t(place)] = value;
}
