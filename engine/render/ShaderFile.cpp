/*
 * Loads .glsl files as shaders. Lines that start with "uniform " become parameters, and the others
 * are joined into the text that has Paint(). The declarations are left out of that text because
 * Shader::Build writes its own.
 */
#include "engine/base/Fields.h"
#include "engine/render/Material.h"
#include "engine/scene/files/Assets.h"

namespace {

constexpr std::string_view Uniform = "uniform ";

/// What stands behind the equals sign, or zero.
template <class T>
bool ReadValue(std::string_view text, ShaderValue& value) {
  // "vec2(1, 0)" is cut down to "1, 0", while a plain "0.5" is read whole.
  if (const size_t open = text.find('('); open != text.npos) text = text.substr(open + 1, text.find(')') - open - 1);
  T read(0);
  const bool good = text.empty() || FromText(text, read);
  value = read;
  return good;
}

/// "vec2 _Wind = vec2(1, 0);"
bool ReadParameter(std::string_view line, Shader::Parameter& parameter) {
  // Whatever follows the semicolon is dropped, so a remark may stand there.
  const auto sides = Split(line.substr(0, line.find(';')), '=');
  const auto words = Split(Trim(sides[0]), ' ');
  if (words.size() != 2) return false;
  const std::string_view kind = words[0], value = sides.size() > 1 ? Trim(sides[1]) : "";
  // Begins as an empty texture, which is what a sampler2D keeps; the number kinds replace it.
  parameter = {std::string(words[1]), std::shared_ptr<Texture>()};
  if (kind == "float") return ReadValue<float>(value, parameter.value);
  if (kind == "vec2") return ReadValue<Vector2>(value, parameter.value);
  if (kind == "vec4") return ReadValue<Vector4>(value, parameter.value);
  return kind == "sampler2D";
}

std::shared_ptr<Shader> LoadShader(const AssetFile& asset) {
  const std::string text = asset.Text();
  std::vector<Shader::Parameter> parameters;
  std::string paint = "#line 1\n";  // the compiler counts as the file does
  int number = 0;
  for (const auto line : Split(text, '\n')) {
    ++number;
    if (!line.starts_with(Uniform))
      paint += line;
    else if (!ReadParameter(line.substr(Uniform.size()), parameters.emplace_back()))
      throw ContentError(asset.file.string() + ":" + std::to_string(number) + ": this is no parameter");
    // Added for parameter lines too: they stay as empty lines, so the compiler's line numbers
    // match the file.
    paint += '\n';
  }
  return std::make_shared<Shader>(asset.path, std::move(parameters), std::move(paint));
}

const bool shaderFileRegistered = Assets::Kind<Shader>({".glsl"}, LoadShader);

}
