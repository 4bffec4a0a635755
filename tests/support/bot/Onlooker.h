#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Math.h"

/// Somebody who looks on while the bot plays, at a screen of one shape, and keeps what he saw wrong. Nothing is drawn
/// for him. A look answers what is wrong with the picture, or nothing; each is a line of the list in Onlooker.cpp.
class Onlooker {
 public:
  static constexpr Vector2 Usual{1280, 720}, WidePhone{1200, 540}, OldTablet{1024, 768};

  explicit Onlooker(Vector2 screen);
  ~Onlooker();

  /// After each frame.
  void Watch();

  /// One line for each place and kind of fault: the first that he saw, and how often it came.
  std::vector<std::string> Faults() const;

 private:
  std::string SheIsWhole();
  std::string WordsStandApart();

  struct Fault {
    std::string first;
    int times = 0;
  };
  Vector2 m_Screen;
  int m_Frames = 0;
  int m_AwaySince = -1000;                                   // the frame in which the view was last elsewhere
  std::map<std::pair<std::string, size_t>, Fault> m_Faults;  // by place and look
};
