/*
 * Runs a film by real time: Prepare only sets a flag, the next OnFrame opens the clip, and later
 * ones draw the due pictures into one texture.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(VideoPlayer);

void VideoPlayer::Prepare() {
  m_Reader.reset();
  m_Playing = false;
  m_Preparing = m_Clip != nullptr;
}

void VideoPlayer::Play() {
  // Prepare clears m_Playing, so it has to come before the flag is set.
  if (!m_Reader && !m_Preparing) Prepare();
  m_Playing = true;
  m_Time = 0;
  if (m_Reader) m_HasNext = m_Reader->Rewind();
}

void VideoPlayer::Open() {
  auto reader = std::make_unique<VideoReader>(m_Clip->file);
  m_Picture = std::make_shared<Texture>(int(reader->Size().x), int(reader->Size().y));
  reader->Draw(*m_Picture);
  m_Reader = std::move(reader);
  m_HasNext = true;
  Prepared();
}

void VideoPlayer::OnFrame() {
  if (std::exchange(m_Preparing, false)) return Open();
  if (!IsPlaying()) return;
  m_Time += Time::RealDelta();
  // After a slow frame several pictures can be due; the last of them stays.
  while (m_HasNext && m_Reader->Time() <= m_Time) {
    m_Reader->Draw(*m_Picture);
    m_HasNext = m_Reader->Next();
  }
  if (m_HasNext || m_Time < m_Reader->Seconds()) return;
  m_Playing = false;
  if (m_Loop) Play();
}
