// Reads records from JSON that uses the fields' names as keys. It accepts what TSimpleJSONProtocol.h writes, and the
// freer form in which people write the game's configuration.
#pragma once

#include "protocol/Record.h"

#include <nlohmann/json_fwd.hpp>

#include <string_view>

namespace VEXA {

/// Besides that form it accepts:
/// - a map as a plain object, whose records may leave out their first field when it is the key;
/// - enumeration values by name, also as keys; booleans as such;
/// - a DateTimeUTC as "2026-01-05T12:00:00Z";
/// - a LocalizedString as its text alone; its key is then the path to it, such as "themes.Base.name".
///
/// Throws a TProtocolException that names the path to the fault. Unknown fields are faults.
void ReadFieldNameJson(const nlohmann::ordered_json&, const RecordType&, void* record);
void ReadFieldNameJson(std::string_view text, const RecordType&, void* record);

} // namespace VEXA
