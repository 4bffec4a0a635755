#pragma once
#include "engine/scene/Component.h"

/// Ends an effect a moment after it was switched off, say together with the fighter that it hangs on.
class TrrigerDeadByActive : public Component {
 public:
  Callback<> DeadCallback;

  void OnDisable() override;

 private:
  void DoCallback();
};
