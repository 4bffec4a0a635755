/*
 * Stages a crowded fight over boss music and measures the mix: the heroine and eight monsters
 * fight for 2400 frames while the largest sample heard in each frame is tracked. The peak must be
 * high enough to prove that there is noise, and may pass full scale only slightly and briefly.
 */
#include "engine/audio/AudioDevice.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/monsters/Monster.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/PlayerTest.h"

using Mix = PlayerTest;

TEST_F(Mix, OfACrowdStaysBelowFullScale) {
  BeginInPlay(R"(<object name="MusicRoot" template="Mood/Music3">
    <object name="Boss" template="Mood/BossMusic"/></object>)");
  ScriptMgr::Instance().RunScript("playSceneMusic(MusicRoot/Boss,0.7,0.7,0)");
  std::vector<Character*> fighters{MyPlayer::Instance()};
  for (int i = 1; i <= 8; ++i) {
    const auto* kind = BaseDataMananger::Instance().GetCharacterData(i == 1 ? "QJBigSwordman" : "QJSwordman");
    // Odd ones stand to the right and even ones to the left, ever farther out: 1.3, -1.6, 1.9 and
    // so on to -3.4.
    const float x = (1 + 0.3f * float(i)) * (i % 2 ? 1.0f : -1.0f);
    fighters.push_back(Monster::CreateMonsterTemp(i, kind, {x, 0.05f, 0}, x < 0));
  }
  game.Frames(1);

  float loudest = 0;
  int tooLoud = 0;  // frames, which the speakers' limiter turns down
  for (int frame = 0; frame < 40 * 60; ++frame) {
    if (frame % 12 == 0) Input::Press(frame % 480 < 240 ? Key::K : Key::J);
    if (frame % 12 == 4)
      for (const Key key : {Key::K, Key::J}) Input::Release(key);
    if (frame % 120 == 0) fighters[0]->SetActorFace(fighters[0]->Postion().x < 0);
    // Restored in each frame, since a death would thin out the crowd and quieten the mix.
    for (const Character* fighter : fighters) fighter->Property()->addCurHPToMax();
    game.Frames(1);
    float now = 0;
    for (const float sample : AudioDevice::Get()->Heard()) now = std::max(now, std::abs(sample));
    loudest = std::max(loudest, now);
    tooLoud += now >= 1;
  }
  EXPECT_GT(loudest, 0.4f) << "they fight";
  EXPECT_LT(loudest, 1.25f);
  EXPECT_LT(tooLoud, 3);
}
