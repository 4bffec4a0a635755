/*
 * Writes a small level of its own into the test's content folder, starts the game in it and steers
 * the heroine there. The files must be written before the game begins, since Begin picks the level
 * by its number, 93. Put, Tap and Clip then work on the running game.
 */
#include "tests/support/Yard.h"

#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/WeaponMgr.h"

Yard::Yard() {
  m_Game.Write("Scenes/93.xml", R"(<scene><object name="Scene"/><object name="NewCamera" template="Camera"/></scene>)");
  m_Game.Write("ScenePart/93/Part_1.xml", R"(<object name="Part_1">
    <object name="BornPoint" position="0,0.1"/>
    <object name="SceneRoot"><object name="Collider">
      <object name="Edge"><EdgeCollider points="-40,-5 -40,30 70,30 70,-5"/></object>
      <object name="Ground" layer="Floor"><ObjStateTags/>
        <EdgeCollider points="-40,0 44,0 44,1.5 47,1.5 47,3.3 50,3.3 55,1 58,1 58,-1 60,-1 60,2 63,2 64,4 66,4 66,0 70,0"/>
      </object>
      <object name="Plank" layer="Step"><EdgeCollider points="54,4 57,4"/></object>
    </object></object>
  </object>)");
  Begin();
}

void Yard::Begin() {
  m_Game.Restart(EGameState_LogIn, {"--level=93"});
  if (!m_Game.RunTo(EGameState_Loading) || !m_Game.RunTo(EGameState_Run)) throw std::runtime_error("there is no yard");
  m_Game.Run(3);
  WeaponMgr::Instance().AcquireAll();
  m_Game.m_Errors.clear();  // the tables don't know this place
}

void Yard::Put(Vector2 place, bool faceRight) {
  // She is dropped from just above the place with no speed left over from before, and the 25
  // frames let her land.
  She().SetPostion({place.x, place.y + 0.1f, 0});
  She().Self().Get<Body>().SetVelocity({0, 0});
  She().SetActorFace(faceRight);
  m_Game.Frames(25);
}

void Yard::Tap(Key key, int frames) {
  Input::Press(key);
  m_Game.Frames(1);
  Input::Release(key);
  // The frame with the key down is counted: 10 means one pressed and nine released.
  m_Game.Frames(frames - 1);
}

const std::string& Yard::Clip() { return She().Animation()->CurAniName(); }
