#pragma once
#include <filesystem>
#include <span>
#include <string>

#include "engine/base/Math.h"

union SDL_Event;

/// The game's window with its drawing context. An engine without one runs the same and draws nothing.
class Window {
 public:
  struct Options {
    std::string title;
    Vector2 size{1280, 720};
    bool offscreen = false;     // a drawing context without a display; SDL_VIDEODRIVER=offscreen asks for the same
    int picturesPerSecond = 0;  // at the most; 0: as fast as they come
    /// Width by height. A narrower window shows a picture of this shape in its middle, and nothing above and below.
    float narrowest = 4.0f / 3;
  };
  /// False, with one line in the log, when there is neither a display nor a context without one.
  static bool Open(const Options& options);
  static void Close();
  static bool IsOpen();

  /// The number of the drawing context, or 0 without a window. It grows when the device took the context away and a new
  /// one stands ready: then all textures, buffers and shaders of the old one are gone and must be made again.
  static int Context();

  static void SetTitle(const std::string& title);

  /// Of the picture, in pixels as they are drawn; without a window that of the ImaginedScreen, so that what is on it
  /// can be told there too.
  static Vector2 Size();
  /// The same with what stays empty around the picture.
  static Vector2 WholeSize();
  /// The framebuffer that the picture is drawn into.
  static unsigned Frame();
  /// As far as the desktop has room for it.
  static void SetSize(Vector2 size);
  /// What a window gets that is to be so large: the same shape, but never larger than the desktop leaves room for.
  static Vector2 Fitted(Vector2 size);
  /// In the middle of its screen.
  static void Centre();
  /// Without a display there is no screen to fill.
  static void SetFullScreen(bool on);
  /// False on phones and tablets, where the game is the whole screen.
  static bool HasDesktop();
  /// The mouse's pointer, while it is over the window.
  static void ShowPointer(bool on);
  /// What the maker calls the device; empty where it doesn't tell.
  static std::string DeviceModel();

  /// Shows what was drawn, and waits when the next picture would come too early.
  static void Show();
  /// Writes the last picture of a game that has ended (Engine::Quit) as a PNG file.
  static bool SaveLastPicture(const std::filesystem::path& file);
  /// The same as red, green, blue and alpha of each pixel, the lowest row first.
  static std::span<const uint8_t> LastPixels();
  /// Writes what is being drawn into now, which has this size, as a PNG file.
  static bool SavePicture(const std::filesystem::path& file, Vector2 size);

 private:
  friend class InputSystem;
  static void Hear(const SDL_Event& event);
};
