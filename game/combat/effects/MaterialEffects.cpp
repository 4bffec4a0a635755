/*
 * Picks sounds and visual effects for a hit from the material tables and starts them. The record's
 * Str holds the row ids; a row gives choices by material and one more for critical hits, and AnyOf
 * draws among them. The critical sound is added to that of the material, while the critical look
 * replaces it. Both read BeCrit from the victim, so a damage effect must have run before them for
 * it to speak of the same hit.
 */
#include "game/actors/Character.h"
#include "game/actors/ObjStateTags.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/core/Util.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/tables/BaseDataMananger.h"

// How a hit sounds and looks, by what the victim is made of.

namespace {

EMaterial MaterialOf(const Actor& actor) { return ToolBox::GetEnumByValue<EMaterial>(actor.ActorParm()._materialType); }

bool IsCrit(const AttackData& hit) {
  const Character* victim = hit._hurtCharactor();
  return victim && victim->BeCrit;
}

template <class List>
std::string AnyOf(const List& list) {
  // An empty list gives an empty text, which PlayAudio takes as silence.
  return list.empty() ? "" : std::string(ToolMath::ranSet(list));
}

int RowID(std::string_view text) {
  int id = 0;
  // The throw ends the whole effect, whereas a number without a row is just logged by the callers.
  if (!FromText(text, id)) throw ContentError(fmt::format("\"{}\" is no id", text));
  return id;
}

class BtEffect_playAudioEffect : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    if (!hit._hurtActor) return;
    const int id = RowID(m_Parm.Str);
    const auto& data = BaseDataMananger::Instance().GetMaterialAudio(id);
    // The lookup hands back a row in any case, so its ID shows whether it is the one asked for.
    if (data.ID != id) return Log::Error("MaterialAudioData has no row {}", id);

    const EMaterial material = MaterialOf(*hit._hurtActor);
    if (material != EMaterial::None) {
      // Drawn twice: first an entry of the material's list, then one of the paths that | separates
      // in it, so "a|b" plays a or b. What is neither flesh nor metal counts as wood here.
      const std::string entry = AnyOf(material == EMaterial::Flesh   ? data.Flesh
                                      : material == EMaterial::Metal ? data.Metal
                                                                     : data.Wood);
      PlayAudio(AnyOf(Split(entry, '|')));
    }
    if (IsCrit(hit)) PlayAudio(AnyOf(data.Crit));
  }

  static void PlayAudio(const std::string& path) {
    if (path.empty()) return;
    AudioMananger::Instance().PlayWithEnoughPath({.Path = path, .Type = AudioMananger::AudioType::SE});
  }
};
BULLET_EFFECT(playAudioEffect);

class BtEffect_playSpineEffect : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    // Without a victim the look is that of flesh; a victim of material None shows something only
    // on a critical hit.
    const EMaterial material = hit._hurtActor ? MaterialOf(*hit._hurtActor) : EMaterial::Flesh;
    for (const auto text : Split(m_Parm.Str, ';')) {
      const int id = RowID(text);
      const auto& data = BaseDataMananger::Instance().GetMaterialEffectData(id);
      if (data.ID != id)
        Log::Error("MaterialEffectData has no row {}", id);
      else if (IsCrit(hit))
        CreateEffect(data.Crit, data.CritName, hit, data);
      else if (material == EMaterial::Flesh)
        CreateEffect(data.Flesh, data.FleshName, hit, data);
      else if (material == EMaterial::Metal)
        CreateEffect(data.Metal, data.MetalName, hit, data);
      else if (material == EMaterial::Wood)
        CreateEffect(data.Wood, data.WoodName, hit, data);
    }
  }

  void CreateEffect(std::string_view pathList, std::string_view nameList, const AttackData& hit,
                    const MaterialEffectData::Data& data) const {
    const Actor* victim = hit._hurtActor.Get();
    const Character* fighter = hit._hurtCharactor();
    SpineAnimation* figure = victim && victim->Animation()->Skeleton() ? victim->Animation() : nullptr;
    Vector3 place = victim ? victim->Postion() : hit._hurtPos;
    Object* parent = victim && data.Follow ? &victim->Self() : nullptr;
    const Vector3 scale(fighter && fighter->FaceRight() ? -1 : 1, 1, 1);  // along the blow, which it faces
    const bool inFront = m_Parm.B1;
    constexpr float Speed = SpineAnimation::NormalTimeScale;

    auto& effects = EffectManager::Instance();
    // Paths and clips pair by position: "p;q" with "a|b;c" plays a or b on p, and c on q. The
    // first empty path ends the list.
    const auto paths = Split(pathList, ';'), aniNames = Split(nameList, ';');
    for (size_t i = 0; i < paths.size() && !paths[i].empty(); ++i) {
      const std::string path(paths[i]);
      if (!data.IsSpine) {
        if (figure && !data.Slot.empty()) figure->GetSlotPos(data.Slot, place);
        effects.CreateParticle(path, parent, place, {1, 1, 1}, inFront);
        continue;
      }
      if (i >= aniNames.size()) return Log::Error("MaterialEffectData {} names no clip for {}", data.ID, path);
      const std::string clip = AnyOf(Split(aniNames[i], '|'));
      // A spine effect with a slot needs the victim's skeleton and isn't shown without one, while
      // a particle falls back to the place chosen above.
      if (data.Slot.empty())
        effects.CreateSpine(hit.Owner(), path, place, scale, inFront, false, Speed, clip, parent, {});
      else if (figure)
        effects.CreateSpineOnSlot(hit.Owner(), path, *figure, data.Slot, scale, inFront, Speed, clip, parent);
    }
  }
};
BULLET_EFFECT(playSpineEffect);

}
