/*
 * Encodes RGBA pictures as an MPEG-4 film. The constructor sets up encoder, converter and file
 * header, Add converts and encodes one picture, and Finish drains the encoder, writes the trailer
 * and gives the file its real name. Until then everything goes into a ".part" file. Checked steps
 * pass through Need, which releases everything before it throws, so a later Add or Finish finds
 * null members and throws too.
 */
#include "engine/video/VideoWriter.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <stdexcept>
#include <utility>

namespace {

constexpr AVCodecID Codec = AV_CODEC_ID_MPEG4;  // every build of the library can write it
constexpr int Quality = 3 * FF_QP2LAMBDA;       // from 1, the finest, to 31

}

VideoWriter::VideoWriter(std::filesystem::path file, Vector2 size, int picturesPerSecond)
    : m_Path(std::move(file)), m_Unfinished(m_Path.string() + ".part") {
  av_log_set_level(AV_LOG_FATAL);
  const AVCodec* codec = avcodec_find_encoder(Codec);
  Need(codec && avformat_alloc_output_context2(&m_File, nullptr, "mp4", nullptr) >= 0);
  m_Encoder = avcodec_alloc_context3(codec);
  m_Packet = av_packet_alloc();
  m_Frame = av_frame_alloc();
  AVStream* stream = avformat_new_stream(m_File, nullptr);
  Need(m_Encoder && m_Packet && m_Frame && stream);

  const int width = int(size.x), height = int(size.y);
  m_Encoder->width = m_Frame->width = width;
  m_Encoder->height = m_Frame->height = height;
  m_Frame->format = m_Encoder->pix_fmt = AV_PIX_FMT_YUV420P;
  m_Encoder->time_base = stream->time_base = {1, picturesPerSecond};
  m_Encoder->gop_size = 10 * picturesPerSecond;  // few whole pictures: films are played from their beginning
  // QSCALE makes the encoder follow global_quality; GLOBAL_HEADER puts its headers into the
  // stream's parameters, where MP4 wants them.
  m_Encoder->flags |= AV_CODEC_FLAG_QSCALE | AV_CODEC_FLAG_GLOBAL_HEADER;
  m_Encoder->global_quality = m_Frame->quality = Quality;
  m_Converter = sws_getContext(width, height, AV_PIX_FMT_RGBA, width, height, AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr,
                               nullptr, nullptr);
  // The order counts: opening the encoder fills in the headers that are then copied to the stream,
  // and the file must be open before its header is written.
  Need(m_Converter && av_frame_get_buffer(m_Frame, 0) >= 0 && avcodec_open2(m_Encoder, codec, nullptr) == 0 &&
       avcodec_parameters_from_context(stream->codecpar, m_Encoder) >= 0 &&
       avio_open(&m_File->pb, ("file:" + m_Unfinished.string()).c_str(), AVIO_FLAG_WRITE) >= 0 &&
       avformat_write_header(m_File, nullptr) >= 0);
}

VideoWriter::~VideoWriter() { Close(); }

void VideoWriter::Add(std::span<const uint8_t> pixels) {
  // The encoder may still hold the last picture's buffer; in that case the frame gets one of its
  // own.
  Need(m_Frame && pixels.size() == size_t(m_Frame->width * m_Frame->height) * 4 &&
       av_frame_make_writable(m_Frame) >= 0);
  const int row = m_Frame->width * 4;
  // Films begin with the top row, so reading starts at the last row and steps backwards. For 4 by
  // 2 pixels that is byte 16, then byte 0.
  const uint8_t* top[4] = {pixels.data() + pixels.size() - row};
  const int step[4] = {-row};
  sws_scale(m_Converter, top, step, 0, m_Frame->height, m_Frame->data, m_Frame->linesize);
  m_Frame->pts = m_Pictures++;
  Encode(m_Frame);
}

void VideoWriter::Encode(const AVFrame* frame) {
  Need(m_Encoder && avcodec_send_frame(m_Encoder, frame) == 0);
  // One picture can yield no packet or several, as the encoder may hold some back.
  while (avcodec_receive_packet(m_Encoder, m_Packet) == 0) {
    m_Packet->duration = 1;
    // The header may have changed the stream's time base. At 30 pictures a second, picture 30
    // becomes 15360 in a file that counts 15360 to the second.
    av_packet_rescale_ts(m_Packet, m_Encoder->time_base, m_File->streams[0]->time_base);
    Need(av_interleaved_write_frame(m_File, m_Packet) == 0);
  }
}

void VideoWriter::Finish() {
  Encode(nullptr);
  Need(av_write_trailer(m_File) == 0 && avio_closep(&m_File->pb) == 0);
  std::filesystem::rename(m_Unfinished, m_Path);
  Close();
}

void VideoWriter::Need(bool done) {
  if (done) return;
  // A constructor that throws gets no destructor call, so the cleaning up happens here.
  Close();
  throw std::runtime_error("the film " + m_Path.string() + " can't be written");
}

void VideoWriter::Close() {
  sws_freeContext(std::exchange(m_Converter, nullptr));
  av_frame_free(&m_Frame);
  av_packet_free(&m_Packet);
  avcodec_free_context(&m_Encoder);
  if (m_File) avio_closep(&m_File->pb);
  avformat_free_context(std::exchange(m_File, nullptr));
  std::error_code none;
  // After Finish the file has been renamed and there is nothing to remove. The error code keeps
  // this from throwing in the destructor.
  std::filesystem::remove(m_Unfinished, none);
}
