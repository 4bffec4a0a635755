#pragma once
#include <chrono>
#include <string>

#include "engine/scene/Component.h"

/// On a text in the entry of an offer: shows every second how long the offer still stands, by the real clock. Then
/// it takes the entry out of its list.
class ShopItemTimeCount : public Component {
 public:
  void OnStart() override { Refresh(); }

  std::string ShowStringTag = "{0}";  // the text around "26h5m9s"
  std::chrono::system_clock::time_point beginTime;
  int LimitHours = 0;

 private:
  void Refresh();
  void RemoveEntry();
};
