/*
 * Runs the tests with SDL's offscreen video driver, so no window opens.
 */
#include <gmock/gmock.h>

#include <cstdlib>

int main(int argc, char** argv) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  testing::InitGoogleMock(&argc, argv);
  return RUN_ALL_TESTS();
}
