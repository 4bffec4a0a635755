/*
 * Makes the driver for the main component and lists the managers that it is to run. Init stores
 * the component and then hands over to the base class, while RegManager passes the singletons to
 * RegAll, which registers them one by one. The order of that list is the order of registration, so
 * moving a name changes what a manager finds ready when its turn comes.
 */
#include "game/flow/GameMgrDriver.h"

#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/actors/registry/ActorSpineMgr.h"
#include "game/actors/registry/PhysicsMgr.h"
#include "game/core/GameEventMgr.h"
#include "game/core/ResourceMgr.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/GameMain.h"
#include "game/flow/GameTimeMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/SceneMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/MonsterCreateMgr.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/presentation/WeatherMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/progression/achievements/AchieveShopMgr.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/ideas/IdeaMgr.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"

SINGLETON(GameMgrDriver);

bool GameMgrDriver::Init(::GameMain& gameMain) {
  m_GameMain = &gameMain;
  // The component is stored before this call, so whatever runs inside it can already ask
  // GameMain() for it.
  return BaseManagerDriver::Init();
}

::GameMain* GameMgrDriver::GameMain() const { return m_GameMain.Get(); }

/// Many rely on those before them: the tables are read before the heroine is made and before keys and settings are
/// loaded, and she is there before her progress can be saved.
bool GameMgrDriver::RegManager() {
  // RegAll goes through the names from left to right, and its &= doesn't stop at a false: one
  // manager that is refused makes the result false, yet those after it are still registered. A new
  // manager belongs behind those whose data it needs.
  return RegAll<GameEventMgr, ImageEffectMgr, EnemyMgr, ResourceMgr, MissionMgr, BaseDataMananger, CheckKeyboardInput,
                AudioMananger, UIManager, ActorObjectMgr, GameSaveMgr, SystermMgr, GameTimeMgr, ScriptMgr, CameraMgr,
                SceneMgr, LevelMgr, WeatherMgr, WeaponMgr, PackageMgr, XueYinMgr, MonsterCreateMgr, IdeaMgr,
                InteractMgr, EffectManager, StatisticMgr, AchievementMgr, AchieveShopMgr, GameGuideMgr, PhysicsMgr,
                ActorSpineMgr, LiteratureMgr>();
}
