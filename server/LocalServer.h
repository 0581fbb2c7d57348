// Stands in for the game's servers, on this machine alone: for a first start, for tests and for development.
#pragma once

#include "base/Instant.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace Quarrow::Local {

/// Serves from threads of its own for as long as it lives.
class LocalServer {
public:
    struct Settings {
        std::filesystem::path folder; // for what it keeps from one start to the next
        std::filesystem::path configFile;
        std::function<Instant()> now; // called from its threads
        int port = 0;                 // 0 for any that is free
    };

    /// Throws when it can't listen.
    explicit LocalServer(Settings settings);
    ~LocalServer();

    /// Ends in "api/".
    std::string ServerUrl() const;
    std::string CollectorUrl() const;

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace Quarrow::Local
