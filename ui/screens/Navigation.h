// The navigation that the start and several screens share.
#pragma once

#include "app/Names.h"

namespace Quarrow::Vexa {

void ShowHomeScreen();
/// Opens the name screen for a player who hasn't chosen a name yet (the server then names them " "), and home for
/// others.
void ShowNameOrHomeScreen();

} // namespace Quarrow::Vexa
