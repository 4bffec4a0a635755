#include <map>
#include <set>

#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tree/TreeAsset.h"
#include "game/actors/ActorParm.h"
#include "game/actors/CharacterBaseData.h"
#include "game/devtools/check/ContentCheck.h"
#include "game/tables/BaseDataMananger.h"

// A tree that doesn't load is a motionless monster. One that does may still name a clip that its monster doesn't have,
// or a variable that nobody else knows.

namespace {

/// Those that the game gives to a tree, or writes as it runs.
const std::set<std::string_view> GivenVariables = {
    "MC",           "MyPlayer",     "IntoFightName", "IdleName",      "SummonCD",  "DefTime",   "SightRange",
    "AttackRangeX", "AttackRangeY", "GuardRange",    "AttackSuccess", "ATKChange", "HasShield", "isRaging"};

class TreeCheck {
 public:
  void Run() {
    for (const auto& [who, record] : CharacterRecords())
      for (const std::string& tree : {record->AIFile(), record->AIFile_Hard()})
        if (!tree.empty() && !Assets::Load<TextAsset>("BehaviorTree/" + tree))
          Log::Error("Config/CharacterParam.xml: {} has no tree {}", who, tree);
        else
          m_Players[tree].push_back(who);
    for (const auto& tree : Assets::Texts("BehaviorTree"))
      if (Assets::Load<TreeAsset>("BehaviorTree/" + tree->name)) Check(*tree);  // or else it is logged why not
  }

 private:
  void Check(const TextAsset& tree) const {
    const XmlFile file("BehaviorTree/" + tree.name + ".xml", tree.text);
    std::set<std::string_view> declared;
    std::map<std::string_view, std::vector<pugi::xml_node>> used;
    for (const auto found : file.Root().select_nodes("descendant::*")) {
      const pugi::xml_node node = found.node();
      const bool isVariable = node.name() == std::string_view("var");
      if (isVariable) declared.insert(node.attribute("name").value());
      for (const auto attribute : node.attributes()) {
        const std::string_view name = attribute.name(), value = attribute.value();
        if (value.starts_with('$') || value.starts_with('@'))
          used[value.substr(1)].push_back(node);
        else if (!isVariable && (name == "name" || name == "attackName"))
          CheckClip(tree.name, PlaceOf(file, node), value);
      }
    }
    for (const auto& [name, nodes] : used)
      if (nodes.size() == 1 && !declared.contains(name) && !GivenVariables.contains(name))
        Log::Error("{}nobody else knows the variable {}", PlaceOf(file, nodes[0]), name);
  }

  /// Drills give their trees to monsters that have others: then anybody's clip will do. A figure that doesn't load may
  /// have it.
  void CheckClip(const std::string& tree, const std::string& place, std::string_view clip) const {
    const auto has = [&](const std::string& who) {
      const auto figure = FigureOf(who);
      return !figure || figure->FindClip(clip);
    };
    const auto players = m_Players.find(tree);
    if (players == m_Players.end()) {
      const auto all = CharacterRecords();
      if (!all.empty() && !std::ranges::any_of(all, has, &CharacterRecord::first))
        Log::Error("{}no clip {}", place, clip);
      return;
    }
    for (const std::string& who : players->second)
      if (!has(who)) Log::Error("{}{} has no clip {}", place, who, clip);
  }

  std::map<std::string, std::vector<std::string>> m_Players;  // who has a tree
};

}

void CheckTrees() { TreeCheck().Run(); }
