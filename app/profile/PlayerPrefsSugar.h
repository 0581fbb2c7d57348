// Reads stored preferences. GetString, GetInt and GetFloat return an empty text or 0 when nothing is stored under a
// name.
#pragma once

#include "runtime/device/Preferences.h"

namespace Quarrow::Vexa {

using PlayerPrefsSugar = Runtime::Preferences;

} // namespace Quarrow::Vexa
