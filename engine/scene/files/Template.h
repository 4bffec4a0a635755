#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/files/Assets.h"

class Object;

/// A tree of objects that stands ready to be copied into the scene, read from a file:
///
///   <object name="Gate" layer="Trigger" position="39,1,0">
///     <BoxCollider size="1,4" offset="0,2" trigger="true"/>      a component: its class, its fields
///     <SceneTrigger ID="301" m_Icon="Sign/icon"/>                a reference: the path of an object in this file
///     <object name="Sign" active="false"/>
///     <object name="J" template="UI/Parts/Prompt">               another template, with changes at a path
///       <at path="str"><LocalizeText m_LocalizeKey="save_J"/></at>
///     </object>
///   </object>
///
/// Objects take active, layer, tag, position, rotation, scale and, as widgets, rect="left top 40,-30 400x24"
/// (RectPlace.h tells more). A scene file holds several such trees in a <scene>.
class Template {
 public:
  ~Template();

  /// A copy in the scene, called like the template plus "(Clone)". It wakes when it is complete.
  Object* Instantiate(Object* parent = nullptr) const;

  /// The tree itself, which sleeps: to read from, without a copy.
  const Object& Root() const { return *m_Roots.front(); }
  const std::vector<Object*>& Roots() const { return m_Roots; }

  static std::shared_ptr<Template> Read(const AssetFile& file);

 private:
  friend class Scenes;
  class Builder;
  void Enter() const;  // all its trees, as the new scene

  std::vector<Object*> m_Roots;
};
