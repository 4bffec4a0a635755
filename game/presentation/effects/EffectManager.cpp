/*
 * Makes short-lived effects from templates and changes the speed of those that are playing. A
 * request with a cached template is set up inside the call; otherwise its setup waits until the
 * template has been loaded, so whatever it needs later is copied or held by a Ref. Skeleton
 * effects are entered under an id when they are set up and taken out by their end callback, while
 * particle effects come in through AddParEffect. Pausing and speeding up go through these two
 * containers, and timed changes are undone by a coroutine.
 */
#include "game/presentation/effects/EffectManager.h"
#include "game/combat/BehindMenu.h"
#include "game/core/SingletonMaking.h"

#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/Actor.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/core/GameEventMgr.h"
#include "game/core/ResourceMgr.h"
#include "game/monsters/Monster.h"
#include "game/presentation/effects/ParicleLifeControl.h"
#include "game/presentation/effects/TrrigerDeadByActive.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/bars/HPNumbers.h"

SINGLETON(EffectManager);

namespace {

const Vector3 m_HPOffset[] = {{-0.5f, 0.3f, 0}, {0, 0.5f, 0}, {0.5f, 0.7f, 0}};

constexpr float NumberGap = 0.35f, NumberHeight = 1.2f;  // they rise on their way
constexpr float NumberStep = 0.25f;
constexpr int StepsInARow = 24, MostSteps = 3 * StepsInARow;

/// Fighters are drawn between the two.
int OrderOf(bool isfront) { return isfront ? 2 : 0; }

Object& Show(const Template& effect) {
  Object& instance = *effect.Instantiate();
  instance.SetActive(true);
  return instance;
}

Callback<> EndOf(Object& instance) {
  return {&instance, [&instance] { instance.Destroy(); }};
}

Vector3 SlotPos(const SpineAnimation& animation, const std::string& slotName) {
  Vector3 position;
  animation.GetSlotPos(slotName, position);
  return position;
}

}

bool EffectManager::Init() {
  m_EffectID = 1;
  CleanUp();
  GameEventMgr::Instance().RegEvent(GameEvent::sceneLoadBegin, this, &EffectManager::PreLoad);
  return true;
}

// The template caches and the requests still waiting for a template are kept, so known paths need
// no new load.
void EffectManager::CleanUp() {
  m_ParticleContainer.clear();
  m_SpineContainer.clear();
}

void EffectManager::PreLoad() {
  m_IsPreLoadOver = true;
  const auto list = ResourceMgr::Instance().Load<TextAsset>(ResourceType::Config, "PreLoadEffect");
  if (!list) return Log::Error("there is no Config/PreLoadEffect");
  const auto paths = Split(list->text, '\n');
  m_PreLoadParicleArray.assign(paths.begin(), paths.end());
}

// --- making effects

/// ResourceMgr answers only the last of several who ask for a path on its way. But a blow to both sides has two flames,
/// so that answer is for all.
void EffectManager::WhenLoaded(const std::string& path, Use use) {
  // Entered before the load is asked for, so that an answer given within that call would find it.
  m_Awaited[path].push_back(std::move(use));
  const auto loaded = [this, path](std::shared_ptr<Template> effect) {
    // The whole list is taken out before it is run, so a use that asks for the same path again
    // starts a new list instead of growing the one in the loop. When the load failed, the waiting
    // uses are dropped with it.
    const auto awaited = m_Awaited.extract(path);
    if (!effect) return Log::Error("there is no effect {}", path);
    for (const Use& each : awaited.mapped()) Guard(path, [&] { each(effect); });
  };
  ResourceMgr::Instance().LoadAsyn<Template>(path, {this, loaded});
}

/// The setup says whether the template is of any use.
template <class Setup>
void EffectManager::WithTemplate(Cache& cache, const std::string& path, Setup setup) {
  // A setup that returns false keeps its template out of the cache, and the next request loads the
  // path again.
  if (const auto known = cache.find(path); known != cache.end()) return void(setup(*known->second));
  WhenLoaded(path, [&cache, path, setup](const std::shared_ptr<Template>& effect) {
    // Several requests may have waited for one path. Each runs its own setup, and only the first
    // emplace has an effect.
    if (setup(*effect)) cache.emplace(path, effect);
  });
}

void EffectManager::CreateEffect(const std::string& path, Vector3 pos) {
  WhenLoaded(path, [pos](const std::shared_ptr<Template>& effect) { effect->Instantiate()->SetPosition(pos); });
}

void EffectManager::CreateParticle(const std::string& path, Object* parent, Vector3 pos, Vector3 scale, bool isfront) {
  // The parent may be destroyed while the template loads. The Ref is then empty, and the particles
  // appear without anything to follow.
  WithTemplate(effectParticleCache, path, [=, this, parent = Ref(parent)](const Template& effect) {
    SetUpParticle(effect, parent.Get(), pos, scale, isfront).DelayCheck();
    return true;
  });
}

void EffectManager::CreateParticleOnSlot(const std::string& path, const SpineAnimation& animation,
                                         const std::string& slotName, Object* parent, Vector3 scale, bool isfront) {
  // Read now and not in the setup, since the animation is a plain reference that may not outlive
  // the load. The effect appears where the slot was at the call.
  const Vector3 pos = SlotPos(animation, slotName);
  WithTemplate(effectParticleCache, path, [=, this, parent = Ref(parent)](const Template& effect) {
    SetUpParticle(effect, parent.Get(), pos, scale, isfront).Play();
    return true;
  });
}

ParicleLifeControl& EffectManager::SetUpParticle(const Template& effect, Object* parent, Vector3 pos, Vector3 scale,
                                                 bool isfront) {
  Object& instance = Show(effect);
  // Inactive renderers are included, so parts that are switched on later are drawn in the right
  // order too.
  for (Renderer* renderer : instance.GetAllBelow<Renderer>(Object::Inactive::Included))
    renderer->m_Order = OrderOf(isfront);
  instance.SetPosition(pos);
  instance.SetScale(scale);

  ParicleLifeControl& life = *instance.GetOrAdd<ParicleLifeControl>();
  life.FinishCallback = EndOf(instance);
  life.Init(false);
  life.SetFollowParent(parent);
  return life;
}

void EffectManager::CreateSpine(Actor* caller, const std::string& path, Vector3 pos, Vector3 scale, bool isfront,
                                bool loop, float timeScale, const std::string& animaName, Object* parent,
                                Callback<Object*> callback) {
  // Remembered apart, because an empty Ref inside the setup can't tell a parent that has gone from
  // one that was never given.
  const bool attached = parent;
  WithTemplate(effectSpineCache, path, [=, this, caller = Ref(caller), parent = Ref(parent)](const Template& effect) {
    // What it belongs to has gone while it was loaded; a loop would play for ever.
    if (attached && !parent) return true;

    Object& instance = Show(effect);
    instance.SetName(effect.Root().Name());  // its event table goes by that
    auto* animation = instance.GetOrAdd<SpineAnimation>();
    auto* skeleton = instance.TryGet<Skeleton>();
    if (skeleton) {
      // The one way out for this effect, shared by its "AnimEnd", its switching off, a boss's
      // death and a missing clip. Building the callback also enters the skeleton, as the id is
      // taken in the capture.
      const Callback<> end(&instance, [this, &instance, id = AddSpineEffect(skeleton)] {
        DeleteEffect(id);
        instance.Destroy();
      });
      auto* life = instance.GetOrAdd<TrrigerDeadByActive>();
      life->DeadCallback = end;
      const auto* monster = caller ? caller->ParmAs<MonsterParam>() : nullptr;
      if (monster && monster->_grade == EMonsterGrade::BigBOSS)  // or his last mark would burn over his last words
        static_cast<Character&>(*caller).DeadEnter.Add(life, &TrrigerDeadByActive::EndWith);
      animation->SetSkeleton(skeleton);
      animation->Init({animation, [this, animation, caller, end](const std::string&, const SpineEvent& event) {
                         if (event.name == "AnimEnd") return end();
                         // Set before the line is run, so that its commands can find the skeleton
                         // they belong to.
                         CurRunScriptSpine = animation;
                         ScriptMgr::Instance().RunScript(event.text, caller.Get());
                       }});
      instance.SetScale(scale);
      instance.SetPosition(pos);
      skeleton->m_Order = OrderOf(isfront);
      animation->Play(animaName, loop, timeScale);
      // True all the same: the template is good and stays cached, only the clip's name is unknown
      // to it.
      if (!skeleton->Data() || !skeleton->Data()->FindClip(animaName)) {
        end();  // no event ever would
        return true;
      }
    }
    if (parent) instance.SetParent(parent.Get(), Object::Keep::World);
    if (!skeleton) {
      Log::Error("the effect {} has no skeleton on its root", path);
      return false;
    }
    // Joining the parent kept the world rotation; this gives it up, so the effect is turned as its
    // parent is.
    instance.SetLocalRotation({0, 0, 0});
    callback(&instance);
    return true;
  });
}

void EffectManager::CreateSpineOnSlot(Actor* caller, const std::string& path, const SpineAnimation& animation,
                                      const std::string& slotName, Vector3 scale, bool isfront, float timeScale,
                                      const std::string& animaName, Object* parent) {
  CreateSpine(caller, path, SlotPos(animation, slotName), scale, isfront, false, timeScale, animaName, parent);
}

void EffectManager::CreateHPChangeEff(const std::string& path, Vector3 pos, int num, Color tint) {
  WithTemplate(effectHPCache, path, [=, this](const Template& effect) {
    Object& instance = Show(effect);
    // For a position of (4, 1, 0) three numbers in a row start at (3.5, 1.3), (4, 1.5) and (4.5,
    // 1.7), and the fourth is back at the first place.
    instance.SetPosition(pos + m_HPOffset[m_HPOffestIndex]);
    m_HPOffestIndex = (m_HPOffestIndex + 1) % std::size(m_HPOffset);
    auto& numbers = instance.Get<HPNumbers>();
    numbers.m_Tint = tint;
    numbers.SetNumber(num);
    numbers.FinishCallback = EndOf(instance);
    KeepApart(numbers);
    return true;
  });
}

/// Two that touch would read as one. It goes to the nearest free place beside those that still show, or over them.
void EffectManager::KeepApart(HPNumbers& number) {
  // Has to come first, as the test below reads through each entry that is left.
  std::erase_if(m_Numbers, [](const auto& other) { return !other || !other->Self().Active(); });
  const Vector3 wanted = number.Self().Position();
  const auto touches = [&](const Ref<HPNumbers>& other) {
    const auto [left, right] = number.Span();
    const auto [itsLeft, itsRight] = other->Span();
    return left < itsRight + NumberGap && itsLeft < right + NumberGap &&
           std::abs(other->Self().Position().y - number.Self().Position().y) < NumberHeight;
  };
  for (int step = 1; step <= MostSteps && std::ranges::any_of(m_Numbers, touches); ++step) {
    const int place = step % StepsInARow, row = step / StepsInARow;
    // Odd steps go right and even ones left, ever further: 0.25, -0.25, 0.5, -0.5 and so on up to
    // 3 at step 23. Step 24 has place 0 and row 1, straight above the wanted position by 1.2.
    // After step 72, which is 3.6 above it, the search ends and the number stays there.
    const float aside = float(place % 2 ? place + 1 : -place) / 2 * NumberStep;
    number.Self().SetPosition(wanted + Vector3(aside, float(row) * NumberHeight, 0));
  }
  // Added only after the search, or the number would touch itself at every place.
  m_Numbers.emplace_back(&number);
}

// --- all that play now

void EffectManager::Pause(bool val) {
  for (const auto& [id, life] : m_ParticleContainer)
    if (life) life->Pause(val);
  SetSpineSpeed(val ? 0 : SpineAnimation::NormalTimeScale);
}

void EffectManager::PauseByPose(float time) {
  Pause(true);
  Recover(time);
}

void EffectManager::Fast(float time, float delay, float timeScale) {
  // A second call during the delay replaces this change, and the earlier wait then runs the newer
  // one.
  m_Delay = [=, this] {
    for (const auto& [id, life] : m_ParticleContainer)
      if (life) life->Fast(time, timeScale);
    SetSpineSpeed(timeScale);
    Recover(time);
  };
  DelayToFast(delay);
}

void EffectManager::SetSpineSpeed(float timeScale) {
  for (const auto& [id, skeleton] : m_SpineContainer)
    if (skeleton) skeleton->m_TimeScale = timeScale;
}

Task EffectManager::Recover(float time) {
  co_await Seconds(time);
  // Asked after the wait, because the answer may have changed meanwhile. If it is true by then,
  // the effects keep the speed they have.
  if (!BehindMenu()) Pause(false);
}

Task EffectManager::DelayToFast(float delay) {
  co_await Seconds(delay);
  if (!BehindMenu()) m_Delay();
}

// --- who plays

int EffectManager::AddParEffect(ParicleLifeControl* plc) {
  m_ParticleContainer[m_EffectID] = plc;
  return m_EffectID++;
}

int EffectManager::AddSpineEffect(Skeleton* ani) {
  // Those that were destroyed together with their parent had no time to say so.
  std::erase_if(m_SpineContainer, [](const auto& entry) { return !entry.second; });
  m_SpineContainer[m_EffectID] = ani;
  return m_EffectID++;
}

void EffectManager::DeleteEffect(int id) {
  // Both containers draw their ids from one counter, so an id that isn't among the particles can
  // only be a skeleton's. An unknown id changes nothing.
  if (!m_ParticleContainer.erase(id)) m_SpineContainer.erase(id);
}
