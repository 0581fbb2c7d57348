// The popups after which the game doesn't go on.
#pragma once

#include "protocol/protocol.h"

namespace Quarrow::Vexa {

/// Tells nothing of the error. Its button restarts the application.
void ShowRestartPopup(const VEXA::Protocol::Error& error);
/// For a popup with one button, which quits the game. Before that it may open a page of the web, and nothing else.
void ShowServerPopup(const VEXA::Protocol::ErrorPopup& popup);

} // namespace Quarrow::Vexa
