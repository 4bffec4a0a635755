/*
 * Builds a bullet's data from its XML element. With "like", ReadXML first reads the model into the
 * same object, and that one its own model, so each level overwrites only what it states. Effects
 * are matched in order with the inherited ones and either change one or are put in as new.
 * Attributes does the reading of single values and knows whether a missing one may keep what was
 * inherited.
 */
#include "game/combat/BulletBaseData.h"

#include <fmt/format.h>

#include "game/combat/SuppressRule.h"
#include "game/core/Util.h"

namespace {

/// The attributes of one element. One that doesn't read as what is asked for is an error with its line.
struct Attributes {
  const XmlFile& file;
  pugi::xml_node node;
  bool hasModel = false;  // whatever is left out stays as it is

  template <class T>
  void Need(const char* name, T& value) const {
    // An effect that changes an inherited one may leave out even what is otherwise required.
    if (hasModel && !node.attribute(name)) return;
    const char* text = file.Need(node, name);
    if constexpr (NamedEnum<T>)
      value = ToolBox::GetEnumByValue<T>(text);
    else if (!FromText(text, value))
      file.Fail(node, fmt::format("{} can't be \"{}\"", name, text));
  }
  template <class T>
  void May(const char* name, T& value) const {
    // What is there goes through Need, so an optional attribute with a bad value is still an
    // error.
    if (node.attribute(name)) Need(name, value);
  }
  /// A truth that is written as a number.
  void Flag(const char* name, bool& value) const {
    // Starts from the present value, so a missing attribute changes nothing. Every number but 0 is
    // true.
    int number = value;
    May(name, number);
    value = number != 0;
  }
  /// All of them as the arguments of a script line.
  void Arguments(std::string& line, std::initializer_list<const char*> names) const {
    // The inherited line without its brackets, cut into its arguments. If it is "(4,2,0.3,1)" and
    // the element says only times="3", the new line is "(4,3,0.3,1)".
    const std::string before = hasModel ? line.substr(1, line.size() - 2) : "";
    const auto model = Split(before, ',');
    std::string arguments;
    for (size_t i = 0; const char* name : names) {
      // If the inherited line has fewer arguments than there are names, its last one stands in for
      // the rest.
      std::string argument(model[std::min(i++, model.size() - 1)]);
      Need(name, argument);
      arguments += (arguments.empty() ? "" : ",") + argument;
    }
    line = "(" + arguments + ")";
  }
};

// Pairs up the numbers: "0,0,10,0,10,20" gives (0,0), (10,0) and (10,20). A last number without a
// partner is left out.
std::vector<Vector2> ReadPoints(const Attributes& from) {
  std::vector<int> numbers;
  for (const auto piece : Split(from.file.Need(from.node, "points"), ','))
    if (!FromText(piece, numbers.emplace_back())) from.file.Fail(from.node, "points are whole numbers");
  std::vector<Vector2> points;
  for (size_t i = 0; i + 1 < numbers.size(); i += 2) points.emplace_back(numbers[i], numbers[i + 1]);
  return points;
}

// Starts from defaults and not from the model, so a bullet with its own "physics" inherits nothing
// of the model's and must give the shape and its measures again.
BulletBaseData::PhysicalData ReadPhysics(const Attributes& from) {
  BulletBaseData::PhysicalData data;
  from.Need("shape", data.Shape);
  if (data.Shape == EPhysicsShape::circle) from.Need("r", data.R);
  if (data.Shape == EPhysicsShape::polygon) data.Points = ReadPoints(from);
  if (data.Shape == EPhysicsShape::rect) {
    from.Need("w", data.Wide);
    from.Need("h", data.Height);
  }
  // A static body ends here and keeps zero for speed, density and the rest. Any other word makes
  // it dynamic.
  if (std::string_view(from.file.Need(from.node, "rigid")) == "static") return data;
  data.Rigibody = BulletBaseData::b2_dynamicBody;
  from.May("speed", data.Speed);
  from.May("angle", data.Angle);
  from.May("gravityScale", data.GravityScale);
  from.Flag("fixRotate", data.FixRotate);
  from.May("density", data.Density);
  return data;
}

/// Of two attributes for one field the later one wins.
void ReadSuppress(const Attributes& from, BulletBaseData::SBulletEffectParam& effect) {
  // SubType is a plain int that serves several types of effect, so it passes through EHurt to be
  // read by name and to keep the inherited reaction when none is given.
  EHurt reaction = EHurt(effect.SubType);
  from.Need("suppressType", reaction);
  effect.SubType = int(reaction);
  from.May("h", effect.H);
  from.May("distance", effect.Distance);
  from.May("closeMinDistance", effect.CloseMinDistance);
  from.May("value", effect.Value);
  from.May("moveToFaceDirection", effect.B1);
  from.May("flyChange", effect.B2);
  from.May("hitProtect", effect.HitProtect);
  from.May("angle", effect.Angle);
  from.May("pose", effect.IsPose);
  from.May("speed", effect.Speed);
  from.May("time", effect.Time);
  from.May("slot", effect.Slot);
  from.May("pointX", effect.Point.x);
  from.May("pointY", effect.Point.y);
  from.May("passWall", effect.PassWall);
  from.May("hitTime", effect.HitTime);
  from.May("shakeH", effect.Str);
  from.May("minDistance", effect.MinDistance);
  from.May("flyTime", effect.FlyTime);
  // Shares its field with "speed" above, as "flyCurves" does with "shakeH". The order of these
  // lines decides, not that of the XML: speed="3" and ySpeed="5" leave 5 either way round.
  from.May("ySpeed", effect.Speed);
  from.May("flyCurves", effect.Str);
}

using Effect = BulletBaseData::SBulletEffectParam;

// Fills the fields that the type uses. Several are shared under other names, such as P, B1 and
// Speed, so whoever reads them has to look at the type first.
void ReadEffect(const Attributes& from, Effect& effect) {
  using enum EBulletEffect;
  from.Need("type", effect.Type);
  from.May("targets", effect.CollideGroup);
  switch (effect.Type) {
    case normalDamage:
    case realDamage:
      from.Need("damage", effect.Damage);
      from.May("decline", effect.Decline);
      from.May("min", effect.DeclineMin);
      from.May("hitProtect", effect.HitProtect);
      from.May("lv", effect.Lv);
      break;
    case addBuff:
      from.Need("buffId", effect.BuffId);
      from.May("time", effect.Time);
      // Kept in Speed, which has no other use for this type.
      from.May("spaceTime", effect.Speed);
      from.May("lv", effect.Lv);
      break;
    case fastGame:
      from.Need("time", effect.P[0]);
      from.Need("delayTime", effect.P[1]);
      from.Need("timeScale", effect.P[2]);
      break;
    case disappear:
      from.Need("deadCollide", effect.DeadCollide);
      break;
    case shadowBloodFetterDamage:
      from.Need("damage", effect.Damage);
      from.Need("HPCondition", effect.HPCondition);
      from.Need("EXTDamage", effect.EXTDamage);
      from.Need("decline", effect.Decline);
      break;
    case floating:
      from.Need("level", effect.Lv);
      break;
    case suppress:
      ReadSuppress(from, effect);
      break;
    case breakDefence:
      // Only for a new effect; otherwise these defaults would overwrite what the model says before
      // the attributes are read.
      if (!from.hasModel) {
        effect.Value = 5;
        effect.P = {50, 0.5f};
      }
      from.May("value", effect.Value);
      from.May("backDistance", effect.P[0]);
      from.May("time", effect.P[1]);
      break;
    case destroyShield:
    case destroyDef:
      if (!from.hasModel) effect.Value = 1;
      from.May("value", effect.Value);
      break;
    case tow:
    case attract:
    case magnet:
      from.May("speed", effect.Speed);
      from.Need("time", effect.Time);
      from.May("pointX", effect.Point.x);
      from.May("pointY", effect.Point.y);
      from.May("slot", effect.Slot);
      from.May("autoStop", effect.B1);
      from.May("passWall", effect.B2);
      break;
    case poseHit:
      from.Need("time", effect.Time);
      from.Need("shakeH", effect.Str);
      break;
    case shakeH:
      from.Need("time", effect.P[0]);
      break;
    case cameraShake:
    case cameraShakeBySwing:
      // Kept as one line of text and not as numbers, so an inherited one has to be taken apart to
      // change a single argument.
      from.Arguments(effect.Str, {"amplitude", "times", "time", "reduction"});
      break;
    case cameraScale:
      from.Arguments(effect.Str, {"scale", "time", "delayTime", "restoreTime"});
      break;
    case playSpineEffect:
      from.Need("Id", effect.Str);
      from.May("isfront", effect.B1);
      break;
    case playAudioEffect:
      from.Need("Id", effect.Str);
      break;
    case addBullet:
      from.Need("script", effect.Script);
      from.Need("str", effect.Str);
      from.Need("counts", effect.Times);
      break;
    default:
      break;
  }
}

/// Whether an element changes this effect of its bullet's model.
bool Changes(const Attributes& from, const Effect& effect) {
  // Takes over the group of the effect it is compared with, so an element without "targets" fits
  // any group. One that names another group doesn't fit and becomes a new effect, so the targets
  // of an inherited one can't be changed.
  Effect stated{.CollideGroup = effect.CollideGroup};
  from.Need("type", stated.Type);
  from.May("targets", stated.CollideGroup);
  // Not taken over: left out, it counts as false. To change an effect that has it set, the element
  // must say so again.
  if (stated.Type == EBulletEffect::suppress) from.May("flyChange", stated.B2);
  return stated.Type == effect.Type && stated.CollideGroup == effect.CollideGroup &&
         (stated.Type != EBulletEffect::suppress || stated.B2 == effect.B2);
}

/// Into those that the model has, if there is one. They are walked in their order, so what is new follows the one that
/// was written before it.
void ReadEffects(const XmlFile& file, pugi::xml_node bullet, std::vector<Effect>& effects) {
  // Where the search for the next element starts. With damage, suppress and addBuff inherited, an
  // element for suppress moves it to addBuff; a sound after that finds no match and goes in before
  // addBuff. An element for damage would now be new as well, because the search never goes back.
  auto next = effects.begin();
  for (const auto node : bullet.children("effect")) {
    Attributes from{file, node};
    const auto model = std::find_if(next, effects.end(), [&](const Effect& effect) { return Changes(from, effect); });
    from.hasModel = model != effects.end();
    // The insertion may move the whole list, so from here on only the iterator it returns is used.
    const auto effect = from.hasModel ? model : effects.insert(next, Effect());
    ReadEffect(from, *effect);
    next = effect + 1;
  }
}

/// Only one above, so that no circle can close.
pugi::xml_node Model(const XmlFile& file, pugi::xml_node bullet) {
  // As a view, so that the comparison below is of the text and not of two pointers. The search
  // goes upwards, so of several bullets with this id the nearest wins.
  const std::string_view id = bullet.attribute("like").value();
  for (auto above = bullet.previous_sibling("bullet"); above; above = above.previous_sibling("bullet"))
    if (above.attribute("id").value() == id) return above;
  file.Fail(bullet, fmt::format("it is like {}, but no bullet above is called so", id));
}

}

void BulletBaseData::ReadXML(const XmlFile& file, pugi::xml_node node) {
  // Must come first, as all that follows overwrites it. The model's id is replaced too, since the
  // next lines require one of the bullet itself.
  if (node.attribute("like")) ReadXML(file, Model(file, node));
  const Attributes from{file, node};
  from.Need("id", m_iID);
  from.May("disappearTime", m_DisappearTime);
  from.May("weapon", m_weaponType);
  from.May("distance", m_Distance);
  from.Flag("follow", m_bFollow);
  from.Flag("destroyOnOver", m_bDestroyOnOver);
  from.May("attach", m_bAttach);
  from.May("control", m_bControl);
  from.May("hitGround", m_bHitGround);
  from.May("tag", m_bTag);
  // The field holds the opposite of the attribute, so it is turned round before and after the
  // reading; without the attribute it stays as inherited.
  bool noRebound = !m_bRebound;
  from.May("noRebound", noRebound);
  m_bRebound = !noRebound;
  from.May("ignoreSuperArmor", m_ignoreSuperArmor);
  from.May("attackUp", m_AttackUp);
  from.May("ignoreInvincible", m_IgnoreInvincible);

  // Without this element the model's physics stay.
  if (const auto physics = node.child("physics")) m_PhysicalData = ReadPhysics({file, physics});
  ReadEffects(file, node, m_EffectParam);
}
