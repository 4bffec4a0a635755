#pragma once
#include "engine/scene/Component.h"

/// Ends an effect a moment after it was switched off, say together with the fighter that it hangs on.
class TrrigerDeadByActive : public Component {
 public:
  Callback<> DeadCallback;

  void OnDisable() override;
  /// With the death of who has made it.
  void EndWith(int64_t) { Self().SetActive(false); }

 private:
  void DoCallback();
};
