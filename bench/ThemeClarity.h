// Measures how clearly the pieces are seen on a theme.
#pragma once

#include <string>

namespace Quarrow::Vexa {

/// Prints how much of the lowest four rows a celebration hides or changes while the next piece is in play, after one,
/// two, three and four rows: first where there are cells or the ghost, then where there are none. The first tenth of a
/// second doesn't count, as nobody reacts to a piece that soon.
void PrintCelebrations(const std::string& theme);

/// Prints the letters that differ least from the well behind them, as a piece and as a ghost, and the two whose cells
/// are most alike. The scale goes from 0 to 100, which is black beside white. The second line is for the theme's look
/// after four rows.
void PrintContrasts(const std::string& theme);

} // namespace Quarrow::Vexa
