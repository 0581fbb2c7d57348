// The configuration that the server hands out, and goes by itself.
#pragma once

#include "protocol/config.h"
#include "server/Names.h"

#include <filesystem>
#include <functional>

namespace Quarrow::Local {

class Configuration {
public:
    /// Feeds and bundles whose addresses are stand-ins are asked of the server at `origin`.
    Configuration(const std::filesystem::path& file, std::string origin);

    const Config::Data& Data() const { return data; }
    /// As the client downloads it.
    const std::string& Bytes() const { return bytes; }
    /// At first it follows from the content: a server that starts anew with the same configuration names the same.
    int Version() const { return version; }
    /// Each version has its own, because that is how a client sees a change.
    std::string Url() const;

    /// Makes the next version.
    void Change(const std::function<void(Config::Data&)>& edit);

private:
    std::string origin, bytes;
    Config::Data data;
    int version;
};

} // namespace Quarrow::Local
