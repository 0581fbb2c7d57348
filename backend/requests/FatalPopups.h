// The popups for errors after which the game can't go on.
#pragma once

#include "protocol/protocol.h"

namespace Quarrow::Vexa {

/// Shows a popup that restarts the application. It tells the player nothing about the error.
void ShowRestartPopup(const VEXA::Protocol::Error& error);
/// Shows a popup of the backend, which must have exactly one button. The button may open a web page, and quits the
/// game.
void ShowServerPopup(const VEXA::Protocol::ErrorPopup& popup);

} // namespace Quarrow::Vexa
