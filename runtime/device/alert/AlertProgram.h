// A message box blocks the process that shows it, so the game has a small program for it:
//
//     vexa-alert TITLE MESSAGE BUTTON...
#pragma once

namespace Quarrow::Runtime::AlertProgram {

inline constexpr const char* name = "vexa-alert";
/// The exit code of the first button; the others follow. Any lower one means that none was pressed.
inline constexpr int firstButton = 10;

} // namespace Quarrow::Runtime::AlertProgram
