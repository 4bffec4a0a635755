/*
 * Creates the heroine and her menu copies, settles in each frame whether the player's keys reach
 * her, and resets, saves and loads what she has. Steering rests on two sets of holds: callers take
 * or give back a hold under their own name, and DecideWhoSteers turns what is left into the
 * switches for her keys and for the scripts' input. CreateMySelf keeps its callback until Init has
 * set her up. Load begins with readConfig, so saved values are laid over the state of a new game.
 */
#include "game/actors/heroine/MyPlayer.h"

#include "engine/scene/Time.h"
#include "engine/skeleton/BoneFollower.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/CharacterBaseData.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/ObjStateTags.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/actors/states/hit/ActionStateDie.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/combat/BuffSystem.h"
#include "game/core/MessageManager.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/input/InputCharacterController.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/MonsterPropertyData.h"
#include "game/presentation/AutoCam.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/effects/Shadow.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"

COMPONENT(MyPlayer);

namespace {

constexpr int HeroineAsset = 3901, PreviewAsset = 3910;
constexpr float Gravity = 3;
constexpr float CameraDistance = -60;
constexpr double ReactionTime = 0.4, CalmedDownTime = 1.2;  // of a player, in seconds
constexpr int BeforeOthers = 2;                             // others are drawn at 1
constexpr Color Rim{0.08f, 0.04f, 0.13f, 1};
const Vector3 Waiting{-1000, 0, 0};  // where she is while she is in no level

Ref<MyPlayer> s_Instance;
Callback<MyPlayer*> s_FinishCreateCallback;

// Null, with an error in the log, when the table has no character MC; both callers test for that
// before they touch the result.
MyPlayer* Create(int asset, Vector3 position) {
  const CharacterBaseData* data = BaseDataMananger::Instance().GetCharacterData("MC");
  if (!data) {
    Log::Error("the table CharacterParam has no heroine: there is no character MC");
    return nullptr;
  }
  auto parm = std::make_shared<MyPlayerParam>();
  // Fill comes first, so that the fields set below have the last word over the table.
  data->Fill(*parm);
  parm->AssetID = asset;
  parm->_postion = position;
  // One empty name for each kind of clip: ChangeAni writes by index and never makes the list
  // longer itself.
  parm->_spineName.resize(size_t(ESpineAni::Max));
  parm->_baseGravity = Gravity;
  return ActorObjectMgr::Instance().Create<MyPlayer>(ActorObjectMgr::BuildID(asset, 0), parm);
}

}

MyPlayer* MyPlayer::Instance() { return s_Instance.Get(); }

// The reference is tested first, so before she exists the answer is false for every id.
bool MyPlayer::IsMySelf(int64_t id) { return s_Instance && s_Instance->ActorParm().ID == id; }

void MyPlayer::CreateMySelf(Vector3 position, Callback<MyPlayer*> finishedCallBack) {
  // Stored before she is made, because Init takes no argument and calls it from here.
  s_FinishCreateCallback = std::move(finishedCallBack);
  s_Instance = Create(HeroineAsset, position);
  if (!s_Instance) return;
  Shadow::Create(s_Instance->Self());
  // Taken in the name of LevelMgr, so MustStand stays true until that same owner gives the hold
  // back.
  s_Instance->m_Held.Take(Owner(&LevelMgr::Instance()));  // until she arrives in a place
}

// The result isn't put into s_Instance, so Instance() goes on meaning the heroine, and the
// callback is called directly so that the stored one stays untouched.
void MyPlayer::CreateMySelfForUI(Vector3 position, Callback<MyPlayer*> finishedCallBack) {
  MyPlayer* copy = Create(PreviewAsset, position);
  if (!copy) return;
  finishedCallBack(copy);
  Shadow::Create(copy->Self());
}

void MyPlayer::Init() {
  // The weapons are the heroine's alone; a copy leaves them as they are.
  const bool isCopy = ActorParm().AssetID == PreviewAsset;
  // This must come before Player::Init, which calls OnChangeWeapon and so has the clip names
  // chosen by the weapon now in her hand.
  if (!isCopy) WeaponMgr::Instance().ChangeWeapon(WeaponType::DualBlade);
  Player::Init();
  SetActorFace(true);
  // The physics component is added within Player::Init, so this can't move further up.
  PlayerPhysics().EnableGravity(false);
  // A copy stops here and gets no controller; DecideWhoSteers and Stand test for one and do
  // nothing without it.
  if (isCopy) return;
  if (auto* figure = Animation()->Skeleton()) {
    figure->m_Order = BeforeOthers;
    figure->m_Rim = Rim;
  }
  WeaponMgr::Instance().ChangeWeaponPropertyBuff(WeaponType::DualBlade);
  _playerControler = Self().GetOrAdd<InputCharacterController>();
  m_Functions = FirstFunctions;
  // She is moved to Waiting right after this, so a position that the callback gives her doesn't
  // last.
  s_FinishCreateCallback(Instance());
  SetPostion(Waiting);
}

// --- her weapon's clips

void MyPlayer::OnChangeWeapon() { ChangeAni(); }

void MyPlayer::ChangeAni() {
  // Indexed by the number of the weapon, so the order must follow WeaponType. Number 1 gives
  // "W2_roll", number 3 has no prefix and gives plain "roll".
  static constexpr const char* prefixes[] = {"W1_", "W2_", "W3_", ""};
  const std::string weapon = prefixes[size_t(WeaponMgr::Instance().CurWeapon())];
  const std::pair<ESpineAni, std::string> clips[] = {{ESpineAni::Idle, "idle"},
                                                     {ESpineAni::Walk, "walk"},
                                                     {ESpineAni::Roll, weapon + "roll"},
                                                     {ESpineAni::AirRoll, weapon + "rollAir"},
                                                     {ESpineAni::HurtUp, "hurt_1"},
                                                     {ESpineAni::HurtDown, "hurt_2"},
                                                     {ESpineAni::Die, "dead_1"},
                                                     {ESpineAni::Stun, "stun"},
                                                     {ESpineAni::Stuned, "stuned"},
                                                     {ESpineAni::BeBlock, "beBlock_1"},
                                                     {ESpineAni::ChangeWeapon, weapon + "changeWP_1"},
                                                     {ESpineAni::BigChangeWeapon, weapon + "changeWP_2"},
                                                     {ESpineAni::FlyFall, "flyFall_1"},
                                                     {ESpineAni::FluFalling, "fluFalling_1"},
                                                     {ESpineAni::HitGroundF, "hitGroundF"},
                                                     {ESpineAni::HitGroundH, "hitGroundH_1"},
                                                     {ESpineAni::HitGroundHurt, "hitGroundHurt_1"},
                                                     {ESpineAni::StandUp, "standUp"},
                                                     {ESpineAni::StandUp_Weak, "standUp_Weak"},
                                                     {ESpineAni::Retreat, "retreat_1"},
                                                     {ESpineAni::Sit, "sit"}};
  // Kinds that aren't in the list above keep the name they had.
  for (const auto& [kind, clip] : clips) ActorParm()._spineName[size_t(kind)] = clip;
}

// --- who steers her

/// The way to a place, pages, guides, comics and her own tree hold her, each for itself. Of the scripts, a cut scene
/// does for as long as it runs, and any other by its lock.
bool MyPlayer::MustStand() const {
  const auto& scripts = ScriptMgr::Instance();
  return !m_Held.Free() || scripts.LockMC() || scripts.CheckLockMC();
}

/// Behind a menu she doesn't stand: what she does there waits, and goes on.
bool MyPlayer::IsLock() const { return MustStand() || !m_Deaf.Free(); }

// m_SteeredAt stands still from the moment a lock begins. If she was last free at 10.0 s, this can
// be true only before 11.2 s, and the keyboard is asked about presses since 10.4 s. Real time is
// used, so a paused game doesn't stretch the span.
bool MyPlayer::StillStrikes() const {
  return IsLock() && Time::RealNow() < m_SteeredAt + CalmedDownTime &&
         CheckKeyboardInput::Instance().KeepsPressingSince(m_SteeredAt + ReactionTime);
}

/// Also once a frame, since a hold may end without a word.
void MyPlayer::DecideWhoSteers() {
  if (!_playerControler) return;
  // Repeated in each frame of a lock, or a press from before it would still be waiting at its end.
  if (IsLock()) ForgetPress();
  _playerControler->SetLister(!IsLock());
  // This follows MustStand and not IsLock: a hold in m_Deaf alone cuts her keys but doesn't turn
  // the scripts' listening on.
  ScriptMgr::Instance().InputListen().setLActive(MustStand());
}

void MyPlayer::HandleControler(bool val, const Owner& who) {
  // The hold changes before the next line reads it. Giving one back doesn't free her by itself, as
  // another owner or a script may still hold her.
  val ? m_Held.GiveBack(who) : m_Held.Take(who);
  val ? DecideWhoSteers() : Stand();
}

void MyPlayer::SetPlayerListenerActive(bool val, const Owner& who) {
  val ? m_Deaf.GiveBack(who) : m_Deaf.Take(who);
  DecideWhoSteers();
}

/// Whoever takes her takes her keys and her wish to move in the same call, or the next picture would find her running.
void MyPlayer::Stand() {
  if (!_playerControler) return;
  DecideWhoSteers();
  _playerControler->Forget();
  _behaviorData.MoveSpeed = 0;
  State<ActionStatePlayerJump>(EActionState::playerJump).FlyOn(false);
  PlayerPhysics().StopFlight();
  PlayerPhysics().StopMove();
  // From the air she falls first; who was thrown lies there, too, and gets up.
  const bool isThrown = CurActionState() == EActionState::hurt && State<ActionStateHurt>(EActionState::hurt).IsFlying();
  if (!isThrown) {
    ActionStateSystem().CurState()->SetFinished(true);
    const auto next = PlayerPhysics()._IsGrounded ? EActionState::stand : EActionState::playerJump;
    // ChangeState comes first in the condition because it must run for either target; Fall follows
    // only when she is in the air and the change was accepted.
    if (ActionStateSystem().ChangeState(next) && next == EActionState::playerJump)
      State<ActionStatePlayerJump>(EActionState::playerJump).Fall();
  }
  ScriptMgr::Instance().ClearAtkSBulletByActorID(ActorParm().ID);
}

void MyPlayer::DoUpdate() {
  // Decided before Player::DoUpdate, which ticks the waiting presses and acts on them. It also
  // runs behind a menu, where that call returns at once.
  DecideWhoSteers();
  if (!IsLock()) m_SteeredAt = Time::RealNow();
  Player::DoUpdate();
}

void MyPlayer::ShowIdea(bool val) { ToolBox::SetActiveSafe(Self().TryChild("Idea"), val); }

void MyPlayer::Show(bool visible) {
  if (auto* figure = Self().TryGetBelow<Skeleton>()) figure->SetEnabled(visible);
}

void MyPlayer::InitCameraFollow() {
  Object* follow = Self().TryChild("CameraFollow");
  if (!follow) return;
  follow->GetOrAdd<BoneFollower>()->Follow(Animation()->Skeleton(), "Camera");
  auto& cameras = CameraMgr::Instance();
  const Vector3 place = follow->Position();
  if (AutoCam* rig = cameras.AutoCamera()) {
    rig->EndMoves();
    // Only x and y come from her camera point; the depth is fixed.
    rig->Self().SetPosition({place.x, place.y, CameraDistance});
  }
  ScriptMgr::Instance().RunScript("cameraRecover()");  // a script of the last place may have left it elsewhere
  cameras.SetCameraTarget(follow);
  cameras.SetPosToTarget();
}

// --- what she is and has

void MyPlayer::SetMenuFuntion(int type, bool val) {
  // Negative numbers are ruled out before the cast, which would make them huge. Of the seven
  // functions 0 to 6 count; -1 or 7 changes nothing.
  if (type >= 0 && size_t(type) < m_Functions.size()) m_Functions[size_t(type)] = val;
}

// The level, the monsters' data and the potion limit belong together, so a change of level has to
// go through here.
void MyPlayer::setGameLevel(GameLevel level) {
  m_curGameLevel = level;
  BaseDataMananger::Instance().GetMonsterAllData().load(level);
  PackageMgr::Instance().SetPotionLimit(level);
}

void MyPlayer::readConfig() {
  if (ActionStateSystem().IsDying()) {
    State<ActionStateDie>(EActionState::dead).Resurrection();
    WeaponMgr::Instance().ChangeWeapon(WeaponType::DualBlade);  // death has emptied her hands
  }
  ForgetPress();
  // The order matters: buffs go first, then the basic values are read afresh, then the weapon's
  // buff is put back, and filling up comes last so that it works with the final values.
  Buff()->removeAll();
  Buff()->reset(this);
  Property()->getProperty().readInitConfig();
  WeaponMgr::Instance().RestorePropertyBuff();
  // A weapon that a combo has left in her hand doesn't name her rolls.
  if (WeaponMgr::Instance().CurWeapon() == WeaponType::DualBlade) ChangeAni();
  Property()->addAllToMax();
  m_Functions = FirstFunctions;
  CurPlayerState = PlayerState::Normal;
}

void MyPlayer::Save() {
  MCSaveStr save;
  const auto& values = Property()->getProperty().Props();
  // A value is known by its position alone: Load turns index i back into EActorProperty(i), so
  // reordering that enum would mix up existing saves.
  save.m_SavePropertyInfo.assign(values.begin(), values.end());
  save.HP = Property()->getCurHP();
  save.Functions.assign(m_Functions.begin(), m_Functions.end());
  save.PState = CurPlayerState;
  save.GameLevel = int(m_curGameLevel);
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::MC);
}

void MyPlayer::Load() {
  // Without a save this is all that she gets, apart from the tags and the message at the end.
  readConfig();
  if (const auto save = GameSaveMgr::Instance().LoadModule<MCSaveStr>(GameSaveMgr::EModule::MC)) {
    auto& values = Property()->getProperty();
    // The shorter length counts, so a save with fewer or more values than today still loads, and
    // what it lacks keeps its value from readConfig.
    for (size_t i = 0; i < std::min(save->m_SavePropertyInfo.size(), CharacterPropertyData::Count); ++i)
      values.setValue(EActorProperty(i), save->m_SavePropertyInfo[i]);
    if (save->HP > 0) Property()->setLoadHP(save->HP);  // nobody stands without any
    // A save with five entries sets the first five functions and leaves the last two as
    // FirstFunctions has them.
    for (size_t i = 0; i < std::min(save->Functions.size(), m_Functions.size()); ++i)
      m_Functions[i] = save->Functions[i];
    CurPlayerState = save->PState;
    // Numbers 0 to 4 are taken, None included; with any other the level stays as it is.
    if (save->GameLevel >= 0 && save->GameLevel <= int(GameLevel::None)) {
      setGameLevel(GameLevel(save->GameLevel));
      // Must follow setGameLevel, which sets the limit that is applied here.
      PackageMgr::Instance().DropPotionsOverLimit();
    }
  }
  if (auto* tags = Self().TryGet<ObjStateTags>()) {
    tags->AddTag(EObjStateTag::Alive);
    tags->RemoveTag(EObjStateTag::Dead);
  }
  MessageManager::Instance().SendMsg("HPChange", {Property()->getCurHPPercent()});
}
