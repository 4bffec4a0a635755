/*
 * The command line decides between the game and several tools that end by themselves: the content
 * check, the films, the clip sheet and the pictures of a place. main reads the options, takes the
 * first tool asked for, and otherwise claims the save folder, opens the window and runs Play. An
 * Engine lives inside the function or block that uses it, so in the played game it is gone before
 * the window closes. The exit code is 0 for success, 1 for failure and 2 for options that can't be
 * read.
 */
#include <SDL_filesystem.h>
#include <fmt/core.h>

#include <chrono>
#include <cstdlib>
#include <memory>
#include <optional>

#include "ContentFolders.h"
#include "engine/audio/AudioDevice.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/files/FolderClaim.h"
#include "engine/skeleton/ClipSheet.h"
#include "engine/window/Window.h"
#include "game/devtools/SkillFilms.h"
#include "game/devtools/check/ContentCheck.h"
#include "game/flow/GameMain.h"
#include "game/flow/LaunchOptions.h"
#include "game/levels/scenery/PlaceShots.h"

namespace {

constexpr int FramesPerSecond = 60;

constexpr char Title[] = "纸灯渡口 · Paper Lantern Ford";
constexpr Vector2 NoticeSize{800, 300};
// That is 360 pictures, or six seconds at the usual pace.
constexpr int NoticeFrames = 6 * FramesPerSecond;

constexpr char Usage[] = R"(heroine [OPTIONS]
  --frames N     ends after N frames, which follow each other as fast as they can
  --shot FILE    writes the last picture as PNG
  --level 2,3    begins in level 2, part 3, instead of at the title, and writes the log; what it saves replaces the
                 first slot
  --dev          switches the log and the test keys on: Home shows outlines, End frees the camera, F1 to F12 try the
                 screen effects
  --outlines     begins with the outlines that the Home key switches
  --english      shows the texts in English; once a game is begun, the settings keep that. --chinese goes back
  --log          writes the log
  --clips NAME   draws clips of a skeleton as rows of figures for --shot: Skeletons/MC:run,idle, or Skeletons/MC for all
  --spots WHERE  with --level and --shot: a numbered picture at each spot of the place: "12,3 40,9", or all for every screen
  --check        reads all content and names whatever is wrong in it
  --films FOLDER films the moves of the skill page into this folder; the target "films" does so
  --size W,H     of the window, in pixels; else the settings decide
Without a display: SDL_VIDEODRIVER=offscreen heroine …
)";

struct Options {
  int frames = 0;  // 0: until the player ends the game
  std::string shot;
  std::string clips;
  std::string spots;
  std::string films;
  bool check = false;
  Vector2 size = Window::Options().size;

  /// Pictures of the game are made too, and then come out the same each time.
  bool IsPlayed() const { return !frames && shot.empty(); }
};

// Options land in the struct or in LaunchOptions, which is offered every name not known here. An
// option that lacks its word, being the last, goes there as well. False makes main print the
// usage.
bool Read(int count, char** words, Options& options) {
  for (int i = 1; i < count; ++i) {
    const std::string_view name = words[i];
    if (name == "--frames" && i + 1 < count) {
      // 0 is refused because it stands for no limit.
      if (!FromText(words[++i], options.frames) || options.frames < 1) return false;
    } else if (name == "--shot" && i + 1 < count) {
      options.shot = words[++i];
    } else if (name == "--clips" && i + 1 < count) {
      options.clips = words[++i];
    } else if (name == "--spots" && i + 1 < count) {
      options.spots = words[++i];
    } else if (name == "--films" && i + 1 < count) {
      options.films = words[++i];
    } else if (name == "--check") {
      options.check = true;
    } else if (name == "--size" && i + 1 < count) {
      if (!FromText(words[++i], options.size) || options.size.x < 1 || options.size.y < 1) return false;
      LaunchOptions::Instance().m_KeepsWindow = true;
    } else if (name == "--level" && i + 1 < count) {
      if (!LaunchOptions::Instance().Take("--level=" + std::string(words[++i]))) return false;
    } else if (!LaunchOptions::Instance().Take(name)) {
      return false;
    }
  }
  // Clips and spots are drawn into the file of --shot, so they can't do without it.
  return (options.clips.empty() && options.spots.empty()) || !options.shot.empty();
}

// It may be called several times: it builds the paths anew and keeps nothing. SDL may return null
// for either folder, and the strings it does return must be freed with SDL_free. Without a home,
// beside is empty and the paths count from the working directory.
Engine::Options Folders() {
  const std::unique_ptr<char, void (*)(void*)> user(SDL_GetPrefPath("", "heroine"), SDL_free);
  const std::unique_ptr<char, void (*)(void*)> home(SDL_GetBasePath(), SDL_free);
  const std::filesystem::path beside = home ? home.get() : "";
  // Where the system has no folder for the player, his files lie beside the program.
  Engine::Options folders{.content = {ContentSources, ContentBuilt}, .user = user ? user.get() : beside / "user"};
  // So does all the content of an installed game.
  const auto installed = beside / "data";
  // The test for home keeps a "data" folder in the working directory from being taken for the
  // game's. The error code makes a failed look count as no folder instead of throwing.
  if (std::error_code error; home && std::filesystem::is_directory(installed, error)) folders.content = {installed};
  return folders;
}

/// The time from one picture to the next.
class Clock {
 public:
  // The first call counts from the making of the Clock. Both loops make theirs after Scenes::Load,
  // so the time of that call stays out of the first step. The steady clock never runs backwards,
  // so no step is negative.
  float Next() {
    const auto now = std::chrono::steady_clock::now();
    return std::chrono::duration<float>(now - std::exchange(m_Last, now)).count();
  }

 private:
  std::chrono::steady_clock::time_point m_Last = std::chrono::steady_clock::now();
};

/// Until he presses something, or has had the time to read it.
void SayThatItIsOpen() {
  fmt::print(stderr, "The game is already open.\n");
  if (!Window::Open({.title = Title, .size = NoticeSize, .picturesPerSecond = FramesPerSecond})) return;
  {
    // The inner block ends the engine before Window::Close is called.
    Engine engine(Folders());
    Scenes::Load("AlreadyOpen");
    Clock clock;
    for (int frame = 0; frame < NoticeFrames && !Engine::Quitting() && !Input::AnyWentDown(); ++frame)
      engine.Picture(clock.Next());
  }
  Window::Close();
}

/// False when the game could not begin.
bool Play(const Options& options) {
  Engine::Options folders = Folders();
  folders.realTime = !options.frames;
  // The seed comes from the clock only when somebody plays; runs with --frames or --shot keep the
  // default one and so can be repeated.
  if (options.IsPlayed()) folders.seed = uint64_t(std::chrono::system_clock::now().time_since_epoch().count());
  Engine engine(folders);
  const auto launch = Scenes::Load("Launch");
  Clock clock;
  // Counting begins at 1, so that a frames of 0 is not met and the game goes on until it is ended.
  for (int frame = 1; !Engine::Quitting() && !launch->failed; ++frame) {
    // Quitting is asked for before the last picture, which is still made in this round: with
    // --frames 1, one picture is made and the loop ends.
    if (frame == options.frames) Engine::Quit();
    // A fixed step makes a counted run independent of the speed of the machine.
    engine.Picture(options.frames ? Engine::UsualFrame : clock.Next());
  }
  return !launch->failed && !GameMain::GaveUp();
}

}

int main(int count, char** words) {
  // Only a whole path counts there. SDL would take an empty one for the root of the disk.
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data != '/') unsetenv("XDG_DATA_HOME");
  Options options;
  if (!Read(count, words, options)) {
    fmt::print(stderr, Usage);
    return 2;
  }
  // When several tools are asked for, the order here decides: check, films, clips, spots. None of
  // them claims the saves.
  if (options.check) return CheckContent(Folders()) ? 0 : 1;
  if (!options.films.empty()) return MakeSkillFilms(options.films) ? 0 : 1;
  if (!options.clips.empty()) {
    const Engine engine(Folders());
    return DrawClips(options.clips, options.shot) ? 0 : 1;
  }
  if (!options.spots.empty()) {
    Engine engine(Folders());
    return ShootPlace(engine, options.spots, options.size, options.shot) ? 0 : 1;
  }
  // Two that are played would overwrite each other's saves.
  std::optional<FolderClaim> saves;
  // The claim is made only for a game that is played, so pictures can be taken while one is open.
  // It lives in the optional until main returns, and so covers the whole of Play.
  if (options.IsPlayed() && saves.emplace(Folders().user).IsRefused()) {
    SayThatItIsOpen();
    return 1;
  }
  if (!Window::Open({.title = Title, .size = options.size, .picturesPerSecond = options.frames ? 0 : FramesPerSecond}))
    return 1;
  if (!options.frames) AudioDevice::UseSpeakers();
  // The picture has to be saved while the window is still open. It is not saved when Play fails.
  const bool good = Play(options) && (options.shot.empty() || Window::SaveLastPicture(options.shot));
  Window::Close();
  return good ? 0 : 1;
}
