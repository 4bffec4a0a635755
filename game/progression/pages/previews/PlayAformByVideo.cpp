/*
 * Loads a film by path and shows it once the player has prepared it. Play starts the loading sign
 * and the load; the arrived clip is handed to the player, whose Prepared event calls OnPrepared to
 * end the sign, set the texture and start the film.
 */
#include "game/progression/pages/previews/PlayAformByVideo.h"

#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"
#include "game/core/ResourceMgr.h"
#include "game/ui/widgets/TweenAnimation.h"

PlayAformByVideo::PlayAformByVideo(RawImage& image)
    : m_AnimationVedio(&image),
      m_VideoPlayer(&image.Self().Get<VideoPlayer>()),
      m_LoadTex(&image.Self().Parent()->Child("loadTex").Get<TweenAnimation>()) {
  m_VideoPlayer->Prepared.Add(this, &PlayAformByVideo::OnPrepared);
}

void PlayAformByVideo::Play(const std::string& path) {
  m_LoadTex->Play(true);
  const auto arrived = [this, path](std::shared_ptr<VideoClip> clip) {
    // The clip arrives later, and the widget may be gone by then.
    if (!m_VideoPlayer) return;
    if (!clip) Log::Warning("there is no film {}; the target \"films\" makes it", path);
    m_VideoPlayer->m_Clip = std::move(clip);
    m_VideoPlayer->Prepare();
  };
  ResourceMgr::Instance().LoadAsyn<VideoClip>(path, {this, arrived});
}

void PlayAformByVideo::OnPrepared() {
  m_LoadTex->Stop();
  m_LoadTex->Play(false);
  // Set no earlier than this, so the former picture stays while the new film is prepared.
  m_AnimationVedio->SetTexture(m_VideoPlayer->Picture());
  m_VideoPlayer->Play();
}

void PlayAformByVideo::SetActive(bool val) const { m_AnimationVedio->Self().SetActive(val); }
