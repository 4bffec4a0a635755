#pragma once
#include <gmock/gmock.h>

#include "engine/scene/Layers.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/ObjStateTags.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/BuffSystem.h"
#include "game/combat/bullets/Bullet.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestGame.h"

/// A floor, the heroine at x 0 looking right, and monsters without a mind. All have 1000 HP and deal 10.
class Arena : public testing::Test {
 protected:
  static constexpr float Floating = 0.05f;  // fighters stand that high above the ground
  static constexpr float FullHP = 1000, Blow = 10;
  static constexpr auto Damage = R"(<effect type="normalDamage" targets="bullet_grenade" damage="1"/>)";

  /// Files of the test's own are written before this.
  void SetUp() override {
    m_Game.Frames(3);
    Object* floor = Object::Create("Ground");
    floor->m_Layer = Layers::Number("Floor");
    floor->Add<EdgeCollider>()->SetPoints({{-50, -0.001f}, {50, -0.001f}});
    She().SetPostion({0, Floating, 0});
    She().ActionPhysicsEx()->EnableGravity(true);
    Level(She());
    m_Game.Frames(20);
    m_Game.m_Errors.clear();
  }

  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static CharacterPropertyData& Values(const Character& who) { return who.Property()->getProperty(); }
  static float Lost(const Character& who) { return FullHP - who.Property()->getCurHP(); }
  static std::vector<Bullet*> Bullets() { return ActorObjectMgr::Instance().Get<Bullet>(); }
  static void Remove(const Actor& actor) { ActorObjectMgr::Instance().Destroy(actor.ActorParm().ID); }
  static void Run(const std::string& line, const ScriptCaller& caller) {
    ScriptMgr::Instance().RunScript(line, caller);
  }

  static void Level(Character& who) {
    Values(who).clear();
    for (const auto& [name, property] : NamesOf(EActorProperty()))
      if (property != EActorProperty::end) Values(who).setValue(property, 0);
    Values(who).setValue(EActorProperty::HP, FullHP);
    Values(who).setValue(EActorProperty::Damage, Blow);
    who.Property()->setCurHP(FullHP);
  }

  /// It has no class, so that blows act on it as their templates say, and never guards by itself.
  Monster& Foe(float x, const char* kind = "QJSwordman") {
    const CharacterBaseData* data = BaseDataMananger::Instance().GetCharacterData(kind);
    Monster& foe = *Monster::CreateMonsterTemp(++m_LastID, data, {x, Floating, 0}, x < 0);
    foe.StartNow();
    foe.AI()->pauseAI(false);
    foe.QuitInvincible();
    foe._suppressMonsterType = foe.Param()._suppressMonsterType = ESuppressMonsterType::Unknown;
    foe.Param().defBuffTimes = 0;
    Level(foe);
    m_Game.Frames(10);
    return foe;
  }

  Object& Wall(float x, EObjStateTag tag = EObjStateTag::Build) {
    Object& wall = *Object::Create("Wall");
    wall.SetPosition({x, 0, 0});
    wall.Add<BoxCollider>()->SetSize({1, 20});
    wall.Add<ObjStateTags>()->Host = int(tag);
    return wall;
  }

  /// A new bullet template; its id.
  int Define(std::string_view effects, std::string_view flags = "disappearTime='0.05'") {
    BaseDataMananger::Instance().LoadBaseData(
        "BulletTemplate", fmt::format("<bullets><bullet id='{}' {}>{}</bullet></bullets>", ++m_LastID, flags, effects));
    return m_LastID;
  }
  /// A box from 0.5 to 3 ahead of the owner, until it is over.
  void Strike(Character& owner, int id, int frames = 6) {
    Run(fmt::format("atkBulletBox(this,0.5,2,0.5,3,{})", id), &owner);
    m_Game.Frames(frames);
  }
  /// A level shot at 20 units a second.
  static void Shoot(Character& owner, int id, std::string_view look = "") {
    Run(fmt::format("atkBulletFlyBox(this,-0.1,0.1,-0.3,0.3,20,0,0,{},{},0.8,1)", id, look), &owner);
  }

  TestGame m_Game{EGameState_LogIn};
  int m_LastID = 900000;
};
