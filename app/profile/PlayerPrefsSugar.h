// GetString, GetInt and GetFloat: what is stored under a name, or else an empty text or 0.
#pragma once

#include "runtime/device/Preferences.h"

namespace Quarrow::Vexa {

using PlayerPrefsSugar = Runtime::Preferences;

} // namespace Quarrow::Vexa
