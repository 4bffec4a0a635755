/*
 * Hashes the bytes with libavutil and writes each as two digits, with a leading zero if needed.
 */
#include "engine/base/Digest.h"

#include <fmt/ranges.h>

extern "C" {
#include <libavutil/md5.h>
}

std::string Md5(std::string_view text) {
  uint8_t sum[16];
  av_md5_sum(sum, reinterpret_cast<const uint8_t*>(text.data()), text.size());
  return fmt::format("{:02x}", fmt::join(sum, ""));
}
