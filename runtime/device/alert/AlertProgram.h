// Alerts are shown by a small program of their own, because a message box blocks the process that shows it:
//
//     vexa-alert TITLE MESSAGE BUTTON...
#pragma once

namespace Quarrow::Runtime::AlertProgram {

inline constexpr const char* name = "vexa-alert";
/// The exit code for the first button. Those for the next buttons follow, and a lower code means that none was pressed.
inline constexpr int firstButton = 10;

} // namespace Quarrow::Runtime::AlertProgram
