#pragma once

/// While one of these is there, the test engines that begin load as the real game does: beside the frames, and for as
/// many of them as it takes.
struct RealTimeLoads {
  RealTimeLoads() { s_On = true; }
  ~RealTimeLoads() { s_On = false; }
  static inline bool s_On = false;
};
