// Takes the uploads of analytics events, and keeps the latest few megabytes of them, one event a line.
#pragma once

#include "server/Http.h"

#include <filesystem>

namespace Quarrow::Local {

/// Appends to "events.jsonl" in the folder. When that is full it takes the place of "events-before.jsonl". The text of
/// the reply is what the client goes by: "200" taken, "400" no use to send again, all else to be sent again.
Reply Collect(const std::string& upload, const std::filesystem::path& folder);

} // namespace Quarrow::Local
