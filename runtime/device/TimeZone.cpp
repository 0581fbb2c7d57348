#include "runtime/device/TimeZone.h"

#include "runtime/core/Words.h"
#include "runtime/device/Files.h"

#include <algorithm>
#include <cstdlib>

namespace Quarrow::Runtime {

namespace {

namespace fs = std::filesystem;

/// The name that a path into the folder of the time zones tells, or else an empty text.
std::string NameFromPath(const fs::path& path) {
    const std::string text = path.lexically_normal();
    constexpr std::string_view folder = "/zoneinfo/";
    const std::size_t at = text.find(folder);
    return at == std::string::npos ? "" : text.substr(at + folder.size());
}

fs::path TargetOf(const fs::path& link) {
    std::error_code isNoLink;
    const fs::path target = fs::read_symlink(link, isNoLink);
    return target.empty() ? target : link.parent_path() / target;
}

std::string NameOfTimeZone() {
    if (const char* variable = std::getenv("TZ")) {
        const std::string name = variable + (*variable == ':');
        return name.starts_with('/') ? NameFromPath(name) : name;
    }
    if (const std::string name = NameFromPath(TargetOf("/etc/localtime")); !name.empty())
        return name;
    return std::string(Trim(ReadFile("/etc/timezone").value_or("")));
}

} // namespace

std::optional<ZoneCity> CityOfTimeZone() {
    const std::vector<ZoneCity> cities = ReadZoneCities();
    // An older name, such as "Asia/Istanbul", is a link to the newer one.
    constexpr int mostLinks = 4;
    std::string name = NameOfTimeZone();
    for (int links = 0; links < mostLinks && !name.empty(); ++links) {
        if (const auto city = std::ranges::find(cities, name, &ZoneCity::zone); city != cities.end())
            return *city;
        name = NameFromPath(TargetOf(zoneFolder / name));
    }
    return std::nullopt;
}

} // namespace Quarrow::Runtime
