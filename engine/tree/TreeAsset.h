#pragma once
#include <memory>
#include <string>

#include "engine/base/Fields.h"

class BehaviorTree;
class TreeRun;
struct AssetFile;

/// A behaviour tree as a file has it:
///
///   <tree name="Guard">
///     <var name="Ready" type="bool" value="true"/>              a variable: bool, int, float, string, vector2,
///                                                               vector3, transform, object and what the game adds
///     <Selector>
///       <Sequence abort="lower">                                a node (Nodes.h) with others below it
///         <OnEvent event="Noise" value1="$Place"/>
///         <MoveTowards TargetVec="$Place" isWalk="false"/>      a task: its class, its fields
///       </Sequence>
///       <Wait waitTime="2" label="stand about"/>                its name in lists of active tasks
///     </Selector>
///   </tree>
///
/// A shared field is a value, "$Name" for a variable or "@Name" for a global one; a variable that no <var> declares
/// takes its kind from there. "#id" is the task with this id.
///
/// A tree may be another one that begins with other values. That one has the tasks, and can't be like a third:
///
///   <tree name="SleepyGuard" like="BehaviorTree/Guard"><var name="Ready" type="bool" value="false"/></tree>
class TreeAsset {
 public:
  TreeAsset(std::string path, std::string text) : m_File(std::move(path), std::move(text)) {}

  std::shared_ptr<TreeRun> Copy(BehaviorTree* owner) const;

  /// Throws when anything in the file is unknown.
  static std::shared_ptr<TreeAsset> Read(const AssetFile& file);

 private:
  XmlFile m_File;
  std::unique_ptr<XmlFile> m_Like;  // which has the tasks, if this file has none
};
