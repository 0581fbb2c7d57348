// Whether a backend call writes its request and its reply to the log.
#pragma once

namespace Quarrow::Vexa {

/// Despite its name, None is the only level that is traced.
enum class TraceLevel { Default, None, Debug, Verbose };

} // namespace Quarrow::Vexa
