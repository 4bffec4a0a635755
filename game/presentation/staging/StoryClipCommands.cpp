#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/staging/StorySkeleton.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/hud/LevelTitle.h"
#include "game/ui/pages/MainPage.h"

// The clips of cut scenes, comics, and what is shown across the screen. The script manager's story list holds what
// plays them; its once list what was loaded to play once, until a script closes it.

namespace {

ScriptMgr& Scripts() { return ScriptMgr::Instance(); }

/// (name, clip, actor): on the skeleton that the actor has, where it never counts as ended; else on "Spine/name".
void PlayBelow(const ScriptParams& param, bool loop) {
  const std::string name = param.Text(0), clip = param.Text(1);
  const Actor* holder = param.AnyActor(2);
  if (!holder) return;
  if (auto* skeleton = holder->Self().TryGetBelow<Skeleton>()) {
    if (skeleton->Play(clip, loop)) Scripts().m_SpineList.emplace_back(skeleton);
    return;
  }
  auto& story = StorySkeleton::Hang<StorySkeleton>(name, holder->Self());
  Scripts().m_SpineList.emplace_back(&story);
  if (!loop) Scripts().m_SpineOnceList.emplace_back(&story);
  story.Play("Spine/" + name, clip, loop);
}

/// (actor, clip): a clip with "Story" in its name is played by the actor's story figure.
bool PlayOwn(const ScriptParams& param, bool loop) {
  const std::string clip = param.Text(1);
  Actor* who = param.AnyActor(0);
  if (!who) return false;
  if (!who->IsReady()) who->StartNow();
  if (auto* character = dynamic_cast<Character*>(who)) {
    if (!character->LeaveOff()) return true;
    character->ShowStoryFigure(clip.find("Story") != clip.npos);
  }
  who->InitAnimation();
  Skeleton* figure = who->Animation()->Skeleton();
  auto* watcher = who->Self().GetOrAdd<StoryClip>();
  if (!figure || !figure->Data() || !figure->Data()->FindClip(clip)) {
    Log::Error("{} has no clip {}", who->Self().Name(), clip);
    watcher->End();
    return true;
  }
  Scripts().m_SpineList.emplace_back(watcher);
  who->Animation()->Play(clip, loop);
  watcher->Await(loop ? nullptr : figure);
  return true;
}

template <bool Loop>
bool PlaySpine(const ScriptCaller&, const ScriptParams& param) {
  if (param.Count() != 3) return PlayOwn(param, Loop);
  PlayBelow(param, Loop);
  return true;
}

/// Takes out of the list what is on objects of this name.
std::vector<Ref<Component>> Take(std::vector<Ref<Component>>& list, const std::string& name) {
  const auto isOther = [&](const auto& one) { return !one || one->Self().Name() != name; };
  const auto named = std::ranges::stable_partition(list, isOther);
  std::vector<Ref<Component>> taken(named.begin(), named.end());
  list.erase(named.begin(), named.end());
  return taken;
}

void Destroy(const std::vector<Ref<Component>>& players) {
  for (const auto& player : players)
    if (player) player->Self().Destroy();
}

/// The actor freezes until it plays something else.
void CloseSpineByID(const ScriptParams& param) {
  const Actor* who = param.AnyActor(0);
  if (!who) return;
  const std::string name = who->Self().Name();
  if (!Take(Scripts().m_SpineList, name).empty() && who->Animation()) who->Animation()->Stop();
  Destroy(Take(Scripts().m_SpineOnceList, name));
}

void CloseSpineByName(const ScriptParams& param) {
  const auto once = Take(Scripts().m_SpineOnceList, param.Text(0));  // while they still have their names
  Destroy(Take(Scripts().m_SpineList, param.Text(0)));
  Destroy(once);
}

/// No clip runs on an object with this in its name. A number n stands for "Spine_n".
bool IsAnimationEnd(const ScriptCaller&, const ScriptParams& param) {
  std::string key = param.Text(0);
  if (int number = 0; FromText(key, number)) key = "Spine_" + key;
  if (key == "MC" && MyPlayer::Instance()) key = MyPlayer::Instance()->Self().Name();
  return std::ranges::none_of(Scripts().m_SpineList, [&](const Ref<Component>& one) {
    return one && one->Self().ActiveInTree() && one->Self().Name().find(key) != key.npos;
  });
}

// --- across the screen

/// (name, clip)
void PlayComic(const ScriptParams& param) {
  const std::string name = param.Text(0), clip = param.Text(1);
  Object* root = CameraMgr::Instance().UISpineRoot();
  if (!root) return Log::Error("this scene has no place for the comic {}", name);
  Scripts().ListenForSkip();
  auto& comic = StorySkeleton::Hang<Comic>(name, *root);
  Scripts().m_SpineList.emplace_back(&comic);
  comic.Play("Spine/" + name, clip, false);
}

void PlayUiSpine(const std::string& path, const std::string& name) {
  if (Object* root = CameraMgr::Instance().UISpineRoot())
    StorySkeleton::Hang<ScreenSkeleton>(UtilFile::GetFileNameByPath(path, false), *root).Play(path, name, false);
}

void EnemyWarning(const ScriptParams&) {
  UIPageBase::PlayUIAudio(EUIAudioType::UI_AmbushFight);
  PlayUiSpine("Spine/BattleIn", "in");
}

/// (clip, text key). Only the clip takes the text away again.
void ShowSceneTitle(const ScriptParams& param) {
  const std::string clip = param.Text(0), text = param.Text(1);
  SpineAnimation* title = CameraMgr::Instance().LevelTitle();
  if (!title || !title->Skeleton() || !title->Skeleton()->Data() || !title->Skeleton()->Data()->FindClip(clip))
    return Log::Error("there is no level title with the clip {}", clip);
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage))
    hud->Self().Child("LevelTitle").Get<::LevelTitle>().Show(clip, text);
}

const bool storyClipCommandsRegistered = ScriptMgr::Register({{"playSpine", PlaySpine<false>},
                                                              {"playSpineByLoop", PlaySpine<true>},
                                                              {"closeSpineByID", Now<CloseSpineByID>},
                                                              {"closeSpineByName", Now<CloseSpineByName>},
                                                              {"isAnimationEnd", IsAnimationEnd},
                                                              {"playComic", Now<PlayComic>},
                                                              {"enemyWarning", Now<EnemyWarning>},
                                                              {"showSceneTitle", Now<ShowSceneTitle>}});

}
