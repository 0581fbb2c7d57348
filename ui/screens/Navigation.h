// The ways on that the start and several screens share.
#pragma once

#include "app/Names.h"

namespace Quarrow::Vexa {

void ShowHomeScreen();
/// The name screen for a player who has not chosen a name yet, which a single blank stands for; otherwise home.
void ShowNameOrHomeScreen();

} // namespace Quarrow::Vexa
