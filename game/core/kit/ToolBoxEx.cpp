#include "game/core/kit/ToolBoxEx.h"

#include "engine/render/Camera.h"
#include "engine/render/pictures/DrawnTexture.h"
#include "engine/window/Window.h"

namespace {

std::string Quoted(std::string_view text) {
  std::string quoted = "\"";
  for (const char letter : text) {
    const bool plain = static_cast<unsigned char>(letter) >= ' ' && letter != '"' && letter != '\\';
    quoted += plain ? std::string(1, letter) : fmt::format("\\u{:04x}", int(letter));
  }
  return quoted + '"';
}

/// Gives a camera its target back, also when the task that borrowed it is stopped half way.
struct BorrowedCamera {
  ~BorrowedCamera() {
    if (camera) camera->m_Target = former;
  }

  Ref<Camera> camera;
  decltype(Camera::m_Target) former;
};

}

Task ToolBoxEx::CaptureCamera(Ref<Camera> camera) {
  if (!camera || !Window::IsOpen()) co_return;
  const Vector2 size = camera->PixelSize();
  const auto picture = std::make_shared<DrawnTexture>(size);
  const BorrowedCamera borrowed{camera, std::exchange(camera->m_Target, picture)};
  co_await NextFrame();
  co_await NextFrame();  // by now it has drawn, at whatever moment of a frame it was asked
  if (!camera) co_return;
  picture->Begin();
  Window::SavePicture(Files::UserFolder() / "0.png", size);
}

std::chrono::system_clock::time_point ToolBoxEx::ConvertIntDateTime(int64_t ticks) {
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
  return std::chrono::system_clock::time_point(Ticks(ticks));
}

std::string ToolBoxEx::HashtableToJson(const std::map<std::string, std::string>& table) {
  std::string pairs;
  for (const auto& [key, value] : table) pairs += (pairs.empty() ? "" : ",") + Quoted(key) + ":" + Quoted(value);
  return "{" + pairs + "}";
}
