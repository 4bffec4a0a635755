/*
 * Plays generated tones through AudioSource and measures the samples that AudioDevice gives out
 * for each frame. The fixture writes a WAV file, loads it as a clip and puts it on a new object;
 * Frame and Listen then move the engine on by one frame and look at what was heard. Since
 * listening itself takes a frame, the tests count those frames when they expect a sound to end.
 */
#include <sndfile.h>

#include <numbers>
#include <span>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "tests/support/RealTime.h"
#include "tests/support/TestEngine.h"

namespace {

constexpr int Rate = AudioDevice::SamplesPerSecond;
constexpr int FrameSamples = Rate / 60;

struct Loudness {
  float left, right;
};

/// What reaches the player's ears, frame by frame.
class AudioTest : public testing::Test {
 protected:
  /// A file with a tone of 480 Hz and half the full strength, as long as so many frames.
  std::shared_ptr<AudioClip> Tone(const std::string& name, int frames, int channels = 1) {
    std::vector<float> samples;
    // One wave takes 100 samples, which is 480 Hz at 48000 samples a second. Only the first
    // channel has the tone; the second is silent, so a mix-up of the sides can be heard.
    for (int i = 0; i < frames * FrameSamples; ++i)
      for (int channel = 0; channel < channels; ++channel)
        samples.push_back(channel ? 0 : 0.5f * std::sin(float(i % 100) / 50 * std::numbers::pi_v<float>));
    // Write puts an empty file in place, which sf_open then overwrites; libsndfile makes no
    // folders by itself.
    engine.Write(name + ".wav", "");
    SF_INFO info{};
    info.samplerate = Rate;
    info.channels = channels;
    info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    SNDFILE* file = sf_open((engine.Folder() / "content" / (name + ".wav")).c_str(), SFM_WRITE, &info);
    // The count is in single samples over all channels, not in frames of the file.
    sf_write_float(file, samples.data(), sf_count_t(samples.size()));
    // Closing completes the header and the data, so it must come before the clip is loaded.
    sf_close(file);
    return Assets::Load<AudioClip>(name);
  }
  AudioSource* Put(std::shared_ptr<AudioClip> clip) {
    auto* source = Object::Create("sound")->Add<AudioSource>();
    source->m_Clip = std::move(clip);
    return source;
  }

  // The span looks into the device's own samples, left and right in turn, so it should be used
  // before the next frame runs.
  std::span<const float> Frame() {
    engine.Frames(1);
    return AudioDevice::Get()->Heard();
  }
  /// The strongest sample of the next frame, on either side.
  Loudness Listen() {
    Loudness loudness{0, 0};
    const auto heard = Frame();
    for (size_t i = 0; i < heard.size(); i += 2) {
      loudness.left = std::max(loudness.left, std::abs(heard[i]));
      loudness.right = std::max(loudness.right, std::abs(heard[i + 1]));
    }
    return loudness;
  }

  TestEngine engine;
};

}

TEST_F(AudioTest, ASoundEndsAtTheRightFrame) {
  AudioSource* source = Put(Tone("tone", 6));
  EXPECT_EQ(source->m_Clip->Name(), "tone");
  EXPECT_FLOAT_EQ(source->m_Clip->Seconds(), 0.1f);
  for (const auto& [pitch, frames] : {std::pair{1.0f, 6}, {2.0f, 3}, {0.5f, 12}}) {
    source->m_Pitch = pitch;
    source->Play();
    // The sound must still play one frame before its end and be over one frame later, so an error
    // of a single frame shows. Six frames at double pitch last 3, at half pitch 12.
    engine.Frames(frames - 1);
    EXPECT_TRUE(source->IsPlaying()) << pitch;
    engine.Frames(1);
    EXPECT_FALSE(source->IsPlaying()) << pitch;
  }
  // Slow motion stretches the game, not what is heard.
  Time::SetScale(0);
  source->m_Pitch = 1;
  source->Play();
  engine.Frames(6);
  EXPECT_FALSE(source->IsPlaying());

  // A slow picture is heard for as long as it takes.
  source->Play();
  (*engine).Picture(0.084f);
  // 0.084 seconds are 5.04 frames, so five frames of two channels are heard at once. Of the six
  // frames of the tone one is left, and the next picture ends it.
  EXPECT_EQ(AudioDevice::Get()->Heard().size(), 5 * FrameSamples * 2);
  EXPECT_TRUE(source->IsPlaying());
  engine.Frames(1);
  EXPECT_FALSE(source->IsPlaying());

  source->m_Loop = true;
  source->Play();
  // Twenty frames are more than three rounds of the six-frame tone.
  engine.Frames(20);
  EXPECT_TRUE(source->IsPlaying());
}

TEST_F(AudioTest, PanTakesFromTheOtherSide) {
  AudioSource* source = Put(Tone("tone", 100));
  source->Play();
  // A pan to one side leaves that side at full strength and lowers the other by its amount: 0.5
  // halves the left, -0.25 leaves the right three quarters. The tone peaks at 0.5, hence the
  // factor below.
  for (const auto& [pan, left, right] :
       std::vector<std::array<float, 3>>{{0, 1, 1}, {-1, 1, 0}, {1, 0, 1}, {0.5f, 0.5f, 1}, {-0.25f, 1, 0.75f}}) {
    source->m_Pan = pan;
    engine.Frames(1);  // it glides there
    const Loudness heard = Listen();
    EXPECT_NEAR(heard.left, 0.5f * left, 0.01f) << pan;
    EXPECT_NEAR(heard.right, 0.5f * right, 0.01f) << pan;
  }
}

TEST_F(AudioTest, TwoChannelsStayApart) {
  Put(Tone("left", 10, 2))->Play();
  const Loudness heard = Listen();
  EXPECT_NEAR(heard.left, 0.5f, 0.01f);
  EXPECT_NEAR(heard.right, 0, 1e-6f);
}

TEST_F(AudioTest, PitchIsHeard) {
  AudioSource* source = Put(Tone("tone", 100));
  source->Play();
  for (const float pitch : {1.0f, 2.0f, 0.5f}) {
    source->m_Pitch = pitch;
    int waves = 0;
    float last = 0;
    for (int frame = 0; frame < 10; ++frame) {
      const auto heard = Frame();
      // Counts where the left side rises through zero, once a wave. The exchange stands first, so
      // last moves on with every sample.
      for (size_t i = 0; i < heard.size(); i += 2) waves += std::exchange(last, heard[i]) < 0 && heard[i] >= 0;
    }
    // Ten frames are a sixth of a second, so 80, 160 and 40 waves are due. One may be cut off at
    // the edge.
    EXPECT_NEAR(float(waves), 480 * pitch / 6, 1) << pitch;
  }
}

TEST_F(AudioTest, VolumeGlides) {
  AudioSource* source = Put(Tone("tone", 100));
  source->SetVolume(3);
  // Volume is held to 1 at the most.
  EXPECT_EQ(source->Volume(), 1);
  source->Play();
  engine.Frames(1);
  // A tone of 480 Hz and this strength never steps farther than this from one sample to the next.
  const float steepest = 0.5f * 480 * 2 * std::numbers::pi_v<float> / Rate * 1.1f;
  // The last left sample of the frame before, so that a jump at the border between two frames
  // counts too.
  float last = AudioDevice::Get()->Heard().end()[-2];
  const auto listen = [&] {
    float step = 0;
    for (int frame = 0; frame < 4; ++frame) {
      const auto heard = Frame();
      for (size_t i = 0; i < heard.size(); i += 2)
        step = std::max(step, std::abs(heard[i] - std::exchange(last, heard[i])));
    }
    return step;
  };
  source->SetVolume(0.2f);
  EXPECT_LT(listen(), steepest);
  EXPECT_NEAR(Listen().left, 0.1f, 0.01f);
  // Listen has played a frame that the lambda didn't see, so last must be fetched again.
  last = AudioDevice::Get()->Heard().end()[-2];
  source->SetVolume(1);
  EXPECT_LT(listen(), steepest);
  source->Stop();
  EXPECT_FALSE(source->IsPlaying());
  // Stop counts at once for IsPlaying, but the sound still fades, and that mustn't crack either.
  // After these four frames nothing is left.
  EXPECT_LT(listen(), steepest);
  EXPECT_EQ(Listen().left, 0);
}

TEST_F(AudioTest, AnInactiveObjectIsSilent) {
  AudioSource* source = Put(Tone("tone", 100));
  source->Play();
  EXPECT_GT(Listen().left, 0.4f);
  source->Self().SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  source->Play();
  EXPECT_FALSE(source->IsPlaying());
  // Some frames pass before silence is expected, for a sound that is cut off fades out.
  engine.Frames(3);
  EXPECT_EQ(Listen().left, 0);
  source->Self().SetActive(true);
  // Becoming active again doesn't resume the sound; only a new Play does.
  EXPECT_EQ(Listen().left, 0);
  source->Play();
  EXPECT_GT(Listen().left, 0.4f);
  source->Self().Destroy();
  engine.Frames(3);
  EXPECT_EQ(Listen().left, 0);

  AudioSource* without = Put(nullptr);
  without->Play();
  EXPECT_FALSE(without->IsPlaying());
}

TEST_F(AudioTest, ManySoundAtOnceAndEveryOneEnds) {
  const auto tone = Tone("tone", 6);
  std::vector<AudioSource*> sources;
  for (int i = 0; i < 300; ++i) {
    sources.push_back(Put(tone));
    sources.back()->SetVolume(0.01f);
    sources.back()->Play();
  }
  engine.Frames(1);
  // The device may turn some of the 300 away, but at least 100 must play together, and the log
  // names the clip for which there was no room.
  EXPECT_GE(std::ranges::count_if(sources, &AudioSource::IsPlaying), 100);
  EXPECT_TRUE(engine.Logged("tone: too many sounds at once"));
  engine.Frames(5);
  EXPECT_EQ(std::ranges::count_if(sources, &AudioSource::IsPlaying), 0);
  // The ended sounds have given their room back, so a source can play again.
  sources.back()->Play();
  EXPECT_TRUE(sources.back()->IsPlaying());
}

TEST_F(AudioTest, ALongSoundIsReadBesideTheGameAndMayBePlayedOrDroppedAtOnce) {
  const RealTimeLoads realTime;
  engine.Restart();
  // Nobody keeps this clip, so it is let go right after loading has begun, and the Sweep follows
  // at once.
  Tone("dropped", 600, 2);
  Assets::Sweep();
  AudioSource* source = Put(Tone("tune", 240, 2));
  source->Play();
  engine.Frames(230);
  // 230 frames, this one and the 10 below make 241, one more than the tune has. The silent right
  // side shows that the channels haven't slipped against each other.
  const Loudness heard = Listen();
  EXPECT_GT(heard.left, 0.2f);
  EXPECT_LT(heard.right, 0.01f);
  engine.Frames(10);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, WhileTheGameStandsStillSoDoItsSounds) {
  const RealTimeLoads realTime;
  engine.Restart();
  AudioSource* source = Put(Tone("tone", 30));
  source->Play();
  engine.Frames(10);
  Engine::SetFocus(false);
  // These 100 frames mustn't count. Before them 10 are played, then 2, 1 by Listen and 16, which
  // makes 29 of 30, so the sound ends with the single frame at the close.
  engine.Frames(100);
  EXPECT_TRUE(source->IsPlaying());
  Engine::SetFocus(true);
  engine.Frames(2);
  EXPECT_GT(Listen().left, 0.4f);
  engine.Frames(16);
  EXPECT_TRUE(source->IsPlaying());
  engine.Frames(1);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, BrokenFilesAreNamed) {
  // The file exists but holds no sound, so loading gives nothing and the log tells which file it
  // was.
  engine.Write("text.wav", "no sound");
  EXPECT_FALSE(Assets::Load<AudioClip>("text"));
  EXPECT_TRUE(engine.Logged("text.wav"));
  EXPECT_FALSE(Assets::Load<AudioClip>("none"));
}
