#include "engine/physics/Body.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/input/touch/MobileInputView.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/looks/ThingPrompt.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/presentation/PossibleTimes.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/presentation/staging/Vanishing.h"
#include "game/script/ScriptLock.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/hud/NameKey.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/SceneBlackPage.h"
#include "game/ui/pages/ShowTipsPage.h"
#include "game/ui/widgets/Fades.h"

// How scripts hide and show actors and scenery, and what they ask of the HUD.

namespace {

UIManager& Pages() { return UIManager::Instance(); }
MainPage* Hud() { return Pages().GetUIPage<MainPage>(UIPage::MainPage); }

// --- actors

/// Monsters go on where they stood. Shadows stay away.
void ShowHidden() {
  for (const auto& who : ScriptMgr::Instance().m_HideObjList) {
    if (!who || !who->Self().ActiveInTree()) continue;
    Vanishing::Fade(who->Self(), true);
    if (auto* monster = dynamic_cast<Monster*>(who.Get())) monster->Hold(false, Owner(&ScriptMgr::Instance()));
  }
}

/// Who hides somebody and is removed would leave him so.
ScriptLock s_Hidden([](bool on) {
  if (!on) ShowHidden();
});

/// (hide, who): a monster also stands still meanwhile, and thinks anew when it is back.
void HideObj(const ScriptParams& param) {
  const bool hide = param.Bool(0);
  Actor* who = param.AnyActor(1);
  if (!who) return;
  // One that was made in this very frame has no figure and no mind yet.
  if (!who->IsReady()) who->StartNow();
  Object& object = who->Self();
  Vanishing::Fade(object, !hide);
  auto& hidden = ScriptMgr::Instance().m_HideObjList;
  std::erase(hidden, Ref<Actor>(who));
  if (hide) {
    hidden.emplace_back(who);
    s_Hidden.Set(true);
  } else if (hidden.empty()) {
    s_Hidden.End();
  }

  if (auto* monster = dynamic_cast<Monster*>(who)) {
    monster->Hold(hide, Owner(&ScriptMgr::Instance()));
    if (!hide) {
      monster->AI()->restartAI();
      object.Get<Body>().SetVelocity({0, 0});
    }
  }
  if (dynamic_cast<Character*>(who)) Vanishing::ShowShadow(object, !hide);
}

void RecoverAllHideObj(const ScriptParams&) {
  s_Hidden.End();
  ShowHidden();
}

/// At once, with bar and shadow.
void SetVisible(const Actor* who, bool visible) {
  if (!who) return;
  if (auto* figure = who->Self().TryGetBelow<Skeleton>()) figure->SetEnabled(visible);
  ToolBox::SetActiveSafe(who->Self().TryChild("HPBar"), visible);
  Vanishing::ShowShadow(who->Self(), visible);
}

/// (who, visible)
bool YinShen(const ScriptCaller&, const ScriptParams& param) {
  SetVisible(param.AnyActor(0), param.Bool(1));
  return false;
}

/// (unread, visible), for the actor who calls it.
bool FadeObject(const ScriptCaller& caller, const ScriptParams& param) {
  SetVisible(caller.As<Actor>(), param.Bool(1));
  return false;
}

bool ShowShadow(const ScriptCaller& caller, const ScriptParams& param) {
  if (const auto* who = caller.As<Character>()) Vanishing::ShowShadow(who->Self(), param.Bool(0));
  return false;
}

/// (icon, actor); with a third argument the icon is the same for every pad.
bool ShowUIIcon(const ScriptCaller&, const ScriptParams& param) {
  const std::string name = param.Text(0);
  const auto* who = ActorObjectMgr::Instance().Get<Actor>(param.Long(1));
  if (!who) return false;
  const auto path =
      fmt::format("UI/Page/ControllIcon/{}{}", name, param.Count() == 2 ? ThingPrompt::DeviceSuffix() : "");
  if (const auto made = Assets::Load<Template>(path)) {
    Object* icon = made->Instantiate();
    icon->SetParent(&who->Self(), Object::Keep::World);
    icon->SetLocalPosition({0, 0, icon->Position().z});
    if (auto* fade = icon->TryGet<SceneFadeInOrOut>()) fade->FadeIn();
    if (auto* prompt = icon->TryGet<ThingPrompt>()) prompt->m_HelpsInFights = false;
  } else {
    Log::Error("there is no icon {}", path);
  }
  auto* touch = Pages().GetUIPage<MobileInputView>(UIPage::MobileInputView);
  if (touch && (name == "H" || name == "survey")) touch->SetBtnHActive(true);
  return false;
}

// --- scenery

/// (name or path, active). What is inactive is not found, so this hides and never shows.
void SceneObjEnable(const ScriptParams& param) {
  const bool active = param.Bool(1);
  if (Object* object = Object::Find(param.Text(0)))
    object->SetActive(active);
  else
    Log::Warning("no active object is called {}", param.Text(0));
}

/// A task of the manager, so that a sprite fades also while it is switched off.
Task FadeSprite(float alpha, Ref<Sprite> sprite) {
  const Color from = sprite->m_Color;
  for (int step = 1; step <= Vanishing::Steps && sprite; ++step) {
    sprite->m_Color = {from.r, from.g, from.b, std::lerp(from.a, alpha, float(step) / Vanishing::Steps)};
    co_await NextFrame();
  }
}

/// (path below the place's "SceneRoot", alpha)
void FadeSceneSprite(const ScriptParams& param) {
  const float alpha = param.Float(1);
  const Object* place = LevelMgr::Instance().CurPartObj();
  const Object* object = place ? place->TryChild("SceneRoot/" + param.Text(0)) : nullptr;
  if (auto* sprite = object ? object->TryGet<Sprite>() : nullptr)
    FadeSprite(alpha, sprite);
  else
    Log::Warning("this place has no sprite {}", param.Text(0));
}

// --- pages

/// (text key, actor, time)
void ShowNameCard(const ScriptParams& param) {
  const int64_t who = param.Long(1);
  const float time = param.Float(2);
  if (!PossibleTimes({time})) return;
  const auto made = Assets::Load<Template>("UI/Page/Item/NameKey");
  if (!made) return Log::Error("there is no name card");
  Object* card = made->Instantiate(Pages().AttachPoint());
  card->SetScale({1, 1, 1});
  card->Add<NameKey>()->InitDetial(param.Text(0), time, who);
}

/// (type, text key, time), or (type, text key, time, line): it goes as soon as the line is true.
template <bool IsSpecial>
void ShowTips(const ScriptParams& param) {
  const float time = param.Float(2);
  ShowTipsPage::Over over;
  if (param.Count() > 3) over = [line = param.Text(3)] { return ScriptMgr::Instance().RunScript(line); };
  if (!PossibleTimes({time})) return;
  AudioMananger::Instance().Play({.Path = "notice", .Type = AudioMananger::AudioType::SE});
  if (auto* page = Pages().Open<ShowTipsPage>(UIPage::ShowTipsPage, true))
    page->InitDetial(ToolBox::GetEnumByValue<EShowTipsType>(param.Text(0)), param.Text(1), time, IsSpecial, over);
}

/// (black or else white, time, in, out)
void SceneBlackEffect(const ScriptParams& param) {
  const bool isBlack = param.Bool(0);
  const float time = param.Float(1), inTime = param.Float(2), outTime = param.Float(3);
  if (!PossibleTimes({time, inTime, outTime})) return;
  if (auto* page = Pages().Open<SceneBlackPage>(UIPage::SceneBlackPage, true))
    page->InitDetial(isBlack, time, inTime, outTime);
}

ScriptLock s_HerPanel([](bool on) {
  if (MainPage* hud = Hud()) hud->FadeMCUI(on);
});

bool LockDyingEff(const ScriptCaller&, const ScriptParams& param) {
  if (MainPage* hud = Hud()) hud->LockDyingEff(param.Bool(0));
  return false;
}

bool SetBossHPActive(const ScriptCaller&, const ScriptParams& param) {
  MainPage* hud = Hud();
  if (hud) hud->SetBossHpActive(param.Bool(0));
  return hud;
}

const bool stageCommandsRegistered = ScriptMgr::Register({{"hideObj", Now<HideObj>},
                                                          {"recoverAllHideObj", Now<RecoverAllHideObj>},
                                                          {"yinShen", YinShen},
                                                          {"fadeObject", FadeObject},
                                                          {"showShadow", ShowShadow},
                                                          {"showUIIcon", ShowUIIcon},
                                                          {"sceneObjEnable", Now<SceneObjEnable>},
                                                          {"fadeSceneSprite", Now<FadeSceneSprite>},
                                                          {"showNameCard", Now<ShowNameCard>},
                                                          {"showSceneTips", Now<ShowTips<false>>},
                                                          {"showEndTips", Now<ShowTips<true>>},
                                                          {"sceneBlackEffect", Now<SceneBlackEffect>},
                                                          {"fadeMCUI", Locks<s_HerPanel>},
                                                          {"lockDyingEff", LockDyingEff},
                                                          {"setBossHPActive", SetBossHPActive}});

}
