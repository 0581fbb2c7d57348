// Notices when a Linux machine runs short of memory, of which the system notifies no program.
#pragma once

#include "base/Instant.h"

#include <filesystem>

namespace Quarrow::Runtime {

class MemoryWatch {
public:
    /// The folder is where the kernel shows its state.
    explicit MemoryWatch(std::filesystem::path folder = "/proc") : folder(std::move(folder)) {}

    /// Whether the memory has run short since the last call. After that it has to recover before it can run short
    /// again. Looks at the machine every two seconds at most.
    bool HasRunShort();

private:
    const std::filesystem::path folder;
    Ticks nextLook{};
    bool isShort = false;
};

} // namespace Quarrow::Runtime
