#include "game/levels/LevelMgr.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "game/actors/ActorObjectMgr.h"
#include "game/actors/MyPlayer.h"
#include "game/actors/WeaponMgr.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/core/GameTimeMgr.h"
#include "game/core/NotBuilt.h"
#include "game/core/flow/GameStateMgr.h"
#include "game/core/script/ScriptMgr.h"
#include "game/levels/InteractMgr.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/MonsterCreateMgr.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/presentation/audio/TickMusicControl.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

namespace {

constexpr Vector2 HalfView{9.6f, 5.4f};
const Vector3 Nowhere{-1000, 0, 0};  // out of every region of a part
constexpr float CoverTime = 0.5f, SettleTime = 0.5f, RevealTime = 0.2f;

std::string PartKey(int level, int part) { return fmt::format("{}-{}", level, part); }

}

void LevelMgr::Load(int level, int part, int bornId, UIPage page) {
  ClearByScene();
  m_LevelBeginToTarget = fmt::format("{}->{}", m_Level, level);
  m_Level = level;
  m_Part = part;
  m_LastPage = page;
  m_PartActive[PartKey(level, part)] = !m_PartActive.contains(PartKey(level, part));
  m_LevelActive[level] = true;
  m_BornID = bornId;
  if (MyPlayer* heroine = MyPlayer::Instance()) {
    heroine->HandleControler(false);
    heroine->SetPostion(Nowhere);
    heroine->Show(false);
  }
  if (Scenes::Active() == std::to_string(m_Level)) return InitLevelData();
  ActorObjectMgr::Instance().ClearActorCache();
  GameStateMgr::Instance().ChangeState(EGameState_Loading);
}

bool LevelMgr::IsFirstIn(int level, int part) const {
  const auto found = m_PartActive.find(PartKey(level, part));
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
  UIManager::Instance().Close(UIPage::NewIdeaPage);
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->SetAlpha(0);
  if (!m_CurPartObj) return;

  MyPlayer* heroine = MyPlayer::Instance();
  Object* body = heroine->Self().TryChild("MC");
  if (body && !body->Active()) {  // a story scene had given her another one
    body->SetActive(true);
    ToolBox::SetActiveSafe(heroine->Self().TryChild("Story_MC"), false);
    heroine->InitAnimation();
  }
  heroine->_triggerList.clear();
  heroine->AI()->pauseAI(true);
  ActorObjectMgr::Instance().ClearnUPExcept();
  ScriptMgr::Instance().RemoveByInitScene();
  MonsterCreateMgr::Instance().CleanUp();
  CameraMgr::Instance().SetCameraTarget(nullptr);
  EnemyMgr::Instance().clear();
  heroine->ActionStateSystem().CurState()->SetFinished(true);
  heroine->_interactStateDic.clear();
  ImageEffectMgr::Instance().StopAll();
}

void LevelMgr::InitLevelData() {
  // Without a page that covers the screen, the place is put together in the dark.
  NotBuilt("the transition from place to place");
  if (m_CurPartObj) m_CurPartObj->Destroy();
  CameraMgr::Instance().SetOn(false);
  WaitFor();
}

Task LevelMgr::LoadPart() {
  const std::string path = fmt::format("ScenePart/{}/Part_{}", m_Level, m_Part);
  const auto request = Assets::LoadLater<Template>(path);
  while (!request->done) co_await NextFrame();
  m_CurPartObj = nullptr;
  if (!request->asset) co_return Log::Error("there is no place {}", path);
  Object* part = request->asset->Instantiate(Object::Find("Scene"));
  part->SetName(fmt::format("Part_{}", m_Part));
  part->SetActive(true);
  m_CurPartObj = part;
  Assets::Sweep();
}

Task LevelMgr::WaitFor() {
  co_await Seconds(CoverTime);
  co_await LoadPart();
  if (!m_CurPartObj) {
    ScriptMgr::Instance().RunScript("backToTitle()");  // better than to leave the player in the dark
    co_return;
  }
  co_await NextFrame();
  SetCameraLimit();
  CreateObjectsByCreateOnEnter();
  InteractMgr::Instance().CheckByInitLevel(m_Level, m_Part);
  const Vector3 born = BornPlace();
  co_await Seconds(SettleTime);

  MyPlayer* heroine = MyPlayer::Instance();
  heroine->HandleControler(true);
  heroine->SetPostion({born.x, born.y, heroine->Postion().z});
  heroine->Self().Get<Body>().SetVelocity({0, 0});  // where she waited, she fell
  heroine->Show(true);
  heroine->InitCameraFollow();
  CameraMgr::Instance().SetOn(true);
  ScriptMgr::Instance().SetPause(false);
  GameTimeMgr::Instance().TimePause = false;
  ResetUIPage();
  co_await Seconds(RevealTime);
  UIManager::Instance().Close(UIPage::LoadingPage, true);
  Assets::Sweep();
}

void LevelMgr::CreateObjectsByCreateOnEnter() {
  NotBuilt("the monsters, things and triggers of a place");
  WeaponMgr::Instance().AcquireAll();  // while there is nothing that she could pick them up from
  TickMusicControl::AddBelow(m_CurPartObj->TryChild("MusicRoot"));
}

/// The view stays within the bounds of the part's edge.
void LevelMgr::SetCameraLimit() const {
  const Object* edge = m_CurPartObj->TryChild("SceneRoot/Collider/Edge");
  const auto* line = edge ? edge->TryGet<EdgeCollider>() : nullptr;
  if (!line || line->Points().empty()) return Log::Error("{} has no edge", m_CurPartObj->Name());
  Vector2 offset(m_CurPartObj->Position());
  for (const Object* object = edge; object != m_CurPartObj.Get(); object = object->Parent())
    offset += Vector2(object->LocalPosition());
  Bounds bounds{line->Points()[0], line->Points()[0]};
  for (const Vector2 point : line->Points()) bounds = {glm::min(bounds.min, point), glm::max(bounds.max, point)};
  CameraMgr::Instance().SetCameraLimit(Vector2(bounds.min.x + HalfView.x, bounds.max.y - HalfView.y) + offset,
                                       Vector2(bounds.max.x - HalfView.x, bounds.min.y + HalfView.y) + offset);
}

Vector3 LevelMgr::BornPlace() const {
  if (m_BornID == -1) return m_MCSavePos;
  if (m_BornID > 0)
    if (const auto* actor = ActorObjectMgr::Instance().Get<Actor>(m_BornID)) return actor->Postion();
  const Object* born = m_CurPartObj->TryChild("BornPoint");
  return born ? born->Position() : m_CurPartObj->Position();
}

void LevelMgr::ResetUIPage() {
  if (auto* hud = UIManager::Instance().Open<MainPage>(UIPage::MainPage, true)) hud->RefreshMCData();
}

// --- a level scene that was started by itself

int LevelMgr::FindPart() {
  constexpr int last = 99;
  if (!FromText(Scenes::Active(), m_Level)) return 0;
  for (int part = 1; part <= last; ++part)
    if (Object* found = Object::Find(fmt::format("Part_{}", part))) {
      m_CurPartObj = found;
      return part;
    }
  return 0;
}

void LevelMgr::JudgeLevelPart(const Callback<>& finishCallback) {
  if (m_Level >= 0) return finishCallback();
  if (const int part = FindPart())
    m_Part = part;
  else
    ScriptMgr::Instance().RunScript("backToTitle()");
}

Object* LevelMgr::CurPartObj() {
  if (!m_CurPartObj) FindPart();
  return m_CurPartObj.Get();
}
