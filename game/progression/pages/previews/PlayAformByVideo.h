#pragma once
#include <string>

#include "engine/base/Ref.h"

class RawImage;
class TweenAnimation;
class VideoPlayer;

/// Shows films in a raw image that has a video player beside it. Its sibling "loadTex" tells that one is on its way.
class PlayAformByVideo : public Tracked {
 public:
  explicit PlayAformByVideo(RawImage& image);

  /// A film that doesn't exist is logged, and the picture stays as it is.
  void Play(const std::string& path);
  void SetActive(bool val) const;

 private:
  void OnPrepared();

  Ref<RawImage> m_AnimationVedio;
  Ref<VideoPlayer> m_VideoPlayer;
  Ref<TweenAnimation> m_LoadTex;
};
