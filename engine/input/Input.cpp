#include "engine/input/Input.h"

#include <SDL.h>

#include "engine/input/Window.h"
#include "engine/scene/Engine.h"

/// Hears what the window and the devices have to say.
class Events : public System {
  void Run(Phase) override {
    if (!SDL_WasInit(SDL_INIT_EVENTS)) return;
    for (SDL_Event event; SDL_PollEvent(&event);) Window::Hear(event);
  }
};

static const bool registered = System::Register<Events>(Phase::Events);
