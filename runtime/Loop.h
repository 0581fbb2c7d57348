// The game loop. It owns the services of the runtime and takes them through one frame after the other.
#pragma once

#include "runtime/core/Clock.h"
#include "runtime/core/Math.h"
#include "runtime/core/Service.h"

#include <filesystem>
#include <memory>
#include <vector>

namespace Quarrow::Runtime {

class Host;

/// What the runtime gets from the program. Tests pass a clock and a host of their own.
struct Machine {
    const Clock& clock;
    Host& host;
    std::vector<std::filesystem::path> resourceFolders;
    Vector2 screenSize{480, 1038};
    std::uint64_t randomSeed = 0;
    bool audible = true;
};

class Loop : public Service<Loop> {
public:
    enum class Picture { Draw, Skip };

    explicit Loop(const Machine& machine);
    ~Loop();

    /// Runs one frame. Skipping its drawing changes nothing for the game.
    void Frame(Picture picture);

private:
    struct Services;
    std::unique_ptr<Services> services;
};

} // namespace Quarrow::Runtime
