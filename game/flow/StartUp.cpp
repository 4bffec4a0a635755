/*
 * Adds the main component to its own object, then turns the log off unless the options want it.
 */
#include "game/flow/StartUp.h"

#include "engine/base/Log.h"
#include "engine/scene/Classes.h"
#include "game/flow/GameMain.h"
#include "game/flow/LaunchOptions.h"

COMPONENT(StartUp);

void StartUp::OnStart() {
  Self().GetOrAdd<GameMain>();
  if (!LaunchOptions::Instance().m_Log) Log::SetOn(false);
}
