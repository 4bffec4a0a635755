/*
 * Builds a throwaway level around the running game and lets a test drop the heroine and monsters
 * into it. Begin writes the scene and its part, restarts into them and must come first, since the
 * other helpers need the heroine and a running world. After that, time passes only through frames
 * that the helpers or the test run.
 */
#include "tests/support/Battlefield.h"

#include "engine/physics/Body.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"

// Ground lands inside the Collider object, children directly under the part. Both files are
// written before the restart, because --level=95 leads into them.
void Battlefield::Begin(const std::string& ground, const std::string& children) {
  m_Game.Write("Scenes/95.xml", R"(<scene><object name="Scene"/><object name="NewCamera" template="Camera"/></scene>)");
  m_Game.Write("ScenePart/95/Part_1.xml", fmt::format(R"(<object name="Part_1">
    <object name="BornPoint" position="0,0.1"/>
    <object name="SceneRoot"><object name="Collider">
      <object name="Edge"><EdgeCollider points="-40,-8 -40,30 40,30 40,-8"/></object>{}
    </object></object>{}
  </object>)",
                                                      ground, children));
  m_Game.Restart(EGameState_LogIn, {"--level=95"});
  if (!m_Game.RunTo(EGameState_Loading) || !m_Game.RunTo(EGameState_Run)) throw std::runtime_error("there is no place");
  m_Game.Run(3);
}

// She is let go 0.1 above the place with no speed left over, so ten frames are enough to settle
// her.
void Battlefield::Put(Vector2 place) {
  She().SetPostion({place.x, place.y + 0.1f, 0});
  She().Self().Get<Body>().SetVelocity({0, 0});
  m_Game.Frames(10);
}

Monster& Battlefield::Spawn(int id, Vector2 place, const std::string& kind) {
  // The last argument is true when the monster stands left of her, as with place.x -3 and her at
  // 0.
  const Ref<Monster> monster = Monster::CreateMonsterTemp(id, BaseDataMananger::Instance().GetCharacterData(kind),
                                                          {place.x, place.y + 0.05f, 0}, place.x < She().Postion().x);
  monster->StartNow();
  return *monster;
}

Monster& Battlefield::SpawnThinking(int id, Vector2 place, const std::string& tasks) {
  // The counter gives each tree its own name, Test1, Test2 and so on, so a second monster doesn't
  // overwrite the tree file of the first.
  const std::string name = fmt::format("Test{}", ++m_Trees);
  m_Game.Write("BehaviorTree/" + name + ".xml", "<tree name=\"" + name + "\">" + tasks + "</tree>");
  Monster& monster = Spawn(id, place);
  monster.AI()->destoryBT();
  m_Game.Frames(3);
  monster.AI()->rebulidAI(name, false, true, false, false);
  return monster;
}

bool Battlefield::Until(float seconds, const std::function<bool()>& holds) {
  // Half a second means at most 30 frames. The condition is asked before each frame and once more
  // at the end, so it must bear repeated calls.
  for (int frames = int(seconds * 60); frames > 0 && !holds(); --frames) m_Game.Frames(1);
  return holds();
}

bool Battlefield::Script(std::string_view line, Component* caller) {
  return ScriptMgr::Instance().RunScript(line, caller ? ScriptCaller(caller) : ScriptCaller());
}
