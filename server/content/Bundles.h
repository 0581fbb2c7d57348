// The content bundles that clients download.
#pragma once

#include "protocol/config.h"
#include "server/Names.h"
#include "server/web/Http.h"

#include <filesystem>
#include <optional>

namespace VEXA::Config {
struct Data;
}

namespace Quarrow::Local {

/// None unless this is exactly the URL of a configured bundle. `content` is the folder of LocalServer::Settings.
std::optional<Reply> BundleAt(const std::string& url, const Config::Data& data, const std::filesystem::path& content);

} // namespace Quarrow::Local
