#pragma once
#include <cstdint>
#include <filesystem>
#include <vector>

#include "engine/render/pictures/Texture.h"

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;
struct SwsContext;

/// A film by path: an MP4, WebM or Ogg file. Its sound isn't played.
struct VideoClip {
  std::filesystem::path file;
};

/// An open film, which shows one picture at a time. It begins with the first.
class VideoReader {
 public:
  /// Throws when the file holds no film that can be read.
  explicit VideoReader(const std::filesystem::path& file);
  ~VideoReader();
  VideoReader(const VideoReader&) = delete;
  VideoReader& operator=(const VideoReader&) = delete;

  Vector2 Size() const;

  /// Goes on to the next picture; false at the end.
  bool Next();
  /// Back to the first.
  bool Rewind();

  double Seconds() const;
  /// When the picture is to be seen, in seconds from the beginning.
  double Time() const;
  /// Fills a texture with the picture.
  void Draw(Texture& texture);

 private:
  void Close();

  AVFormatContext* m_File = nullptr;
  AVCodecContext* m_Decoder = nullptr;
  AVPacket* m_Packet = nullptr;
  AVFrame* m_Frame = nullptr;
  SwsContext* m_Converter = nullptr;
  int m_Stream = -1;
  std::vector<uint8_t> m_Pixels;
};
