// Short names for the records' namespaces, which all parts of the server use.
#pragma once

namespace VEXA {
namespace Config {}
namespace Profile {}
namespace Protocol {}
} // namespace VEXA

namespace Quarrow::Local {

namespace Config = VEXA::Config;
namespace Profile = VEXA::Profile;
namespace Protocol = VEXA::Protocol;

} // namespace Quarrow::Local
