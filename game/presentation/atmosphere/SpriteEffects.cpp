/*
 * Changes sprites over time. SpriteFade starts a fade from its trigger events and carries it out
 * in OnFrame, FrameAni swaps pictures by the frame counter, and MyUVOffset feeds a moving offset
 * to the material that it took in OnStart.
 */
#include "game/presentation/atmosphere/SpriteEffects.h"

#include "engine/base/Log.h"
#include "engine/render/Material.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(SpriteFade);
COMPONENT(FrameAni);
COMPONENT(MyUVOffset);

void SpriteFade::OnStart() {
  m_Sprite = &Self().Get<Sprite>();
  Self().Get<BoxCollider>().SetTrigger(true);
}

// A change, not a goal: an Opacity of 50 gives -0.5, so alpha goes from 1 to 0.5. Leaving asks for
// whatever is missing to 1.
void SpriteFade::OnTriggerEnter(Collider&) { Begin(float(Opacity) / 100 - 1); }

void SpriteFade::OnTriggerExit(const Ref<Collider>&) { Begin(1 - m_Sprite->m_Color.a); }

void SpriteFade::Begin(float change) {
  // A fade that breaks off another goes on from the alpha reached so far, without a jump.
  m_FromOpacity = m_Sprite->m_Color.a;
  m_TargetOpacity = change;
  m_CurTime = 0;
}

void SpriteFade::OnFrame() {
  if (!m_Sprite) return;
  if (m_CurTime < FadeTime) {
    m_CurTime += Time::Delta();
    // Each who enters takes more away, and a negative alpha would draw it in the opposite colours.
    m_Sprite->m_Color.a = std::clamp(m_FromOpacity + m_TargetOpacity * m_CurTime / FadeTime, 0.0f, 1.0f);
  }
  CurOpacity = m_Sprite->m_Color.a;
}

std::string FrameAni::Flaw() const {
  return ListTex.empty() || FrameCount < 1 ? "it needs pictures, and at least one frame for each" : "";
}

void FrameAni::OnFrame() {
  // The counter is shared, so flip-books with the same FrameCount turn in the same frame. The
  // remainder needs a FrameCount other than 0, which Flaw asks for.
  if (ListTex.empty() || Time::Frame() % FrameCount != 0) return;
  m_TickCount = (m_TickCount + 1) % ListTex.size();
  Self().Get<Sprite>().m_Picture = ListTex[m_TickCount];
}

void MyUVOffset::OnStart() {
  const auto* renderer = Self().TryGet<Renderer>();
  if (!renderer) return;
  _mat = renderer->m_Material;
  if (!_mat) return Log::Error("MyUVOffset->not find mat!");
  _mat->Set("_Offset", Strength);
}

void MyUVOffset::OnFrame() {
  // After a whole picture the waves are where they were.
  const auto offset = [](float speed) { return float(std::fmod(speed * Time::Now(), 1)); };
  // At a speed of 0.5, the offset after 3 seconds is 1.5, of which 0.5 is passed on.
  if (_mat) _mat->Set("_OffsetMap", Vector2(offset(OffsetSpeed.x), offset(OffsetSpeed.y)));
}
