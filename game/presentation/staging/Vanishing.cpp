/*
 * Fades an actor's skeleton over a fixed number of frames, one alpha step in each. Fade starts the
 * task on a component that it adds when needed, and Undo breaks it off and sets the looks back
 * directly.
 */
#include "game/presentation/staging/Vanishing.h"

#include "engine/render/Material.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/Character.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/looks/GhostTrail.h"
#include "game/core/Util.h"

COMPONENT(Vanishing);

void Vanishing::Fade(Object& actor, bool isFadeIn) {
  if (actor.TryGetBelow<SpineAnimation>()) actor.GetOrAdd<Vanishing>()->Run(isFadeIn);
}

Task Vanishing::Run(bool isFadeIn) {
  const Ref<SpineAnimation> figure = &Self().GetBelow<SpineAnimation>();
  for (int step = 1; step <= Steps; ++step) {
    // With 25 steps a fade in runs from 0.04 to 1, a fade out from 0.96 to 0.
    figure->SetAlpha(float(isFadeIn ? step : Steps - step) / Steps);
    co_await NextFrame();
  }
  figure->StopAlpha();
}

void Vanishing::ShowShadow(const Object& actor, bool visible) {
  ToolBox::SetActiveSafe(actor.TryChild("Shadow(Clone)"), visible);
}

void Vanishing::Undo(Character& who) {
  ShowShadow(who.Self(), true);
  for (GhostTrail* trail : who.Self().GetAllBelow<GhostTrail>(Object::Inactive::Included)) trail->m_On = false;
  auto* vanishing = who.Self().TryGet<Vanishing>();
  // An actor that was never faded has no such component, and its alpha is left alone.
  if (!vanishing) return;
  // Must come before the alpha is reset, or a running fade would set it again in the next frame.
  vanishing->StopTasks();
  who.Animation()->StopAlpha();
  for (Skeleton* figure : who.Self().GetAllBelow<Skeleton>(Object::Inactive::Included))
    figure->OwnMaterial().Set("_TextureAlpha", 1.0f);
}
