#include "game/progression/items/GetThings.h"

#include <array>

#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/flow/GameStateMgr.h"
#include "game/progression/items/ItemData.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/widgets/SpriteArrayCash.h"
#include "game/ui/widgets/TweenAnimation.h"

COMPONENT(GetThings).Message("AnimationEnd", &GetThings::AnimationEnd);

namespace {

constexpr float ContentDelay = 0.3f;
constexpr float ReadingTime = 1;
constexpr float LongestLife = 4.5f;  // on a hidden canvas no fade plays, and none ends
constexpr int Rows = 6;

}

void GetThings::InitDetial(int id, int num, bool isFull) {
  auto& tables = BaseDataMananger::Instance();
  const SItemInfo* item = tables.GetItemInfo(id);
  const auto icon = item ? Self().Get<SpriteArrayCash>().GetByName(item->icon) : nullptr;
  if (!icon) return Self().Destroy();

  auto& image = Self().Child("neirong/yaoping").Get<Image>();
  image.SetPicture(icon);
  image.SetNativeSize();
  const auto words = [&](const std::string& key) { return tables.LSData().GetText(key); };
  const std::string gained = words("get") + words(item->name) + words("getNumber") + ToText(num);
  const char* none = item->max == 1 ? "getKnown" : "getNone";
  Self()
      .Child("neirong/Text")
      .Get<Text>()
      .SetText(!isFull    ? gained
               : num == 0 ? Fill(words(none), {words(item->name)})
                          : gained + words("getFull"));
  TakeFreeRow();
  for (auto* tween : Self().Child("neirong").GetAllBelow<TweenAnimation>(Object::Inactive::Included))
    m_DetailTween.emplace_back(tween);
  Begin();
}

void GetThings::Begin() {
  for (auto* tween : Self().Child("buttomIcon").GetAllBelow<TweenAnimation>(Object::Inactive::Included))
    tween->Play(true);
  Delay(ContentDelay, &GetThings::DetialFadeIn);
  Delay(LongestLife, &GetThings::End);
}

void GetThings::End() { Self().Destroy(); }

void GetThings::OnFrame() {
  const bool travels = GameStateMgr::Instance().IsIn(EGameState_Loading);
  if (std::exchange(m_Waits, travels) == travels) return;
  if (m_End) return End();
  Self().Child("neirong").SetActive(!travels);
  if (!travels) return Begin();
  for (const auto step : {&GetThings::DetialFadeIn, &GetThings::DetialFadeOut, &GetThings::End}) CancelDelay(step);
}

/// The highest of the rows that hold the fewest. A row is as high as the notice.
void GetThings::TakeFreeRow() {
  std::array<int, Rows> notices{};
  for (const Object* sibling : Self().Parent()->Children())
    if (const auto* other = sibling->TryGet<GetThings>(); other && other->m_Row >= 0) ++notices[size_t(other->m_Row)];
  m_Row = int(std::ranges::min_element(notices) - notices.begin());
  Self().SetAnchoredPosition(Self().AnchoredPosition() - Vector2(0, float(m_Row) * Self().Size().y));
}

void GetThings::DetialFadeIn() {
  for (const auto& tween : m_DetailTween) tween->Play(true);
  m_End = false;
}

void GetThings::AnimationEnd() {
  if (m_Waits) return;
  if (m_End)
    End();
  else
    Delay(ReadingTime, &GetThings::DetialFadeOut);
}

void GetThings::DetialFadeOut() {
  for (const auto& tween : m_DetailTween)
    if (tween->AType == TweenAnimation::AniType::ColorChild) tween->Play(false);
  m_End = true;
}
