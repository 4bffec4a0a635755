#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Task.h"
#include "game/core/Manager.h"

class Actor;
class HPNumbers;
class Object;
class ParicleLifeControl;
class Skeleton;
class SpineAnimation;
class Template;

/// Short-lived effects: particles, skeletons, damage numbers. Each is a fresh copy of the template at its path
/// ("Effect/Scraps") and destroys itself at its end. The first of a path comes when its template has been loaded, all
/// others inside the call.
class EffectManager : public GameMgrBase<EffectManager> {
 public:
  bool Init() override;
  /// Forgets the effects, and leaves them as they are.
  void CleanUp() override;
  void PreLoad();
  bool IsPreLoadOver() const { return m_IsPreLoadOver; }

  // --- making effects
  /// A copy at this place and no more: the template must end by itself.
  void CreateEffect(const std::string& path, Vector3 pos);
  /// Ends when none of its particles is left. It keeps its distance to the parent, if there is one, but is no child.
  void CreateParticle(const std::string& path, Object* parent, Vector3 pos, Vector3 scale, bool isfront);
  void CreateParticleOnSlot(const std::string& path, const SpineAnimation& animation, const std::string& slotName,
                            Object* parent, Vector3 scale, bool isfront);
  /// Plays a clip and ends at its "AnimEnd", or soon after it is switched off. Its other events are lines of a script
  /// that the caller runs. The callback gets the effect when it stands.
  void CreateSpine(Actor* caller, const std::string& path, Vector3 pos, Vector3 scale, bool isfront, bool loop,
                   float timeScale, const std::string& animaName, Object* parent, Callback<Object*> callback = {});
  void CreateSpineOnSlot(Actor* caller, const std::string& path, const SpineAnimation& animation,
                         const std::string& slotName, Vector3 scale, bool isfront, float timeScale,
                         const std::string& animaName, Object* parent);
  /// A damage number. They take turns at three places, and never touch each other.
  void CreateHPChangeEff(const std::string& path, Vector3 pos, int num, Color tint = {});

  /// The skeleton effect whose event is being run, or was last: hit boxes ride on it.
  Ref<SpineAnimation> CurRunScriptSpine;

  // --- all that play now. Afterwards skeletons run at the usual time scale, whatever they had before.
  void Pause(bool val);
  /// A hit holds them for this many seconds.
  void PauseByPose(float time);
  void Fast(float time, float delay, float timeScale);

  // --- who plays. An id is never 0, and never given twice.
  int AddParEffect(ParicleLifeControl* plc);
  int AddSpineEffect(Skeleton* ani);
  void DeleteEffect(int id);
  size_t Count() const { return m_ParticleContainer.size() + m_SpineContainer.size(); }

 private:
  using Cache = std::map<std::string, std::shared_ptr<Template>>;
  using Use = std::function<void(const std::shared_ptr<Template>&)>;
  void WhenLoaded(const std::string& path, Use use);
  template <class Setup>
  void WithTemplate(Cache& cache, const std::string& path, Setup setup);
  ParicleLifeControl& SetUpParticle(const Template& effect, Object* parent, Vector3 pos, Vector3 scale, bool isfront);
  void KeepApart(HPNumbers& number);
  void SetSpineSpeed(float timeScale);
  Task Recover(float time);
  Task DelayToFast(float delay);

  std::map<int, Ref<ParicleLifeControl>> m_ParticleContainer;
  std::map<int, Ref<Skeleton>> m_SpineContainer;
  int m_EffectID = 1;
  Cache effectParticleCache, effectSpineCache, effectHPCache;
  std::map<std::string, std::vector<Use>> m_Awaited;  // by path
  std::vector<std::string> m_PreLoadParicleArray;
  bool m_IsPreLoadOver = false;
  size_t m_HPOffestIndex = 0;
  std::vector<Ref<HPNumbers>> m_Numbers;  // that show
  std::function<void()> m_Delay;          // the change of speed that was asked for last
};
