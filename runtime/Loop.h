// The running game: owns the services of the runtime and leads them through one frame after the other.
#pragma once

#include "runtime/core/Clock.h"
#include "runtime/core/Math.h"
#include "runtime/core/Service.h"

#include <filesystem>
#include <memory>
#include <vector>

namespace Quarrow::Runtime {

class Host;

/// What the game runs on. A test gives its own of each.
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

    /// The game goes the same way whether or not its frames are drawn.
    void Frame(Picture picture);

private:
    struct Services;
    std::unique_ptr<Services> services;
};

} // namespace Quarrow::Runtime
