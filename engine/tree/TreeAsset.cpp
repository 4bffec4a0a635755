/*
 * Reads trees from XML and builds a separate TreeRun, with its own tasks and variables, for each
 * owner. Read parses the file, and the one it is "like", and Copy then walks them with a
 * TreeBuilder every time a run is wanted. Variables live in TreeVariables by name; task fields
 * bind to them while the builder reads. Links between tasks are gathered on the way and resolved
 * when the whole tree stands.
 */
#include "engine/tree/TreeAsset.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Engine.h"
#include "engine/scene/files/Assets.h"
#include "engine/tree/Nodes.h"
#include "engine/tree/TreeRun.h"

TREE_VARIABLE(bool, bool);
TREE_VARIABLE(int, int);
TREE_VARIABLE(float, float);
TREE_VARIABLE(string, std::string);
TREE_VARIABLE(vector2, Vector2);
TREE_VARIABLE(vector3, Vector3);
// This and the next hold the same C++ type, so a value of one can be taken by the other.
TREE_VARIABLE(transform, Ref<Object>);
TREE_VARIABLE(object, Ref<Object>);

static const bool treeAssetRegistered = Assets::Kind<TreeAsset>({".xml"}, TreeAsset::Read);

class TreeBuilder {
 public:
  // The link readers get only a FieldReader and reach the tree through s_Current. The destructor
  // sets it to null, not to an earlier builder, so builders must not nest.
  TreeBuilder(const XmlFile& file, TreeRun& run) : m_File(file), m_Run(run) { s_Current = this; }
  ~TreeBuilder() { s_Current = nullptr; }
  static inline TreeBuilder* s_Current = nullptr;

  void Build() {
    const auto top = m_File.Root();
    if (top.name() != std::string_view("tree")) m_File.Fail(top, "no tree");
    // This also refuses "like": a tree that others are like can't itself be like another.
    for (const auto attribute : top.attributes())
      if (attribute.name() != std::string_view("name"))
        m_File.Fail(top, std::string("trees have no ") + attribute.name());
    for (const auto node : top.children()) {
      if (node.type() != pugi::node_element) continue;
      if (node.name() == std::string_view("var"))
        Declare(node);
      else if (m_Run.m_Root)
        m_File.Fail(node, "a tree has one root");
      else
        m_Run.m_Root = Add(node, nullptr);
    }
    if (!m_Run.m_Root) m_File.Fail(top, "a tree has one root");
    // Runs last, so a link may name a task that stands further down in the file.
    for (const auto& link : m_Links) link();
  }

  /// The variables of a tree that is like the one that was built.
  void Redeclare() {
    for (const auto node : m_File.Root().children()) {
      if (node.type() != pugi::node_element) continue;
      const std::string_view name = node.attribute("name").value();
      // The old declaration goes first, or Declare would find two variables of that name. The
      // value is then written into the existing variable, so fields bound in Build see it.
      const bool known = std::erase_if(m_Run.m_Declared, [&](const auto& variable) { return variable.first == name; });
      if (node.name() != std::string_view("var") || !known) m_File.Fail(node, "this is no variable of the other tree");
      Declare(node);
    }
  }

  TreeVariables& Variables() { return m_Run.m_Variables; }
  TreeTask* Task(const std::string& id) { return m_Ids[id]; }

 private:
  void Declare(pugi::xml_node node) {
    const std::string name = m_File.Need(node, "name");
    const auto* kind = TreeValueKind::Find(m_File.Need(node, "type"));
    if (!kind) m_File.Fail(node, std::string("there is no kind of variable ") + node.attribute("type").value());
    FieldReader reader(m_File, node, FieldReader::Names::Strict);
    const auto value = kind->read(reader);
    for (const auto& [other, _] : m_Run.m_Declared)
      if (other == name) m_File.Fail(node, "two variables are called " + name);
    m_Run.m_Declared.emplace_back(name, value);
    // A new variable gets a copy, so m_Declared keeps the file's value while the tree changes its
    // own.
    m_Run.m_Variables.Set(name, value);
  }

  std::unique_ptr<TreeTask> Add(pugi::xml_node node, const TreeBranch* parent) {
    const auto type = TreeTaskClass::All().find(std::string_view(node.name()));
    if (type == TreeTaskClass::All().end()) m_File.Fail(node, std::string("there is no task ") + node.name());
    auto task = type->second.make();
    task->m_Run = &m_Run;
    task->m_Label = node.name();
    task->m_HasStart = type->second.hasStart;
    task->m_HasEnd = type->second.hasEnd;
    // Entered before its children are added, so a parent stands ahead of all below it.
    m_Run.m_Tasks.push_back(task.get());

    FieldReader reader(m_File, node, FieldReader::Names::Strict);
    reader.m_Later = &m_Links;
    // Without a label in the file, the element's name stays.
    reader("label", task->m_Label);
    std::string id;
    reader("id", id);
    if (!id.empty() && !m_Ids.emplace(id, task.get()).second) m_File.Fail(node, "two tasks have the id " + id);

    auto* branch = dynamic_cast<TreeBranch*>(task.get());
    if (branch)
      for (const auto child : node.children()) {
        if (child.type() != pugi::node_element) continue;
        // Child elements are tasks, not fields of this one.
        reader.PassOver(child.name());
        branch->m_Children.push_back(Add(child, branch));
      }
    // Read after the children but before Complete, which needs both: a Sequence counts its guards
    // among the children only when m_Abort is set.
    type->second.read(*task, reader);
    if (branch) branch->Complete(reader);
    const auto* sequence = dynamic_cast<const Sequence*>(branch);
    if (sequence && sequence->CutsIn() && !dynamic_cast<const Selector*>(parent))
      m_File.Fail(node, "only below a Selector there are later branches to abort");
    return task;
  }

  const XmlFile& m_File;
  TreeRun& m_Run;
  std::map<std::string, TreeTask*> m_Ids;
  std::vector<std::function<void()>> m_Links;
};

std::shared_ptr<TreeAsset> TreeAsset::Read(const AssetFile& file) {
  auto asset = std::make_shared<TreeAsset>(file.file.string(), file.Text());
  const auto top = asset->m_File.Root();
  if (const std::string like = top.attribute("like").value(); !like.empty()) {
    const auto other = Assets::Load<TextAsset>(like);
    if (!other) asset->m_File.Fail(top, "there is no tree " + like);
    asset->m_Like = std::make_unique<XmlFile>(like, other->text);
  }
  // A trial build without an owner, thrown away at once: errors in tasks, variables and links show
  // on loading, not when an object first takes the tree.
  asset->Copy(nullptr);
  return asset;
}

std::shared_ptr<TreeRun> TreeAsset::Copy(BehaviorTree* owner) const {
  auto run = std::make_shared<TreeRun>(owner);
  // Each builder is a temporary that ends with its statement, so s_Current is free again before
  // the second one begins.
  TreeBuilder(m_Like ? *m_Like : m_File, *run).Build();
  if (m_Like) TreeBuilder(m_File, *run).Redeclare();
  return run;
}

void ReadTaskLink(FieldReader& reader, std::string_view text, const std::function<bool(TreeTask*)>& take) {
  if (!text.starts_with('#')) reader.Fail("\"" + std::string(text) + "\" is no task: #id");
  // The id is copied because text is only a view. The file is held by reference, which is enough
  // as the links run within Build. "#door" looks for the id "door"; for an unknown id, take is
  // given null.
  reader.m_Later->push_back([&file = reader.File(), node = reader.Node(), id = std::string(text.substr(1)), take] {
    if (!take(TreeBuilder::s_Current->Task(id))) file.Fail(node, "#" + id + " is no task that fits");
  });
}

// --- variables

namespace {

// Made on first use, because kinds are registered by static objects whose order across source
// files isn't fixed.
auto& Kinds() {
  static std::map<std::string, TreeValueKind, std::less<>> kinds;
  return kinds;
}

}

bool TreeValueKind::Register(const char* name, TreeValueKind kind) {
  if (!Kinds().emplace(name, kind).second)
    throw std::logic_error(std::string("two kinds of variable are called ") + name);
  return true;
}

const TreeValueKind* TreeValueKind::Find(std::string_view name) {
  const auto found = Kinds().find(name);
  return found == Kinds().end() ? nullptr : &found->second;
}

TreeVariables& TreeVariables::Global() {
  static TreeVariables global;
  // Being static, this registers the clearing once. The map itself lives on until the program
  // exits, but its values are let go at the engine's end.
  static const bool ends = Engine::AtEnd([] { Global().m_Values.clear(); });
  (void)ends;
  return global;
}

// Changes text only when it finds a sign: "$Speed" becomes "Speed", while "5" and an empty text
// stay as they are and give null. "$" needs a living TreeBuilder, "@" doesn't.
TreeVariables* TreeVariables::Named(std::string_view& text) {
  const char sign = text.empty() ? ' ' : text[0];
  if (sign != '$' && sign != '@') return nullptr;
  text.remove_prefix(1);
  return sign == '@' ? &Global() : &TreeBuilder::s_Current->Variables();
}

void TreeVariables::Set(std::string_view name, const std::shared_ptr<TreeValue>& value) {
  const auto found = m_Values.find(name);
  // An existing variable takes the value in place instead of being exchanged, so that fields bound
  // to it stay bound. Its kind is fixed from the start.
  if (found == m_Values.end())
    m_Values.emplace(name, value->Copy());
  else if (!found->second->Take(*value))
    Refuse(name);
}

// No place in a file is known here; the ReadLink of a Shared field catches this and reports it
// with its reader.
void TreeVariables::Refuse(std::string_view name) {
  throw std::runtime_error("the variable " + std::string(name) + " is of another kind");
}
