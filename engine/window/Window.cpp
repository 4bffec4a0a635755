#include "engine/window/Window.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <stb_image_write.h>

#include <chrono>
#include <cstdlib>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/Engine.h"
#include "engine/scene/files/Files.h"
#include "engine/window/ImaginedScreen.h"
#include "engine/window/Letterbox.h"

namespace {

using Clock = std::chrono::steady_clock;

/// A display that holds the pace gets this much room to do so.
constexpr Clock::duration DisplayRoom = std::chrono::milliseconds(2);
constexpr int StillPicture = 100;  // in milliseconds, while the game stands still
constexpr int PicturesToRest = 3;
/// A game that begins behind other windows gets as far as its title, and then waits there. It has begun sooner for a
/// player who has pressed something.
constexpr int PicturesToBegin = 480;

SDL_Window* s_Window = nullptr;
SDL_GLContext s_Context = nullptr;
int s_ContextNumber = 0;
bool s_TellsLoss = false;  // the context can be asked whether it still works
int s_Pictures = 0;
int s_StillPictures = 0;

struct Borders {
  int top = 0, left = 0, bottom = 0, right = 0;
  bool operator==(const Borders&) const = default;
};
Borders s_Borders;  // of the window, when it had some

float s_Narrowest = Window::Options().narrowest;
Letterbox s_Letterbox;

int s_PicturesPerSecond = 0;
bool s_DisplayHoldsPace = false;
Clock::time_point s_Due;  // the next picture

struct Pixels {
  int width = 0, height = 0;
  std::vector<unsigned char> pixels;
};
Pixels s_LastPicture;

bool Offscreen() { return std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen"; }
bool OnWayland() { return std::string_view(SDL_GetCurrentVideoDriver()) == "wayland"; }
bool Begins() { return s_PicturesPerSecond > 0 && s_Pictures < PicturesToBegin; }
int Display() { return std::max(SDL_GetWindowDisplayIndex(s_Window), 0); }
bool Has(SDL_WindowFlags flag) { return (SDL_GetWindowFlags(s_Window) & flag) != 0; }

/// A window that fills the screen has no borders and a maximised one only some, and will have them again.
const Borders& FindBorders() {
  SDL_PumpEvents();
  Borders now;
  SDL_GetWindowBordersSize(s_Window, &now.top, &now.left, &now.bottom, &now.right);
  return s_Borders = {std::max(now.top, s_Borders.top), std::max(now.left, s_Borders.left),
                      std::max(now.bottom, s_Borders.bottom), std::max(now.right, s_Borders.right)};
}

/// Where the desktop has room for the window, without its borders.
SDL_Rect Room() {
  SDL_Rect room{};
  SDL_GetDisplayUsableBounds(Display(), &room);
  // Wayland tells neither of panels nor of borders, and places the window itself, so a tenth stays free.
  if (OnWayland()) return {room.x, room.y, room.w - room.w / 10, room.h - room.h / 10};
  const auto& [top, left, bottom, right] = FindBorders();
  return {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
}

SDL_Window* MakeWindow(const char* title, int width, int height) {
  return SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                          SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

/// The display holds the pace where it shows each of our pictures equally often. A faster one still shows each whole.
void FollowDisplay() {
  SDL_DisplayMode mode{};
  const bool isKnown = s_PicturesPerSecond > 0 && !Offscreen() && SDL_GetCurrentDisplayMode(Display(), &mode) == 0;
  const int times = isKnown ? (mode.refresh_rate + 1) / s_PicturesPerSecond : 0;
  const bool equally = times > 0 && mode.refresh_rate - times * s_PicturesPerSecond <= 1;
  const bool follows = SDL_GL_SetSwapInterval(equally ? times : std::min(times, 1)) == 0;
  // Under Wayland SDL takes a longer interval for 1. Where late pictures may be torn, it answers with a minus.
  s_DisplayHoldsPace = follows && equally && std::abs(SDL_GL_GetSwapInterval()) == times;
}

/// Pictures of a game that stands still: a few, until all is as it stays, and a few more after each event.
void AwaitEvent() {
  ++s_StillPictures;
  while (!SDL_WaitEventTimeout(nullptr, StillPicture))
    if (s_StillPictures < PicturesToRest) return;
  s_StillPictures = 0;
}

void KeepPace() {
  if (s_PicturesPerSecond == 0) return glFinish();  // or pictures that wait to be drawn fill the memory
  if (Engine::StandsStill() && !Engine::Quitting()) AwaitEvent();
  const Clock::duration length =
      std::chrono::duration_cast<Clock::duration>(std::chrono::seconds(1)) / s_PicturesPerSecond;
  s_Due = std::max(s_Due + length - (s_DisplayHoldsPace ? DisplayRoom : Clock::duration()), Clock::now());
  std::this_thread::sleep_until(s_Due);
}

bool MakeContext() {
  s_Context = SDL_GL_CreateContext(s_Window);
  if (!s_Context) return false;
  ++s_ContextNumber;
  s_TellsLoss = epoxy_has_gl_extension("GL_KHR_robustness");
  // Or a window that holds its colours as sRGB would brighten them once more.
  if (epoxy_has_gl_extension("GL_EXT_sRGB_write_control")) glDisable(GL_FRAMEBUFFER_SRGB);
  FollowDisplay();
  return true;
}

void RenewContext() {
  SDL_GL_DeleteContext(s_Context);
  if (MakeContext()) return;
  Log::Error("the drawing context is lost: {}", SDL_GetError());
  Engine::Quit();
}

/// Of what is being drawn into.
Pixels ReadPicture(Vector2 size) {
  Pixels picture{int(size.x), int(size.y), {}};
  picture.pixels.resize(size_t(picture.width) * size_t(picture.height) * 4);
  glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  for (size_t i = 3; i < picture.pixels.size(); i += 4) picture.pixels[i] = 255;
  return picture;
}

bool IsPress(const SDL_Event& event) {
  return event.type == SDL_KEYDOWN || event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_CONTROLLERBUTTONDOWN ||
         event.type == SDL_JOYBUTTONDOWN;
}

bool WritePng(const std::filesystem::path& file, const Pixels& picture) {
  if (picture.pixels.empty()) return false;
  std::string png;
  auto append = [](void* text, void* data, int size) {
    static_cast<std::string*>(text)->append(static_cast<char*>(data), size_t(size));
  };
  stbi_flip_vertically_on_write(true);
  stbi_write_png_to_func(append, &png, picture.width, picture.height, 4, picture.pixels.data(), 0);
  return Files::Write(file, png);
}

class Screen : public System {
  void Run(Phase) override { Window::Show(); }
};
const bool windowRegistered = System::Register<Screen>(Phase::Show);

}

bool Window::Open(const Options& options) {
  Close();
  if (options.offscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");

  // The search for a display prints a complaint of its own where this folder is unknown.
  const bool folderUnknown = !std::getenv("XDG_RUNTIME_DIR");
  if (folderUnknown) setenv("XDG_RUNTIME_DIR", "/", 1);
  const bool video = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  if (folderUnknown) unsetenv("XDG_RUNTIME_DIR");

  // Without a display SDL takes a driver that shows nothing, and says nothing.
  const char* asked = SDL_GetHint(SDL_HINT_VIDEODRIVER);
  if (!video || (Offscreen() && (!asked || !*asked))) {
    Log::Error("there is no display to open a window on (SDL_VIDEODRIVER=offscreen runs the game without one)");
    Close();
    return false;
  }
  // Before the driver is there, SDL takes no notice of them.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);
  SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
  SDL_StopTextInput();  // until somebody wants to type
  s_PicturesPerSecond = options.picturesPerSecond;
  s_Narrowest = options.narrowest;
  const auto make = [&] {
    s_Window = MakeWindow(options.title.c_str(), int(options.size.x), int(options.size.y));
    return s_Window && MakeContext();
  };
  if (!make()) {
    const std::string refusal = SDL_GetError();
    // The desktop's OpenGL may still run the same shaders.
    if (s_Window) SDL_DestroyWindow(s_Window);
    SDL_GL_ResetAttributes();
    if (!make() || !epoxy_has_gl_extension("GL_ARB_ES3_compatibility")) {
      Log::Error("there is no window with OpenGL ES 3.0: {}", refusal);
      Close();
      return false;
    }
  }
  s_Pictures = 0;
  s_Borders = {};
  s_LastPicture = {};
  if (s_PicturesPerSecond > 0 && Fitted(options.size) != options.size) SetSize(options.size);
  return true;
}

void Window::Close() {
  if (s_Context) SDL_GL_DeleteContext(s_Context);
  if (s_Window) SDL_DestroyWindow(s_Window);
  s_Context = nullptr;
  s_Window = nullptr;
  s_Narrowest = Options().narrowest;
  for (const Uint32 part : {SDL_INIT_GAMECONTROLLER, SDL_INIT_VIDEO})
    if (SDL_WasInit(part)) SDL_QuitSubSystem(part);
}

bool Window::IsOpen() { return s_Window; }
int Window::Context() { return IsOpen() ? s_ContextNumber : 0; }

void Window::SetTitle(const std::string& title) {
  if (s_Window) SDL_SetWindowTitle(s_Window, title.c_str());
}

Vector2 Window::Size() {
  const Vector2 whole = WholeSize();
  return {whole.x, s_Narrowest > 0 ? std::min(whole.y, std::round(whole.x / s_Narrowest)) : whole.y};
}

unsigned Window::Frame() { return Size() == WholeSize() ? 0 : s_Letterbox.Frame(Size(), s_ContextNumber); }

Vector2 Window::WholeSize() {
  if (!s_Window) return ImaginedScreen::s_Size;
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(s_Window, &width, &height);
  return {width, height};
}

void Window::SetSize(Vector2 size) {
  if (!s_Window) return;
  size = Fitted(size);
  if (Has(SDL_WINDOW_MAXIMIZED)) SDL_RestoreWindow(s_Window);
  if (!Offscreen()) return SDL_SetWindowSize(s_Window, int(size.x), int(size.y));
  // What lies behind a window without a display never changes its size, so it gets another one.
  SDL_Window* old = s_Window;
  s_Window = MakeWindow(SDL_GetWindowTitle(old), int(size.x), int(size.y));
  SDL_GL_MakeCurrent(s_Window, s_Context);
  SDL_DestroyWindow(old);
  SDL_FlushEvent(SDL_WINDOWEVENT);  // the focus that went with it is the new one's
}

Vector2 Window::Fitted(Vector2 size) {
  if (!s_Window || Offscreen()) return size;
  const SDL_Rect room = Room();
  const Vector2 part = Vector2(room.w, room.h) / size;
  return glm::floor(size * std::min({part.x, part.y, 1.0f}));
}

void Window::Centre() {
  if (!s_Window || Offscreen()) return;
  const SDL_Rect room = Room();
  int width = 0, height = 0;
  SDL_GetWindowSize(s_Window, &width, &height);
  SDL_SetWindowPosition(s_Window, room.x + (room.w - width) / 2, room.y + (room.h - height) / 2);
}

void Window::SetFullScreen(bool on) {
  if (!s_Window || Offscreen() || on == Has(SDL_WINDOW_FULLSCREEN)) return;
  SDL_Rect screen;
  if (on && !OnWayland() && FindBorders() == Borders() && SDL_GetDisplayBounds(Display(), &screen) == 0) {
    // Without a window manager nobody else makes it so large.
    SDL_SetWindowPosition(s_Window, screen.x, screen.y);
    SDL_SetWindowSize(s_Window, screen.w, screen.h);
  }
  SDL_SetWindowFullscreen(s_Window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool Window::HasDesktop() {
  const std::string_view platform = SDL_GetPlatform();
  return platform != "Android" && platform != "iOS";
}

void Window::ShowPointer(bool on) {
  if (s_Window && on != (SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE)) SDL_ShowCursor(on);
}

std::string Window::DeviceModel() { return Files::Read("/sys/class/dmi/id/product_name").value_or(""); }

void Window::Show() {
  if (!s_Window) return;
  if (Frame()) s_Letterbox.Show(WholeSize());
  if (Engine::Quitting()) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    s_LastPicture = ReadPicture(WholeSize());
  }
  SDL_GL_SwapWindow(s_Window);
  if (s_TellsLoss && glGetGraphicsResetStatusKHR() != GL_NO_ERROR) RenewContext();
  if (Begins() && ++s_Pictures == PicturesToBegin && !Offscreen()) Engine::SetFocus(Has(SDL_WINDOW_INPUT_FOCUS));
  KeepPace();
}

std::span<const uint8_t> Window::LastPixels() { return s_LastPicture.pixels; }

bool Window::SaveLastPicture(const std::filesystem::path& file) { return WritePng(file, s_LastPicture); }

bool Window::SavePicture(const std::filesystem::path& file, Vector2 size) {
  return s_Window && WritePng(file, ReadPicture(size));
}

void Window::Hear(const SDL_Event& event) {
  if (event.type == SDL_QUIT) Engine::Quit();
  if (event.type == SDL_RENDER_DEVICE_RESET) RenewContext();
  if (IsPress(event)) s_Pictures = PicturesToBegin;
  if (event.type == SDL_WINDOWEVENT && !Begins()) {
    if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Engine::SetFocus(true);
    if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Engine::SetFocus(false);
  }
  if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_DISPLAY_CHANGED) FollowDisplay();
  if (event.type == SDL_KEYDOWN) Engine::SetFocus(true);  // whatever the desktop tells of it, or doesn't
}
