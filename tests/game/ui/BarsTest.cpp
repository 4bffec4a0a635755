#include <gmock/gmock.h>

#include "engine/render/text/TextMesh.h"
#include "engine/scene/files/Template.h"
#include "game/ui/bars/HPNumbers.h"
#include "game/ui/bars/HPSilder.h"
#include "game/ui/bars/SceneHpSilder.h"
#include "tests/support/TestEngine.h"

namespace {

class Bars : public testing::Test {
 protected:
  Object& Make(const char* path) {
    Object& made = *Assets::Load<Template>(path)->Instantiate();
    m_Engine.Frames(1);
    return made;
  }
  HPSilder& MakePageBar() {
    m_Engine.Write("Bar.xml", R"(<object name="Bar" rect="400x20">
      <HPSilder Front="Front" Back="Back" Back_From="#FF0000"/>
      <object name="Back" rect="400x20"><Image/></object><object name="Front" rect="400x20"><Image/></object>
    </object>)");
    return Make("Bar").Get<HPSilder>();
  }
  /// The part of 400 units that it covers; its left edge has to stay where it was.
  static float Shown(const Ref<Image>& image) {
    const Object& bar = image->Self();
    EXPECT_NEAR(bar.AnchoredPosition().x - bar.Size().x / 2, -200, 0.01);
    return std::round(bar.Size().x * 2.5f) / 1000;
  }

  TestEngine m_Engine;
};

}

TEST_F(Bars, OnAPageTheBackTrailsALossAndLeadsAGain) {
  HPSilder& bar = MakePageBar();
  int calls = 0;
  const Callback<> count(&calls, [&] { ++calls; });
  bar.SetPercent(0.5f, count);
  m_Engine.Frames(5);
  EXPECT_EQ(std::tuple(Shown(bar.Front), Shown(bar.Back), calls), std::tuple(0.5f, 1.0f, 0));
  m_Engine.Frames(1);
  EXPECT_EQ(std::tuple(Shown(bar.Back), calls), std::tuple(0.5f, 1));
  EXPECT_NEAR(bar.Back->Color().g, 0.5, 0.01);
  EXPECT_NEAR(bar.Back->Color().a, 0.9, 0.01);

  bar.SetPercent(0.5f, count);
  bar.SetPercent(0.4f, count);  // overtaken by the next
  m_Engine.Frames(2);
  bar.SetPercent(-3, count);
  m_Engine.Frames(10);
  EXPECT_EQ(std::tuple(Shown(bar.Front), Shown(bar.Back), calls), std::tuple(0.0f, 0.0f, 2));

  bar.SetPercent(0.8f, count);
  EXPECT_NEAR(Shown(bar.Back), 0.42, 0.001);
  m_Engine.Frames(3);
  EXPECT_LT(Shown(bar.Front), Shown(bar.Back));
  m_Engine.Frames(30);
  EXPECT_EQ(std::tuple(Shown(bar.Front), Shown(bar.Back), calls), std::tuple(0.8f, 0.8f, 2));
}

TEST_F(Bars, OnAPageAJumpIsNotRemembered) {
  HPSilder& bar = MakePageBar();
  bar.SetPercent(0.3f);
  m_Engine.Frames(10);
  bar.SetPercentNoAni(1);
  bar.SetPercent(0.3f);
  m_Engine.Frames(10);
  EXPECT_EQ(Shown(bar.Front), 1);
  bar.Refresh(0.6f);
  m_Engine.Frames(10);
  EXPECT_EQ(std::pair(Shown(bar.Front), Shown(bar.Back)), std::pair(0.6f, 1.0f));
}

TEST_F(Bars, OnAPageARefreshDuringAGainDoesNotOvershoot) {
  HPSilder& bar = MakePageBar();
  bar.SetPercent(0.2f);
  m_Engine.Frames(10);
  bar.SetPercent(1);
  m_Engine.Frames(4);
  bar.Refresh(1);
  m_Engine.Frames(40);
  EXPECT_EQ(Shown(bar.Front), 1);
}

TEST_F(Bars, OverAMonsterShowsAtAHitAndFades) {
  Object* monster = Object::Create("monster");
  monster->SetScale({-1, 1, 1});
  auto& bar = Make("Effect/HPBar").Get<SceneHpSilder>();
  bar.Self().SetParent(monster);
  bar.SetPercent(80, 80);
  bar.DisHpImmediate();
  m_Engine.Frames(20);
  EXPECT_FALSE(bar.Front->Enabled() || bar.Back->Enabled() || bar.Board->Enabled());

  bar.SetPercent(20, 80);
  m_Engine.Run(2.9f);
  for (const auto& part : {bar.Front, bar.Back}) {
    EXPECT_NEAR(part->WorldBounds().min.x, -0.6, 0.001) << "to the left, although its monster is mirrored";
    EXPECT_NEAR(part->WorldBounds().max.x, -0.3, 0.001);
  }
  EXPECT_TRUE(bar.Front->Enabled() && bar.Front->m_Color.a == 1 && bar.Board->m_Order >= 20);
  EXPECT_EQ(bar.Self().Child("HpText").Get<TextMesh>().m_Text, "20/80");
  EXPECT_FALSE(bar.Self().Child("HpText").Active());
  m_Engine.Run(1.1f);
  EXPECT_EQ(bar.Front->m_Color.a + bar.Back->m_Color.a + bar.Board->m_Color.a, 0);

  bar.SetPercent(0.1f, 80);
  m_Engine.Frames(10);
  EXPECT_GT(bar.Front->WorldBounds().Size().x, 0.05) << "who lives has something left";
  bar.SetPercent(0, 0);
  m_Engine.Frames(10);
  EXPECT_NEAR(bar.Front->Self().Scale().x, 0, 0.001);
}

TEST_F(Bars, ANumberIsARowOfDigitsThatRiseStraight) {
  Object& popup = *Assets::Load<Template>("Effect/HPChangeN")->Instantiate();
  auto& numbers = popup.Get<HPNumbers>();
  const auto shown = [&] {
    std::string text;
    for (const Sprite* digit : popup.GetAllBelow<Sprite>()) {
      EXPECT_NEAR(digit->Self().LocalPosition().x, float(text.size()) * numbers.Space, 0.001);
      EXPECT_GT(digit->Self().LocalPosition().y, 0);
      text += digit->m_Picture->name.back();
    }
    return text;
  };
  numbers.SetNumber(1204);
  m_Engine.Frames(20);
  EXPECT_EQ(shown(), "1204");
  numbers.SetNumber(7);
  m_Engine.Frames(20);
  EXPECT_EQ(shown(), "7");
}

TEST_F(Bars, AniCorEndsExactlyOnce) {
  std::vector<float> heard;
  AniCor run(
      1, [&](float part) { heard.push_back(part); }, [&] { heard.push_back(-1); });
  for (int i = 0; i < 5; ++i) run.Tick(0.5f);
  EXPECT_THAT(heard, testing::ElementsAre(0.5f, 1, 1, -1));
}
