#pragma once
#include <array>

#include "game/actors/heroine/Player.h"
#include "game/core/Holds.h"

class InputCharacterController;

enum class GameLevel { Easy, Normal, Hard, Hell, None };
ENUM_NAMES(GameLevel, Easy, Normal, Hard, Hell, None)

/// What the menu can show, once she has it.
enum class MenuFunction { Property, Blood, Skill, Map, Achieve, MonsterRead, Literacture, Max };
ENUM_NAMES(MenuFunction, Property, Blood, Skill, Map, Achieve, MonsterRead, Literacture, Max)

/// Limit: she can't roll, attack or jump again in the air.
enum class PlayerState { Normal, Limit };
ENUM_NAMES(PlayerState, Normal, Limit)

struct MyPlayerParam : PlayerParam {};

/// The heroine. There is one, from the start of the game to its end.
class MyPlayer : public Player {
 public:
  using Functions = std::array<bool, size_t(MenuFunction::Max)>;
  static constexpr Functions FirstFunctions{true, false, false, false, true, false, false};

  /// Her part of a saved game.
  struct MCSaveStr {
    std::vector<float> m_SavePropertyInfo;
    float HP = 0;
    std::vector<bool> Functions;
    PlayerState PState = PlayerState::Normal;
    int GameLevel = 0;
    void Fields(auto& f) {
      f("m_SavePropertyInfo", m_SavePropertyInfo);
      f("HP", HP);
      f("Functions", Functions);
      f("PState", PState);
      f("GameLevel", GameLevel);
    }
  };

  /// None before she is created.
  static MyPlayer* Instance();
  static bool IsMySelf(int64_t id);
  static void CreateMySelf(Vector3 position, Callback<MyPlayer*> finishedCallBack);
  /// A copy of her for a page to show, which nobody steers. The callback comes inside this call.
  static void CreateMySelfForUI(Vector3 position, Callback<MyPlayer*> finishedCallBack);

  void Init() override;
  void OnChangeWeapon() override;

  // --- who steers her: the player, while nobody holds her
  /// False holds her for this owner, and she stops. True ends his hold, and nobody else's.
  template <class T>
  void HandleControler(bool val, T* owner) {
    HandleControler(val, Owner(owner));
  }
  /// The same in her own name.
  void HandleControler(bool val) { HandleControler(val, this); }
  /// The same, but she goes on with what she does.
  template <class T>
  void SetPlayerListenerActive(bool val, T* owner) {
    SetPlayerListenerActive(val, Owner(owner));
  }
  bool IsLock() const;
  /// She has just been taken from the player, and he is still busy with what came before: his presses aren't meant for
  /// the words that show.
  bool StillStrikes() const;
  /// Ends what she does.
  void Stand();
  InputCharacterController* PlayerControler() const { return _playerControler.Get(); }

  void ShowIdea(bool val);
  void InitCameraFollow();
  /// Hides her figure, or shows it; she herself stays.
  void Show(bool visible);

  /// As a new game begins.
  void readConfig();
  void Load();
  void Save();

  GameLevel getGameLevel() const { return m_curGameLevel; }
  void setGameLevel(GameLevel level);
  const Functions& MenuFunctions() const { return m_Functions; }
  void SetMenuFuntion(int type, bool val);
  void ChangePlayerState(PlayerState val) { CurPlayerState = val; }
  /// Takes the clip names of the weapon in her hand.
  void ChangeAni();

  void DoUpdate() override;

  PlayerState CurPlayerState = PlayerState::Normal;
  EMonsterType LastBeHurtMonster{};

 private:
  void HandleControler(bool val, const Owner& who);
  void SetPlayerListenerActive(bool val, const Owner& who);
  bool MustStand() const;
  void DecideWhoSteers();

  Ref<InputCharacterController> _playerControler;
  Holds m_Held, m_Deaf;  // in which she stands, and those in which she goes on
  double m_SteeredAt = 0;
  Functions m_Functions{};
  GameLevel m_curGameLevel = GameLevel::Easy;
};
