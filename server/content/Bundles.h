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

class Bundles {
public:
    /// Reads them from the folder "bundles" of the content. A build may write new ones there while the server runs, but
    /// clients are told the checksums of those that were there at the start.
    explicit Bundles(const std::filesystem::path& content);

    /// None unless this is exactly the URL of a configured bundle.
    std::optional<Reply> At(const std::string& url, const Config::Data& data) const;

private:
    std::map<std::string, std::string> bundles; // by the name of the file
};

} // namespace Quarrow::Local
