#pragma once
#include <cstdint>
#include <filesystem>
#include <span>

#include "engine/base/Math.h"

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;
struct SwsContext;

/// Makes an MP4 file of pictures. The file appears when it is finished, and never in part. Whatever fails, throws.
class VideoWriter {
 public:
  /// Width and height are even.
  VideoWriter(std::filesystem::path file, Vector2 size, int picturesPerSecond);
  ~VideoWriter();
  VideoWriter(const VideoWriter&) = delete;
  VideoWriter& operator=(const VideoWriter&) = delete;

  /// Red, green, blue and alpha of each pixel, the lowest row first.
  void Add(std::span<const uint8_t> pixels);
  void Finish();

 private:
  /// None: there are no more.
  void Encode(const AVFrame* frame);
  void Need(bool done);
  void Close();

  std::filesystem::path m_Path, m_Unfinished;
  AVFormatContext* m_File = nullptr;
  AVCodecContext* m_Encoder = nullptr;
  AVPacket* m_Packet = nullptr;
  AVFrame* m_Frame = nullptr;
  SwsContext* m_Converter = nullptr;
  int m_Pictures = 0;
};
