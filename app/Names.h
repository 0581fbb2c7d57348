// What every room of the client speaks: the runtime's names, and the namespaces of the records by their last word.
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

/// Something to be done later. It may be empty where nothing says otherwise.
using Action = std::function<void()>;

} // namespace Quarrow::Vexa
