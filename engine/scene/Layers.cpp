/*
 * Keeps the table of layers, their names and which of them meet. Read fills it from the Layers
 * asset; the other functions only look things up in it.
 */
#include "engine/scene/Layers.h"

#include <array>

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/scene/files/Assets.h"

namespace {

struct Layer {
  std::string name;
  // Bit n is set when this layer meets layer n.
  unsigned meets = 0;
};
std::array<Layer, Layers::Count> s_Layers;

}

int Layers::Number(std::string_view name) {
  // Layers that are not in use have an empty name, so an empty one must not match.
  for (int i = 0; i < Count; ++i)
    if (s_Layers[size_t(i)].name == name && !name.empty()) return i;
  return -1;
}

const std::string& Layers::Name(int number) { return s_Layers.at(size_t(number)).name; }

unsigned Layers::Mask(std::initializer_list<std::string_view> names) {
  unsigned mask = 0;
  for (const auto name : names)
    if (const int number = Number(name); number >= 0) mask |= 1u << number;
  return mask;
}

// Throws when a is out of range; b must be 0 to 31, as it is only a shift.
bool Layers::Meet(int a, int b) { return s_Layers.at(size_t(a)).meets >> b & 1; }

void Layers::Read() {
  s_Layers = {};
  s_Layers[0].name = "Default";
  const auto text = Assets::Load<TextAsset>("Layers");
  if (!text) return;
  Guard("layers", [&] {
    const XmlFile file("Layers.xml", text->text);
    // All names are entered first, so that a layer can meet one that stands further down.
    for (const auto node : file.Root().children("layer")) {
      int number = -1;
      if (!FromText(file.Need(node, "number"), number) || number < 0 || number >= Count)
        file.Fail(node, "a layer's number is 0 to 31");
      s_Layers[size_t(number)].name = file.Need(node, "name");
    }
    for (const auto node : file.Root().children("layer")) {
      const int number = Number(node.attribute("name").value());
      // Also catches a layer whose number a later one has taken, since its name is then gone from
      // the table.
      if (number < 0) file.Fail(node, "a layer has a name, and a number of its own");
      for (const auto name : Split(node.attribute("meets").value(), ',')) {
        if (Trim(name).empty()) continue;
        const int other = Number(Trim(name));
        if (other < 0) file.Fail(node, "there is no layer " + std::string(name));
        // Both sides are marked, so naming it once is enough: if 2 meets 5, layer 2 gets bit 5 and
        // layer 5 gets bit 2.
        s_Layers[size_t(number)].meets |= 1u << other;
        s_Layers[size_t(other)].meets |= 1u << number;
      }
    }
  });
}
