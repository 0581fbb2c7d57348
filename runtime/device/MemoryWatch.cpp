#include "runtime/device/MemoryWatch.h"

#include "runtime/core/Time.h"

#include <fstream>

namespace Quarrow::Runtime {

namespace {

struct Level {
    double available = 1; // the share of the memory that programs can still get
    double stalled = 0;   // the share of the last ten seconds in which all programs waited for memory
};

// Between the two, the memory stays as short as it was.
constexpr Level shortage{.available = 0.05, .stalled = 0.1}, recovery{.available = 0.1, .stalled = 0.01};

/// The number behind the name, on the first line that begins with that. A kernel may lack the file or the line.
std::optional<double> NumberIn(const std::filesystem::path& file, const std::string& name) {
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(name))
            return std::atof(line.c_str() + name.size());
    return std::nullopt;
}

Level Measure(const std::filesystem::path& folder) {
    Level level;
    const auto total = NumberIn(folder / "meminfo", "MemTotal:"),
               available = NumberIn(folder / "meminfo", "MemAvailable:");
    if (total && available && *total > 0)
        level.available = *available / *total;
    if (const auto percent = NumberIn(folder / "pressure/memory", "full avg10="))
        level.stalled = *percent / 100;
    return level;
}

} // namespace

bool MemoryWatch::HasRunShort() {
    if (Time::Monotonic() < nextLook)
        return false;
    nextLook = Time::Monotonic() + std::chrono::seconds(2);
    const Level level = Measure(folder);
    if (isShort) {
        isShort = level.available < recovery.available || level.stalled > recovery.stalled;
        return false;
    }
    isShort = level.available < shortage.available || level.stalled > shortage.stalled;
    return isShort;
}

} // namespace Quarrow::Runtime
