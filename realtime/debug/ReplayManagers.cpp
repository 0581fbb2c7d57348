/*
 * Registers both replay classes together; their behaviour lies in the header.
 */
#include "realtime/debug/ReplayManagers.h"

namespace Quarrow::Vexa {

const Registered<ReplayAppManager, ReplayMultiplayerManager> registeredReplayManagers;

} // namespace Quarrow::Vexa
