/*
 * Decodes a film's pictures one by one through FFmpeg. The constructor opens the file and fetches
 * the first picture, so m_Frame holds one for Time and Draw. Next replaces it, Rewind starts
 * again, and Draw converts it to RGBA at the texture's size. The reader owns the library's
 * objects, and Close frees them.
 */
#include "engine/video/VideoClip.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include "engine/base/Fields.h"
#include "engine/scene/files/Assets.h"

static const bool videoClipRegistered = Assets::Kind<VideoClip>({".mp4", ".webm", ".ogv"}, [](const AssetFile& asset) {
  return std::make_shared<VideoClip>(VideoClip{asset.file});
});

VideoReader::VideoReader(const std::filesystem::path& file) {
  av_log_set_level(AV_LOG_FATAL);
  const AVCodec* codec = nullptr;
  // The steps build on one another, so the chain stops at the first failure.
  const bool opened = avformat_open_input(&m_File, file.c_str(), nullptr, nullptr) == 0 &&
                      avformat_find_stream_info(m_File, nullptr) >= 0 &&
                      (m_Stream = av_find_best_stream(m_File, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0)) >= 0 &&
                      (m_Decoder = avcodec_alloc_context3(codec)) != nullptr &&
                      avcodec_parameters_to_context(m_Decoder, m_File->streams[m_Stream]->codecpar) >= 0 &&
                      avcodec_open2(m_Decoder, codec, nullptr) == 0;
  m_Packet = av_packet_alloc();
  m_Frame = av_frame_alloc();
  if (opened && Next()) return;
  // A constructor that throws gets no destructor call, so what was opened is freed here; pointers
  // that are still null do no harm.
  Close();
  throw ContentError(file.string() + " is no film");
}

VideoReader::~VideoReader() { Close(); }

void VideoReader::Close() {
  sws_freeContext(m_Converter);
  av_frame_free(&m_Frame);
  av_packet_free(&m_Packet);
  avcodec_free_context(&m_Decoder);
  avformat_close_input(&m_File);
}

bool VideoReader::Next() {
  int result;
  // EAGAIN means that the decoder wants more input. One packet is read per round, and those of
  // other streams, such as sound, are dropped.
  while ((result = avcodec_receive_frame(m_Decoder, m_Frame)) == AVERROR(EAGAIN)) {
    // At the file's end the decoder gets nothing more, and gives what it still holds.
    if (av_read_frame(m_File, m_Packet) < 0)
      avcodec_send_packet(m_Decoder, nullptr);
    else if (m_Packet->stream_index == m_Stream)
      avcodec_send_packet(m_Decoder, m_Packet);
    av_packet_unref(m_Packet);
  }
  return result == 0;
}

bool VideoReader::Rewind() {
  // After the end the decoder gives nothing more until it is flushed.
  avcodec_flush_buffers(m_Decoder);
  av_seek_frame(m_File, m_Stream, 0, AVSEEK_FLAG_BACKWARD);
  return Next();
}

Vector2 VideoReader::Size() const { return {m_Decoder->width, m_Decoder->height}; }

// An unknown duration is negative and becomes 0.
double VideoReader::Seconds() const { return double(std::max<int64_t>(m_File->duration, 0)) / AV_TIME_BASE; }

double VideoReader::Time() const {
  const AVStream& stream = *m_File->streams[m_Stream];
  const int64_t start = stream.start_time == AV_NOPTS_VALUE ? 0 : stream.start_time;
  // With a time base of 1/90000 and a start of 9000, a timestamp of 99000 gives 1 second.
  return double(m_Frame->best_effort_timestamp - start) * av_q2d(stream.time_base);
}

void VideoReader::Draw(Texture& texture) {
  const int width = texture.Width(), height = texture.Height(), row = width * 4;
  // The converter is reused while sizes and format stay the same.
  m_Converter = sws_getCachedContext(m_Converter, m_Frame->width, m_Frame->height, AVPixelFormat(m_Frame->format),
                                     width, height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
  if (!m_Converter) throw ContentError("a film's colours cannot be read");
  m_Pixels.resize(size_t(row) * size_t(height));
  // Films begin with the uppermost row, textures with the lowest.
  uint8_t* const planes[] = {&m_Pixels[size_t(row) * size_t(height - 1)], nullptr, nullptr, nullptr};
  // For 4 by 3 pixels a row has 16 bytes: writing starts at byte 32 and goes on at 16 and 0.
  const int strides[] = {-row, 0, 0, 0};
  sws_scale(m_Converter, m_Frame->data, m_Frame->linesize, 0, m_Frame->height, planes, strides);
  texture.Write(0, 0, width, height, m_Pixels.data());
}
