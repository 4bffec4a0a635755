/*
 * Reads the device's model and desktop ability once, at construction; IsPad then judges by the
 * stored model alone.
 */
#include "game/ui/screen/CheckDevice.h"

#include <algorithm>
#include <cctype>

#include "engine/base/Text.h"
#include "engine/window/Window.h"
#include "game/core/SingletonMaking.h"

SINGLETON(CheckDevice);

CheckDevice::CheckDevice() : m_Model(Window::DeviceModel()), m_HasDesktop(Window::HasDesktop()) {}

bool CheckDevice::IsPad() const {
  std::string model(Trim(m_Model));
  // tolower needs an unsigned value, as a negative char is undefined for it.
  std::ranges::transform(model, model.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
  return model.starts_with("ipa");
}
