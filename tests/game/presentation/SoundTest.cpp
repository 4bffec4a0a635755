/*
 * Plays sounds through the audio manager in a running test game and reads back what their sources
 * do: whether they play, how loud and from which side. A sound is known by the id that playing it
 * returns, while the source behind it serves others once it has ended. Loading takes time, which
 * is why the helpers let frames pass before they return. A scene's BGM sources are heard through a
 * shared track, which lives on when the scene is gone.
 */
#include <gmock/gmock.h>

#include "engine/scene/files/Files.h"
#include "engine/scene/files/Template.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/SceneMgr.h"
#include "game/presentation/audio/CGMusicControl.h"
#include "game/presentation/audio/TickMusicControl.h"
#include "game/presentation/audio/UIAudioData.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestGame.h"

// The game's side of sound: who is heard, how loud, and for how long.

namespace {

using Type = AudioMananger::AudioType;

class Sound : public testing::Test {
 protected:
  static AudioMananger& Audio() { return AudioMananger::Instance(); }
  static AudioSource& Track(const std::string& name) { return Object::Find("Music Cash/" + name)->Get<AudioSource>(); }

  /// Plays it, and waits until it is loaded.
  int Play(AudioMananger::AudioData data) {
    data.Type = Type::SE;
    const int id = Audio().Play(data);
    game.Frames(2);
    return id;
  }
  /// A music source of half the full volume.
  TickMusicControl& Source(const std::string& clip, const std::string& fields) {
    const std::string name = fmt::format("Source{}", ++m_Sources);
    game.Write(name + ".xml", fmt::format("<object name='s'><AudioSource clip='Auidio/{}' volume='0.5' loop='true'/>"
                                          "<MusicControl mAudioSource='.' {}/></object>",
                                          clip, fields));
    const Object* made = Assets::Load<Template>(name)->Instantiate();
    TickMusicControl::AddBelow(made);
    game.Frames(1);
    return made->Get<TickMusicControl>();
  }

  TestGame game{EGameState_Exit};
  int m_Sources = 0;
};

}

TEST_F(Sound, OneThatHasEndedIsUsedAgainAtOnce) {
  const int first = Play({.Path = "jump.wav", .Volume = 0.5f});
  EXPECT_EQ(first, 2);
  const AudioSource* source = Audio().GetAudioByID(first);
  ASSERT_TRUE(source && source->IsPlaying());
  EXPECT_EQ(source->Volume(), 0.5f);
  game.Run(1);
  EXPECT_EQ(Audio().GetAudioByID(first), nullptr);
  // The same source serves again, and it has to come back at full volume, not at the 0.5 of its
  // last sound.
  EXPECT_EQ(Audio().GetAudioByID(Audio().Play({.Path = "jump", .Type = Type::SE})), source);
  EXPECT_EQ(source->Volume(), 1);
}

TEST_F(Sound, OneThatIsStoppedWhileItLoadsNeverBegins) {
  const int id = Audio().Play({.Path = "ui_dying", .Type = Type::SE, .Loop = true});
  // No frame has passed since Play, so the clip isn't loaded yet; the frames that follow would
  // show a late load starting it after all.
  Audio().StopAudio(id);
  game.Frames(3);
  EXPECT_EQ(Audio().GetAudioByID(id), nullptr);
}

TEST_F(Sound, AStoppedOneServesOneLaterSoundAndNoMore) {
  for (const float outTime : {0.0f, 5.0f}) {  // the long fade outlasts the clip
    Audio().StopAudio(Play({.Path = "jump", .OutTime = outTime}));
    game.Run(1);
    const int a = Play({.Path = "jump", .Loop = true}), b = Play({.Path = "jump", .Loop = true});
    game.Run(6);
    // A source given back twice, once when stopped and once when its clip ended, would be handed
    // to both. The six seconds before also outlast the old fade of 5, so one left behind would
    // show in the volumes below.
    EXPECT_NE(Audio().GetAudioByID(a), Audio().GetAudioByID(b));
    for (const int id : {a, b}) {
      ASSERT_TRUE(Audio().GetAudioByID(id) && Audio().GetAudioByID(id)->IsPlaying());
      EXPECT_EQ(Audio().GetAudioByID(id)->Volume(), 1);
      Audio().StopAudio(id);
    }
  }
}

TEST_F(Sound, FadesInAndOut) {
  const int id = Play({.Path = "jump", .Volume = 0.8f, .Loop = true, .InTime = 1, .OutTime = 1, .Fadein = true});
  const AudioSource& source = *Audio().GetAudioByID(id);
  EXPECT_LT(source.Volume(), 0.05);
  game.Frames(100);
  EXPECT_NEAR(source.Volume(), 0.8, 1e-4);
  Audio().StopAudio(id);
  game.Frames(50);
  // Half of 0.8 after 50 frames and silent after 102: a time of 1 takes about 100 frames here.
  EXPECT_NEAR(source.Volume(), 0.4, 0.02);
  game.Frames(52);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(Sound, TheFadeBetweenLevelsLeavesThePlayersVolumesAlone) {
  Audio().SetSoundValue(0.9f);
  // Above 1 and therefore ignored: the preference read below is still 0.9.
  Audio().SetSoundValue(1.5f);
  const AudioSource& source = *Audio().GetAudioByID(Play({.Path = "jump", .Loop = true}));
  Audio().ChangeVolumeByLevel(3, false);
  // The first step of the fade comes at once: 0.8 * 0.9 = 0.72.
  EXPECT_FLOAT_EQ(source.Volume(), 0.72f);
  game.Run(1);
  EXPECT_EQ(source.Volume(), 0);
  EXPECT_EQ(Preferences::Get("SoundValue", -1), 0.9f) << "who ends the game now isn't left with silence";

  Audio().SetSoundValue(0.4f);
  Audio().ChangeVolumeByLevel(3, true);
  game.Run(1);
  EXPECT_EQ(source.Volume(), 0.4f);
  Audio().SetMute(true);
  EXPECT_EQ(source.Volume(), 0);
  game.Restart(EGameState_Exit);
  // Asks the manager, as source belonged to the game before the restart.
  EXPECT_EQ(Audio().Heard(Type::SE), 0) << "silence is kept, too";
  Audio().SetMute(false);
  EXPECT_EQ(Audio().Heard(Type::SE), 0.4f);
}

TEST_F(Sound, ATimedCallComesOnce) {
  int calls = 0;
  // The first two are due within the five frames below, the third only after half a second; a
  // count above 3 would mean that one came again.
  for (const float time : {0.0f, 1 / 60.0f, 0.5f}) Audio().PlayBySpineAni(time, {this, [&] { ++calls; }});
  game.Frames(5);
  EXPECT_EQ(calls, 2);
  game.Run(1);
  EXPECT_EQ(calls, 3);
}

TEST_F(Sound, ScriptsPlayMusicWithoutBeginningItTwice) {
  for (int i = 0; i < 2; ++i) {
    ScriptMgr::Instance().RunScript("playBGM('Title',0,0)");
    game.Frames(2);
  }
  ASSERT_NE(Audio().GetAudioByID(2), nullptr);
  EXPECT_EQ(Audio().GetAudioByID(2)->Volume(), 1);
  ScriptMgr::Instance().RunScript("playAudio('jump','jump')");
  game.Frames(2);
  // Ids go up from 2, so the 3 shows that the repeated playBGM took none.
  ASSERT_NE(Audio().GetAudioByID(3), nullptr);
  EXPECT_EQ(Audio().GetAudioByID(3)->m_Clip->Name(), "jump");
}

TEST_F(Sound, EveryKindOfThePagesHasASound) {
  for (const auto& [name, kind] : NamesOf(EUIAudioType()))
    EXPECT_NE(Assets::Load<AudioClip>("Auidio/SE/" + BaseDataMananger::Instance().GetUIAudioData(kind)), nullptr)
        << name;
}

// --- music sources

TEST_F(Sound, ATrackFollowsItsSourceAndOutlivesTheScene) {
  Audio().SetMusicValue(0.5f);
  TickMusicControl& source = Source("BGM/Title", "mType='BGM'");
  // The player's 0.5 times the source's own 0.5.
  EXPECT_EQ(Track("BGM").Volume(), 0.25f);
  source.PlayFadeOut(0.5f);
  game.Frames(24);
  EXPECT_TRUE(Track("BGM").IsPlaying());
  game.Frames(3);
  EXPECT_FALSE(Track("BGM").IsPlaying());

  Source("BGM/Title", "mType='BGM'");
  SceneMgr::Instance().LoadSceneAsync("1");
  game.Run(1);
  EXPECT_TRUE(Track("BGM").IsPlaying()) << "the same music begins again after it was stopped";
}

TEST_F(Sound, TheTitlesMusicBeginsInALongNoticeAndKeepsTheTrack) {
  Object::Create("Opening")->Add<CGMusicControl>();
  Skeleton& notice = Assets::Load<Template>("Spine/UI_Saving")->Instantiate()->Get<Skeleton>();
  notice.Play("in", false);
  game.Run(12);
  EXPECT_FALSE(Track("BGM").IsPlaying());
  // The music has to begin somewhere in these thirty seconds, and the change of scene has to leave
  // it playing.
  game.Run(30);
  SceneMgr::Instance().LoadSceneAsync("1");
  game.Run(1);
  EXPECT_TRUE(Track("BGM").IsPlaying());
}

TEST_F(Sound, ASourceIsHeardFromWhereItIs) {
  const Object& place = Source("BSE/ford", "mType='SE' Is3DMusic='true' MinDistance='2' MaxDistance='12'").Self();
  const AudioSource& source = place.Get<AudioSource>();
  // Full volume up to distance 2 and silence from 12 on, with a straight line between: at 11 it is
  // 0.5 * (12 - 11) / 10 = 0.05. Pan is positive while she stands far enough to the left of the
  // source, which is then on her right.
  const struct {
    float x, volume, pan;
  } cases[] = {{-1, 0.5f, 0}, {-6.077401f, 0.296f, 0.425f}, {11, 0.05f, -0.85f}, {13, 0, -0.85f}};
  for (const auto& [x, volume, pan] : cases) {
    MyPlayer::Instance()->SetPostion({x, 0, 0});
    game.Frames(1);
    EXPECT_NEAR(source.Volume(), volume, 0.001) << x;
    EXPECT_NEAR(source.m_Pan, pan, 0.001) << x;
  }
}
