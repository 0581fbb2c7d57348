// What all parts of the server speak: the namespaces of the records by their last word.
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
