/*
 * One hidden game is started and then films the moves one after another. The constructor takes it
 * to the studio, turns off the game's own camera control and UI, and opens the window. Film() then
 * sets up the two fighters, plays the keys in fixed steps of 1/60 s and adds every second frame to
 * the video. A failure is thrown, which ends the whole run and makes MakeSkillFilms() return
 * false.
 */
#include "game/devtools/SkillFilms.h"

#include "ContentFolders.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scenes.h"
#include "engine/video/VideoWriter.h"
#include "engine/window/Window.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/devtools/MoveDemo.h"
#include "game/flow/LaunchOptions.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/presentation/CameraMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"

namespace {

constexpr Vector2 FilmSize{768, 432};
constexpr int FramesPerSecond = 60, FramesPerPicture = 2;

// In frames.
constexpr int Arriving = 480;  // through the loading and the transition
constexpr int Clearing = 90;   // until nothing is left of the move before
constexpr int Greeting = 90;   // of the watchman, who does nothing else before it is over
// Film() starts 16 frames before the first key, wants 36 frames of standing after the move, and
// gives up at frame 600, which is 10 s.
constexpr int LeadIn = 16, LeadOut = 36, Longest = 600;

constexpr int TargetID = 1;
constexpr float Plenty = 5000;  // of HP
constexpr float Lift = 0.1f;    // above the ground, where one is put down

MyPlayer& She() { return *MyPlayer::Instance(); }

/// The game in the place of "Studio", seen by that place's own camera.
class Studio {
 public:
  explicit Studio(const std::filesystem::path& user)
      : m_Engine({.content = {std::filesystem::path(ContentSources) / "Studio", ContentSources, ContentBuilt},
                  .user = user}) {
    LaunchOptions::Instance().Take("--level=1");
    LaunchOptions::Instance().Take("--log");
    Scenes::Load("Launch");
    Run(Arriving);
    const Object* place = MyPlayer::Instance() ? LevelMgr::Instance().CurPartObj() : nullptr;
    if (!place) throw std::runtime_error("the game doesn't reach the studio");
    m_Camera = &place->Child("FilmCamera").Get<Camera>();
    WeaponMgr::Instance().AcquireAll();
    CameraMgr::Instance().SetOn(false);
    UIManager::Instance().AttachPoint()->SetActive(false);
    if (!Window::Open({.title = "", .size = FilmSize, .offscreen = true}))
      throw std::runtime_error("there is nothing to draw with");
    Engine::Quit();  // from now on the window keeps each picture
  }
  // This body runs before the members go, so the window closes while the engine is still there.
  ~Studio() { Window::Close(); }

  void Film(const MoveDemo& move, const std::filesystem::path& file) {
    SetUp(move);
    VideoWriter film(file, FilmSize, FramesPerSecond / FramesPerPicture);
    KeyPlayer keys(move.Keys, true);
    // rested counts frames in a row: one in which she isn't standing sets it back to 0, so a short
    // stand between two attacks doesn't end the film.
    for (int frame = -LeadIn, rested = 0; rested < LeadOut && frame < Longest; ++frame) {
      if (frame >= 0) keys.Step();
      if (move.StruckAt > 0 && frame == move.StruckAt) m_Target->AttackByName("W1_attack_1_1", false);
      // Frames -16, -14 and so on are seen, as are 0, 2 and 4. The remainder of -15 is -1, so odd
      // frames are left out before 0 as well.
      const bool seen = frame % FramesPerPicture == 0;
      m_Camera->SetEnabled(seen);
      Run(1);
      if (seen) film.Add(Window::LastPixels());
      rested = keys.IsOver() && She().CurActionState() == EActionState::stand ? rested + 1 : 0;
    }
    m_Camera->SetEnabled(false);
    // SetUp() gave him exactly Plenty, so an unchanged value means that no hit has landed.
    if (m_Target->Property()->getCurHP() == Plenty) throw std::runtime_error(move.Name + " doesn't hit");
    film.Finish();
  }

 private:
  void Run(int frames) {
    for (int frame = 0; frame < frames; ++frame) m_Engine.Frame(1.0f / FramesPerSecond);
  }

  /// Her at her mark, and before her a new watchman who holds still; one above the ground hangs there until he is hit.
  void SetUp(const MoveDemo& move) {
    // The new watchman gets the same ID, so the old one has to go first.
    if (m_Target) ActorObjectMgr::Instance().Destroy(TargetID);
    She().SetPostion({0, Lift, 0});
    She().SetActorFace(true);
    // This runs before the new watchman is made, so that what is left of the last move can't hit
    // him.
    Run(Clearing);

    const auto* watchman = BaseDataMananger::Instance().GetCharacterData("QJSwordman");
    m_Target = Monster::CreateMonsterTemp(TargetID, watchman, {move.TargetX, move.TargetY + Lift, 0}, false);
    Run(1);
    m_Target->AI()->pauseAI(false);
    Run(1);
    m_Target->ActorParm()._state = ActorState::Normal;
    m_Target->Property()->getProperty().setValue(EActorProperty::HP, Plenty);
    m_Target->Property()->addAllToMax();
    m_Target->Self().Child("HPBar").SetScale({0, 0, 1});
    // He may have begun to fall in the two frames since he was made, so his speed has to go as
    // well as gravity.
    if (move.TargetY > 0) {
      m_Target->ActionPhysicsEx()->EnableGravity(false);
      m_Target->Self().Get<Body>().SetVelocity({0, 0});
    }
    Run(Greeting);
  }

  // Declared first, so it is destroyed last, after the references into its game.
  Engine m_Engine;
  Ref<Camera> m_Camera;
  Ref<Monster> m_Target;
};

}

bool MakeSkillFilms(const std::filesystem::path& folder) {
  const auto user = folder / ".studio";
  // The Studio ends inside this function, so the game is closed before its folder is removed
  // below. That removal takes an error code, and a failure there doesn't change the result.
  const bool made = Guard("the films of the skill page", [&] {
    std::filesystem::create_directories(user);
    Studio studio(user);
    for (const MoveDemo& move : MoveDemo::All()) studio.Film(move, folder / (move.Name + ".mp4"));
  });
  std::error_code none;
  std::filesystem::remove_all(user, none);
  return made;
}
