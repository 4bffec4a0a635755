/*
 * Turns an XML file into a tree of objects, or several for a scene, and copies such trees into the
 * running scene. Builder creates objects and components in the order of the file, while references
 * are put aside as links. These run once the whole tree stands, so a reference may point to an
 * object further down. Nested templates are loaded on the way and copied in, and later nodes
 * change the copy. The Template owns its roots until its destructor destroys them; what enters the
 * scene is a copy.
 */
#include "engine/scene/files/Template.h"

#include <algorithm>
#include <map>

#include "engine/base/Fields.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"

namespace {

const bool templateRegistered = Assets::Kind<Template>({".xml"}, Template::Read);

/// Paths of the templates that are being read, for one that contains itself.
std::vector<std::string> s_Reading;

// The destructor takes the path off again however Read ends, by return or by exception. A path
// left behind would make a later file that uses this template look like a circle.
struct Reading {
  explicit Reading(const std::string& path) { s_Reading.push_back(path); }
  ~Reading() { s_Reading.pop_back(); }
};

/// Where paths from the top of the file begin: the objects of the scene whose references are being tied.
const std::vector<Object*>* s_SceneRoots = nullptr;

}

class Template::Builder {
 public:
  Builder(const XmlFile& file, Template& result) : m_File(file), m_Result(result) {}

  void Build() {
    const auto top = m_File.Root();
    if (top.name() == std::string_view("object")) {
      Add(top, nullptr);
    } else if (top.name() == std::string_view("scene")) {
      if (!top.first_child()) m_File.Fail(top, "a scene is made of objects");
      for (const auto node : top.children()) {
        if (node.name() != std::string_view("object")) m_File.Fail(node, "a scene is made of objects");
        Add(node, nullptr);
      }
    } else {
      m_File.Fail(top, "neither an object nor a scene");
    }
    // Set right before the links run, because nested templates loaded during Add have left their
    // own value here. Links look up paths with a leading slash through it.
    s_SceneRoots = top.name() == std::string_view("scene") ? &m_Result.m_Roots : nullptr;
    for (const auto& link : m_Links) link();
  }

 private:
  void Add(pugi::xml_node node, Object* parent) {
    const std::string name = m_File.Need(node, "name");
    Object* object = nullptr;
    if (const auto other = node.attribute("template")) {
      // If A uses B and B uses A, both paths are on the list when B's node names A, so it stops
      // here instead of loading without end.
      for (const auto& path : s_Reading)
        if (path == other.value()) m_File.Fail(node, path + " contains itself");
      const auto base = Assets::Load<Template>(other.value());
      if (!base) m_File.Fail(node, std::string("there is no template ") + other.value());
      // Takes the first tree of the other file and gives it the name from this node.
      object = Object::Copy({base->m_Roots.front()}).front();
      object->m_Name = name;
    } else {
      object = new Object(name);
    }
    // The object joins the tree before its content is read, so that it belongs to the Template
    // already if reading breaks off, and nested objects and paths find their parent.
    object->m_Parent = parent;
    (parent ? parent->m_Children : m_Result.m_Roots).push_back(object);
    ReadObject(node, *object);
  }

  void ReadObject(pugi::xml_node node, Object& object) {
    for (const auto attribute : node.attributes()) ReadAttribute(node, attribute, object);
    std::map<std::string_view, size_t> counts;  // the second of a class changes the second one there is
    // Components that were there before this node's children, such as those from a copied
    // template. With two BoxColliders in the template and three in this node, the first two change
    // the existing ones by number and the third is attached.
    const size_t given = object.m_Components.size();
    for (const auto child : node.children()) {
      const std::string_view name = child.name();
      if (name == "object") {
        Add(child, &object);
      } else if (name == "at") {
        // Reaches objects of the copied template, but those of this file only if they stand above
        // this node.
        Object* place = object.TryChild(m_File.Need(child, "path"));
        if (!place) m_File.Fail(child, std::string("there is no object ") + child.attribute("path").value());
        ReadObject(child, *place);
      } else {
        const ClassInfo* type = ClassInfo::Find(name);
        if (!type) m_File.Fail(child, "there is no component " + std::string(name));
        ReadComponent(child, FindOrAttach(object, *type, counts[name]++, given));
      }
    }
  }

  static Component& FindOrAttach(Object& object, const ClassInfo& type, size_t number, size_t given) {
    for (size_t i = 0; i < given; ++i)
      if (&object.m_Components[i]->Class() == &type && number-- == 0) return *object.m_Components[i];
    return *object.Attach(type);
  }

  void ReadComponent(pugi::xml_node node, Component& component) {
    FieldReader reader(m_File, node, FieldReader::Names::Strict);
    // References go to m_Links instead of being followed now, and their paths start from this
    // component's object.
    reader.m_Later = &m_Links;
    reader.m_Component = &component;
    bool enabled = component.Enabled();
    reader("enabled", enabled);
    if (!enabled) component.SetEnabled(false);
    component.Class().read(component, reader);
    // Asked when the plain fields are in; references are not tied yet at this point.
    if (const std::string flaw = component.Flaw(); !flaw.empty()) m_File.Fail(node, flaw);
  }

  template <class T>
  void Take(pugi::xml_node node, pugi::xml_attribute attribute, T& value) {
    if (!FromText(attribute.value(), value))
      m_File.Fail(node, std::string(attribute.name()) + " cannot be \"" + attribute.value() + "\"");
  }

  void ReadAttribute(pugi::xml_node node, pugi::xml_attribute attribute, Object& object) {
    const std::string_view name = attribute.name();
    if (name == "active") {
      Take(node, attribute, object.m_Active);
    } else if (name == "tag") {
      object.m_Tag = attribute.value();
    } else if (name == "layer") {
      object.m_Layer = Layers::Number(attribute.value());
      if (object.m_Layer < 0) m_File.Fail(node, std::string("there is no layer ") + attribute.value());
    } else if (name == "position") {
      Take(node, attribute, object.m_Position);
      // A rect that is there already moves along. A rect attribute that comes later starts afresh.
      if (object.m_Rect) object.m_Rect->position = object.m_Position;
    } else if (name == "rotation") {
      // A single number sets z and leaves x and y as they are; other text has to be a whole
      // vector.
      if (!FromText(attribute.value(), object.m_Rotation.z)) Take(node, attribute, object.m_Rotation);
    } else if (name == "scale") {
      float all = 1;
      // "2" gives 2,2,2, and "0" gives 0,0,1, since a z of 0 is replaced by 1 below.
      object.m_Scale = {1, 1, 1};
      if (FromText(attribute.value(), all))
        object.m_Scale = {all, all, all};
      else
        Take(node, attribute, object.m_Scale);
      if (object.m_Scale.z == 0) object.m_Scale.z = 1;
    } else if (name == "rect") {
      object.m_Rect = std::make_unique<RectPlace>();
      // Name, template and path are let through without effect, as Add and the "at" branch read
      // them.
      Take(node, attribute, *object.m_Rect);
    } else if (name != "name" && name != "template" && name != "path") {
      m_File.Fail(node, "objects have no " + std::string(name));
    }
  }

  const XmlFile& m_File;
  Template& m_Result;
  std::vector<std::function<void()>> m_Links;
};

std::shared_ptr<Template> Template::Read(const AssetFile& file) {
  const Reading reading(file.path);
  // Links keep a reference to this file for their error messages, so Build has to run them before
  // it returns.
  const XmlFile xml(file.file.string(), file.Text());
  auto result = std::make_shared<Template>();
  Builder(xml, *result).Build();
  return result;
}

Template::~Template() {
  for (Object* root : m_Roots) root->Destroy();
}

Object* Template::Instantiate(Object* parent) const { return Root().Clone(parent); }

void Template::Enter() const {
  // In two passes: each copy has joined before the first is refreshed, so no Refresh runs while
  // other trees are still missing.
  const auto copies = Object::Copy(m_Roots);
  for (Object* copy : copies) copy->Join(nullptr);
  for (Object* copy : copies) copy->Refresh();
}

// --- references in files

namespace {

/// The object at a path, seen from another one; none when there is none.
Object* Walk(Object& from, std::string_view path) {
  Object* object = &from;
  if (path.starts_with('/')) {
    path.remove_prefix(1);
    while (object->Parent()) object = object->Parent();
    // In a scene the first name picks one of the roots: "/Gate/Sign" finds the root Gate and goes
    // on with "Sign". In a file with a single object, "/Sign" is a child of that object.
    if (s_SceneRoots) {
      const size_t slash = path.find('/');
      const auto named = [&](const Object* root) { return root->Name() == path.substr(0, slash); };
      const auto root = std::find_if(s_SceneRoots->begin(), s_SceneRoots->end(), named);
      if (root == s_SceneRoots->end()) return nullptr;
      object = *root;
      path.remove_prefix(slash == path.npos ? path.size() : slash + 1);
    }
  }
  // An empty path is the object itself. Going above the top with ".." ends the loop with none.
  while (object && !path.empty()) {
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    object = name == ".." ? object->Parent() : name == "." ? object : object->TryChild(name);
    path.remove_prefix(slash == path.npos ? path.size() : slash + 1);
  }
  return object;
}

Component* Pick(const Object& object, std::string_view name) {
  int number = 0;
  // "BoxCollider[1]" is the second BoxCollider, counted from 0; without brackets it is the first.
  // Brackets that hold no number find nothing.
  if (const size_t bracket = name.find('['); bracket != name.npos) {
    if (!name.ends_with(']') || !FromText(name.substr(bracket + 1, name.size() - bracket - 2), number)) return nullptr;
    name = name.substr(0, bracket);
  }
  for (Component* component : object.Components())
    if (component->Class().name == name && number-- == 0) return component;
  return nullptr;
}

}

// Puts off a reference such as "../MC:Skeleton", the path of an object and, after a colon, the
// class of a component there. An empty path leaves the field as it is. The link owns copies of
// path and take, because it runs after the caller has returned; take gets no component when there
// is no colon, and answers whether the target fits.
void ReadLink(FieldReader& reader, std::string_view path, const std::function<bool(Object*, Component*)>& take) {
  if (path.empty()) return;
  if (!reader.m_Later) reader.Fail("references have no place here");
  reader.m_Later->push_back(
      [&file = reader.File(), node = reader.Node(), from = reader.m_Component, path = std::string(path), take] {
        const size_t colon = path.find(':');
        Object* object = Walk(from->Self(), std::string_view(path).substr(0, colon));
        Component* component = object && colon != path.npos ? Pick(*object, path.substr(colon + 1)) : nullptr;
        if (!object || (colon != path.npos && !component) || !take(object, component))
          file.Fail(node, "\"" + path + "\" leads to nothing that fits");
      });
}
