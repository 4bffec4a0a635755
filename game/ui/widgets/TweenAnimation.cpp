/*
 * Plays one property of a target toward a written value or back to a recorded one. AsBorn records
 * the starting values once, and Play waits out the delay before PlayAnimation has Change build the
 * tween for the chosen type. The tween's end leads to EndStep for a single play, which may turn
 * back once and then sets off what follows, or to LoopStep, which starts the next round. Forward
 * is shared by all these steps and picks the end value each time a tween is built.
 */
#include "game/ui/widgets/TweenAnimation.h"

#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/shapes/Particles.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"

COMPONENT(TweenAnimation);

namespace {

constexpr float ShortestDelay = 0.05f;

Vector2 ScrollSpeed(const Renderer& renderer) {
  const Material* material = renderer.m_Material.get();
  return material ? Vector2(material->Get<float>("_SpeedX"), material->Get<float>("_SpeedY")) : Vector2(0, 0);
}

void SetScrollSpeed(Renderer& renderer, Vector2 speed) {
  if (!renderer.m_Material) return;
  renderer.OwnMaterial().Set("_SpeedX", speed.x);
  renderer.OwnMaterial().Set("_SpeedY", speed.y);
}

}

void TweenAnimation::OnStart() {
  // Recorded even without AutoPlay, so that what moves the target after the start doesn't change
  // where a backward play leads.
  AsBorn();
  if (AutoPlay) Play(true);
}

void TweenAnimation::Play(bool forward) {
  // A play may come before OnStart, and Recover and Change read m_Born without a check.
  AsBorn();
  m_ComesBack = Symmetry;
  Forward = forward;
  if (PlayWithRecover) Recover();
  // A second call during the delay replaces the first, so one start comes of both, in the later
  // direction.
  CancelDelay(&TweenAnimation::PlayAnimation);
  // The field Delay hides the inherited method of that name, hence the qualified call.
  Component::Delay(Delay == 0 ? ShortestDelay : Delay, &TweenAnimation::PlayAnimation);
}

void TweenAnimation::ResetBornPos(Vector3 disPos) {
  Born& born = AsBorn();
  born.position = Target->LocalPosition();
  AniPos = born.position + disPos;
}

// --- how it was born

auto TweenAnimation::AsBorn() -> Born& {
  // Later calls get the first record, whatever has happened to the target since.
  if (m_Born) return *m_Born;
  if (!Target) Target = &Self();
  Born born{Local ? Target->LocalPosition() : Target->Position(), Angles(), Target->Scale()};
  if (const auto* sprite = Target->TryGet<Sprite>()) born.color = sprite->m_Color;
  if (const auto* graphic = Target->TryGet<Graphic>()) born.color = graphic->Color();
  // Taken for this type alone; otherwise it would replace the graphic's or sprite's colour, which
  // Recover writes back.
  if (const auto* particles = Target->TryGet<Particles>(); particles && AType == AniType::ParticleStartColor)
    born.color = particles->m_Color;
  if (const auto* image = Target->TryGet<Image>()) born.fillAmount = image->FillAmount();
  if (const auto* light = Target->TryGet<Light>()) born.lightIntensity = light->m_Intensity;
  if (const auto* renderer = Target->TryGet<Renderer>()) born.meshOffset = ScrollSpeed(*renderer);
  return m_Born.emplace(born);
}

/// In the world only the turn about z is its own.
Vector3 TweenAnimation::Angles() const {
  return Local ? Target->LocalRotation() : Vector3(Vector2(Target->LocalRotation()), Target->Rotation());
}

void TweenAnimation::SetAngles(Vector3 degrees) const {
  // The local call sets x and y; in the world the second call then replaces z with the world's
  // angle.
  Target->SetLocalRotation(degrees);
  if (!Local) Target->SetRotation(degrees.z);
}

void TweenAnimation::Recover() {
  if (Local)
    Target->SetLocalPosition(m_Born->position);
  else
    Target->SetPosition(m_Born->position);
  SetAngles(m_Born->angles);
  Target->SetScale(m_Born->scale);
  if (auto* graphic = Target->TryGet<Graphic>())
    graphic->SetColor(m_Born->color);
  else if (auto* sprite = Target->TryGet<Sprite>())
    sprite->m_Color = m_Born->color;
  if (auto* light = Target->TryGet<Light>()) light->m_Intensity = m_Born->lightIntensity;
  m_Born->meshOffset = {0, 0};
  if (auto* renderer = Target->TryGet<Renderer>()) SetScrollSpeed(*renderer, m_Born->meshOffset);
  if (auto* image = Target->TryGet<Image>(); image && AType == AniType::FillAmount)
    image->SetFillAmount(m_Born->fillAmount);
}

// --- playing

void TweenAnimation::PlayAnimation() {
  // The target may have been destroyed during the delay.
  if (!Target) return;
  Tween tween = Change(UseSelfCurve ? Easing(AniCurve) : Easing(AniEase));
  // With nothing to play, no end step is attached, so neither the way back nor the follow-up
  // comes.
  if (!tween.Playing()) return;
  m_Tween = Loop ? tween.Then(this, &TweenAnimation::LoopStep) : tween.RealTime().Then(this, &TweenAnimation::EndStep);
}

/// One that doesn't play where the target has nothing of the kind.
Tween TweenAnimation::Change(const Easing& easing) {
  Object* target = Target.Get();
  const Color color = Forward ? AniColor : m_Born->color;
  Tween tween;
  switch (AType) {
    case AniType::None:
      break;
    case AniType::Move: {
      const Vector3 to = Forward ? AniPos : m_Born->position;
      return Local ? tween.MoveLocal(target, to, Duration, easing) : tween.Move(target, to, Duration, easing);
    }
    case AniType::Rotate:
      // Reading and writing go through the same pair as the record, so Local means the same for
      // all three.
      return tween.To(this, &TweenAnimation::Angles, &TweenAnimation::SetAngles, Forward ? AniEule : m_Born->angles,
                      Duration, easing);
    case AniType::Scale:
      return tween.Scale(target, Forward ? AniScale : m_Born->scale, Duration, easing);
    case AniType::Color:
      if (auto* graphic = target->TryGetBelow<Graphic>(Object::Inactive::Included))
        return tween.To(graphic, &Graphic::Color, &Graphic::SetColor, color, Duration, easing);
      if (auto* sprite = target->TryGetBelow<Sprite>(Object::Inactive::Included))
        return tween.To(sprite, &Sprite::m_Color, color, Duration, easing);
      break;
    case AniType::ColorChild: {
      // Only the last one has this easing and this clock.
      const auto graphics = target->GetAllBelow<Graphic>();
      // Each graphic keeps its own red, green and blue. The alphas come from the fields, not from
      // the record. The last graphic's tween is the one returned, so Stop and the end step concern
      // that one alone; with no graphics an idle tween is returned.
      for (Graphic* graphic : graphics) {
        Color to = graphic->Color();
        to.a = Forward ? EndAlpha : BornAlpha;
        tween = Tween().To(graphic, &Graphic::Color, &Graphic::SetColor, to, Duration,
                           graphic == graphics.back() ? easing : Easing());
      }
      break;
    }
    case AniType::LightIntensity:
      if (auto* light = target->TryGet<Light>())
        tween.To(light, &Light::m_Intensity, Forward ? LightIntensity : m_Born->lightIntensity, Duration, easing);
      break;
    case AniType::MeshOffset:
      if (auto* renderer = target->TryGet<Renderer>())
        tween.To(renderer, &ScrollSpeed, &SetScrollSpeed, Forward ? MeshOffset : m_Born->meshOffset, Duration, easing);
      break;
    case AniType::ParticleStartColor:
      if (auto* particles = target->TryGet<Particles>())
        tween.To(particles, &Particles::m_Color, color, Duration, easing);
      break;
    case AniType::FillAmount:
      if (auto* image = target->TryGet<Image>())
        tween.To(image, &Image::FillAmount, &Image::SetFillAmount, Forward ? AniFillAmount : m_Born->fillAmount,
                 Duration, easing);
      break;
  }
  return tween;
}

void TweenAnimation::EndStep() {
  // The flag is cleared as it is read, so there is one way back. With Symmetry, Play(true) goes to
  // the written value, the first end flips Forward and plays back without a new delay, and the
  // second end goes on below.
  if (std::exchange(m_ComesBack, false)) {
    AniReverse();
    return PlayAnimation();
  }
  if (!DTObject) return;
  const bool both = DType == DelegateType::Both;
  // The message needs both objects active; the other animation below is started without that
  // check.
  if ((both || DType == DelegateType::SendMessage) && Self().Active() && DTObject->Active()) DTObject->Send(DTMes);
  if ((both || DType == DelegateType::ActiveOtherAni) && DTAnimation) DTAnimation->Play(true);
}

void TweenAnimation::LoopStep() {
  // Flipped before the next tween is built: forward, backward, forward and so on.
  if (Symmetry) AniReverse();
  if (PlayWithRecover) Recover();
  PlayAnimation();
}
