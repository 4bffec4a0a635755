#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

// Each run has a user folder of its own, so that no test meets a player's saves or another run's.
class UserFolder : public testing::Environment {
  std::string m_Path = std::filesystem::temp_directory_path() / "heroine-XXXXXX";

  void SetUp() override {
    ASSERT_TRUE(mkdtemp(m_Path.data())) << m_Path;
    setenv("XDG_DATA_HOME", m_Path.c_str(), 1);
    setenv("TEST_TMPDIR", m_Path.c_str(), 1);
  }
  void TearDown() override { std::filesystem::remove_all(m_Path); }
};

// Drivers for drawing stay loaded: what they keep to their end would count as leaked afterwards.
extern "C" int dlclose(void*) noexcept { return 0; }

int main(int argc, char** argv) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  testing::InitGoogleMock(&argc, argv);
  testing::AddGlobalTestEnvironment(new UserFolder);
  return RUN_ALL_TESTS();
}
