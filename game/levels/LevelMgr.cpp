/*
 * Takes the heroine from one part of a level to another. Load clears what belonged to the old
 * part, notes the destination, and either calls InitLevelData, when the level's scene is already
 * running, or changes to the loading state. InitLevelData starts the coroutine WaitFor, which
 * removes the old scenery, has LoadPart make the new one and then readies actors, camera and
 * heroine. Once she has been placed, Update catches whatever falls below m_Abyss, which stays
 * empty during the passage.
 */
#include "game/levels/LevelMgr.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/files/Template.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/GameStateMgr.h"
#include "game/flow/GameTimeMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/interactables/boxes/Box.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/MonsterCreateMgr.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/TransitionPage.h"

SINGLETON(LevelMgr);

namespace {

constexpr Vector2 HalfView{9.6f, 5.4f};
const Vector3 Nowhere{-1000, 0, 0};  // out of every region of a part
constexpr float CoverTime = 0.5f, SettleTime = 0.5f, RevealTime = 0.2f;
constexpr float AbyssDepth = 6;  // below the lowest that the camera shows

}

std::string LevelMgr::PartKey(int level, int part) { return fmt::format("{}-{}", level, part); }

void LevelMgr::Load(int level, int part, int bornId, UIPage page) {
  // This comes first because it stops a passage still under way, which would otherwise go on with
  // the new m_Level and m_Part.
  ClearByScene();
  // Written before m_Level changes, as it names the old level too: going from 1 to 2 gives 1->2.
  m_LevelBeginToTarget = fmt::format("{}->{}", m_Level, level);
  m_Level = level;
  m_Part = part;
  m_LastPage = page;
  // True while the part has no entry yet, false at later loads; IsFirstIn reads it. The right side
  // of an assignment is evaluated first, so contains looks before the brackets on the left create
  // the key.
  m_PartActive[PartKey(level, part)] = !m_PartActive.contains(PartKey(level, part));
  m_VisitsOfSlot = GameSaveMgr::Instance().CurPos();
  m_LevelActive[level] = true;
  m_BornID = bornId;
  if (MyPlayer* heroine = MyPlayer::Instance()) {
    heroine->SetPostion(Nowhere);
    heroine->Show(false);
  }
  // A scene is named by the bare number of its level, so level 3 needs the scene 3. When that is
  // active and no change is under way, only the part has to be exchanged.
  if (Scenes::Active() == std::to_string(m_Level) && !GameStateMgr::Instance().IsChangingScene())
    return InitLevelData();
  ActorObjectMgr::Instance().ClearActorCache();
  GameStateMgr::Instance().ChangeState(EGameState_Loading);
}

bool LevelMgr::IsFirstIn(int level, int part) const {
  const auto found = m_PartActive.find(PartKey(level, part));
  // A part without an entry counts as new, and so does one during its first visit.
  return found == m_PartActive.end() || found->second;
}

void LevelMgr::Next() {
  if (m_Level > 0)
    Load(m_Level, m_Part + 1, 0, UIPage::MainPage);
  else
    Load(1, 1, 0, UIPage::MainPage);
}

/// What belonged to the old part goes; its scenery stands until the screen is covered.
void LevelMgr::ClearByScene() {
  GameGuideMgr::Instance().CutShort();
  UIManager::Instance().CloseMenus();
  UIManager::Instance().Close(UIPage::NewIdeaPage);
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->SetAlpha(0);
  StopEntering();
  MyPlayer* heroine = MyPlayer::Instance();
  if (!heroine) return;
  heroine->HandleControler(false, this);  // until she arrives
  heroine->_triggerList.clear();
  heroine->_interactStateDic.clear();
  // With no part standing, the rest has nothing to clear; she has lost control and her triggers
  // all the same.
  if (!m_CurPartObj) return;

  Object* body = heroine->Self().TryChild("MC");
  if (body && !body->Active()) {  // a story scene had given her another one
    body->SetActive(true);
    ToolBox::SetActiveSafe(heroine->Self().TryChild("Story_MC"), false);
    heroine->InitAnimation();
  }
  heroine->AI()->pauseAI(true);
  ActorObjectMgr::Instance().ClearnUPExcept();
  ScriptMgr::Instance().RemoveByInitScene();
  MonsterCreateMgr::Instance().CleanUp();
  CameraMgr::Instance().SetCameraTarget(nullptr);
  EnemyMgr::Instance().clear();
  heroine->ActionStateSystem().CurState()->SetFinished(true);
  ImageEffectMgr::Instance().StopAll();
  m_Monsterdatas.clear();
}

void LevelMgr::StopEntering() {
  // LoadPart is held as a task of its own, so it is stopped along with WaitFor. Without m_Abyss,
  // Update does nothing until the next arrival.
  m_Entering.Stop();
  m_Loading.Stop();
  m_Abyss.reset();
}

void LevelMgr::ClearCurPart() {
  ClearByScene();
  m_CurPartObj = nullptr;
}

void LevelMgr::InitLevelData() {
  StopEntering();
  auto* wipe = UIManager::Instance().Open<TransitionPage>(UIPage::TransitionPage, true);
  // The old scenery can go in two ways: through this action of the wipe, or in WaitFor after
  // CoverTime if it still stands by then.
  if (Object* old = m_CurPartObj.Get(); wipe && old) wipe->FadeInAction = {old, [old] { old->Destroy(); }};
  // Passed by value, so that the coroutine keeps its own reference to the old part while
  // m_CurPartObj comes to hold the new one.
  m_Entering = WaitFor(m_CurPartObj);
}

Task LevelMgr::LoadPart() {
  const std::string path = fmt::format("ScenePart/{}/Part_{}", m_Level, m_Part);
  const auto request = Assets::LoadLater<Template>(path);
  while (!request->done) co_await NextFrame();
  // Emptied before the check, as WaitFor tells a failed load by the missing part.
  m_CurPartObj = nullptr;
  if (!request->asset) co_return Log::Error("there is no place {}", path);
  Object* part = request->asset->Instantiate(Object::Find("Scene"));
  part->SetName(fmt::format("Part_{}", m_Part));
  part->SetActive(true);
  m_CurPartObj = part;
  Assets::Sweep();
}

Task LevelMgr::WaitFor(Ref<Object> oldPart) {
  co_await Seconds(CoverTime);
  if (oldPart) oldPart->Destroy();  // covered or not
  m_Loading = LoadPart();
  co_await m_Loading;
  if (!m_CurPartObj) {
    ScriptMgr::Instance().RunScript("backToTitle()");  // better than to leave the player in the dark
    co_return;
  }
  const auto cast = AskForActors();
  // At least one frame passes even with an empty cast; otherwise the wait ends when the last
  // request is done.
  do co_await NextFrame();
  while (!cast.empty() && !cast.back()->done);
  const float bottom = SetCameraLimit();
  CreateObjectsByCreateOnEnter();
  // This follows the making of the actors, because it looks each recorded thing up by its id and
  // skips what isn't there.
  InteractMgr::Instance().CheckByInitLevel(m_Level, m_Part);
  // Read before the settling, so a point that moves in that time doesn't shift her arrival.
  const Vector3 born = BornPlace();
  co_await Seconds(SettleTime);

  MyPlayer* heroine = MyPlayer::Instance();
  heroine->HandleControler(true, this);
  // Her own depth is kept: born at (5, 2, 0) with a z of -1, she stands at (5, 2, -1).
  heroine->SetPostion({born.x, born.y, heroine->Postion().z});
  heroine->Self().Get<Body>().SetVelocity({0, 0});  // where she waited, she fell
  heroine->Show(true);
  heroine->InitCameraFollow();
  // Set once she has been placed, since she fell while she waited and Update would have caught
  // her. A bottom of -10 gives -16.
  m_Abyss = bottom - AbyssDepth;
  ScriptMgr::Instance().SetPause(false);
  GameTimeMgr::Instance().TimePause = false;
  ResetUIPage();
  co_await Seconds(RevealTime);
  UIManager::Instance().Close(UIPage::LoadingPage, true);
  Assets::Sweep();
}

/// The view stays within the bounds of the part's edge.
float LevelMgr::SetCameraLimit() const {
  // The result is the lowest height of the edge in the world, from which WaitFor reckons the
  // abyss. Without an edge the part's own height stands in, and the camera's limit isn't touched.
  const Object* edge = m_CurPartObj->TryChild("SceneRoot/Collider/Edge");
  const auto* line = edge ? edge->TryGet<EdgeCollider>() : nullptr;
  if (!line || line->Points().empty()) {
    Complain("SceneRoot/Collider/Edge", "the place has no edge");
    return m_CurPartObj->Position().y;
  }
  // The points are local to the edge, so the positions of all objects from it up to the part are
  // added. Rotation and scale aren't counted, so those objects must have neither.
  Vector2 offset(m_CurPartObj->Position());
  for (const Object* object = edge; object != m_CurPartObj.Get(); object = object->Parent())
    offset += Vector2(object->LocalPosition());
  Bounds bounds{line->Points()[0], line->Points()[0]};
  for (const Vector2 point : line->Points()) bounds = {glm::min(bounds.min, point), glm::max(bounds.max, point)};
  // An edge from (0, 0) to (40, 20) without an offset gives the corners (9.6, 14.6) and (30.4,
  // 5.4), top left first: the camera's middle keeps half a view away from each side.
  CameraMgr::Instance().SetCameraLimit(Vector2(bounds.min.x + HalfView.x, bounds.max.y - HalfView.y) + offset,
                                       Vector2(bounds.max.x - HalfView.x, bounds.min.y + HalfView.y) + offset);
  return bounds.min.y + offset.y;
}

Vector3 LevelMgr::BornPlace() const {
  // -1 asks for the saved place and a number above 0 for an actor's id; 0, or an id that isn't
  // found, leads to BornPoint.
  if (m_BornID == -1) return m_MCSavePos;
  if (m_BornID > 0) {
    if (const auto* actor = ActorObjectMgr::Instance().Get<Actor>(m_BornID)) return actor->Postion();
    Complain(m_BornID, "she is to arrive there, but there is no such point");
  }
  return BornPoint();
}

Vector3 LevelMgr::BornPoint() const {
  // Update puts her back here after a fall, even if she came in at another point.
  if (const Object* born = m_CurPartObj->TryChild("BornPoint")) return born->Position();
  Complain("BornPoint", "the place has none");
  return m_CurPartObj->Position();
}

void LevelMgr::ResetUIPage() {
  if (auto* hud = UIManager::Instance().Open<MainPage>(UIPage::MainPage, true)) {
    hud->RefreshMCData();
    hud->ShowMCProByLevel(false);
  }
  if (auto* wipe = UIManager::Instance().GetUIPage<TransitionPage>(UIPage::TransitionPage)) wipe->InNewPartAnimation();
}

/// The heroine and boxes are put back, unless she has drowned; monsters and other things end. One a frame is soon
/// enough.
void LevelMgr::Update() {
  if (!m_Abyss || !m_CurPartObj) return;
  // The branches that move or remove an actor return at once, since doing so could change the very
  // dictionary that is being walked.
  for (const auto& [id, actor] : ActorObjectMgr::Instance().ObjDic()) {
    if (!actor || !actor->Active() || actor->Postion().y >= *m_Abyss) continue;
    if (MyPlayer* she = MyPlayer::Instance(); actor == she) {
      she->Self().Get<Body>().SetVelocity({0, 0});
      // Going on, instead of returning, gives the others their turn while she lies dead down
      // there.
      if (she->CurActionState() == EActionState::dead) continue;
      she->SetPostion(BornPoint());
      return CameraMgr::Instance().SetPosToTarget();
    }
    if (auto* box = dynamic_cast<Box*>(actor.Get())) return box->PutBack();
    if (dynamic_cast<Character*>(actor.Get())) {
      ScriptMgr::Instance().RunScript(fmt::format("removeMonster({})", id));
      return;
    }
    // A thing without a Body can't have fallen; it was put that low and stays.
    if (dynamic_cast<InteractiveItem*>(actor.Get()) && actor->Self().TryGet<Body>())
      return actor->Self().SetActive(false);
  }
}

// --- a level scene that was started by itself

int LevelMgr::FindPart() {
  constexpr int last = 99;
  if (int level = 0; !FromText(Scenes::Active(), level)) return 0;
  // The lowest number found wins and becomes m_CurPartObj; 0 means that there is no part, or that
  // the scene's name is no number.
  for (int part = 1; part <= last; ++part)
    if (Object* found = Object::Find(fmt::format("Part_{}", part))) {
      m_CurPartObj = found;
      return part;
    }
  return 0;
}

void LevelMgr::JudgeLevelPart(const Callback<>& finishCallback) {
  if (m_Level >= 0) return finishCallback();
  // Run by itself, scene 3 with a Part_2 in it gives level 3 and part 2.
  FromText(Scenes::Active(), m_Level);
  if (const int part = FindPart())
    m_Part = part;
  else
    ScriptMgr::Instance().RunScript("backToTitle()");
}

Object* LevelMgr::CurPartObj() {
  // The scene is searched only while no part is known; m_Level and m_Part stay as they are.
  if (!m_CurPartObj) FindPart();
  return m_CurPartObj.Get();
}
