// The names that every part of the client uses: those of the runtime, and short names for the records' namespaces.
#pragma once

#include "base/Event.h"
#include "base/Ref.h"

#include <functional>

namespace Quarrow::Runtime {}
namespace VEXA {
namespace Config {}
namespace Profile {}
namespace Protocol {}
} // namespace VEXA

namespace Quarrow::Vexa {

using namespace Runtime;

namespace Config = VEXA::Config;
namespace Profile = VEXA::Profile;
namespace Protocol = VEXA::Protocol;

/// A callback without arguments. It may be empty unless a comment says otherwise.
using Action = std::function<void()>;

} // namespace Quarrow::Vexa
