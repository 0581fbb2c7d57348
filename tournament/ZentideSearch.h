// The search for a seat in a tournament, which the player starts on the home screen and the details start by
// themselves.
#pragma once

#include "backend/ZentEventInfo.h"
#include "protocol/protocol_realtime.h"
#include "ui/screens/MatchSearch.h"

namespace Quarrow::Vexa {

/// The caller still has to say what happens when the player has a seat.
MatchSearch::Mode ZentideSearch(const ZentEventInfo& zentEvent, Protocol::RealTime::ZentideConnectType connectType);

/// Tells a player who hasn't entered the lobby in time.
void ShowLobbyClosedPopup();

} // namespace Quarrow::Vexa
