#pragma once
#include <memory>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/video/VideoClip.h"

/// Plays a film into a texture, which an image then shows. Slow motion and pauses don't touch it.
///
///   player->m_Clip = Assets::Load<VideoClip>("Video/Roll");
///   player->Prepared.Add(this, &Page::ShowFilm);  // image->SetTexture(player->Picture()); player->Play();
///   player->Prepare();
class VideoPlayer final : public Component {
 public:
  std::shared_ptr<VideoClip> m_Clip;
  bool m_Loop = false;

  /// Opens the clip and shows its first picture; done in a later step, never inside this call.
  void Prepare();
  bool IsPrepared() const { return m_Reader != nullptr; }
  Event<> Prepared;

  /// From the beginning. One that isn't prepared yet is, and then plays.
  void Play();
  void Stop() { m_Playing = false; }
  bool IsPlaying() const { return m_Playing && (m_Reader || m_Preparing); }

  /// None until it is prepared.
  const std::shared_ptr<Texture>& Picture() const { return m_Picture; }

  void OnFrame() override;
  void OnDisable() override { Stop(); }

  void Fields(auto& f) {
    f("clip", m_Clip);
    f("loop", m_Loop);
  }

 private:
  void Open();

  std::unique_ptr<VideoReader> m_Reader;
  std::shared_ptr<Texture> m_Picture;
  bool m_Preparing = false;
  bool m_Playing = false;
  bool m_HasNext = false;  // the reader holds a picture that isn't shown yet
  double m_Time = 0;
};
