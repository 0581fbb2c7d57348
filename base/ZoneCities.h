// The cities after which the system's time zones are named, and where they lie.
#pragma once

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <vector>

namespace Quarrow {

struct ZoneCity {
    std::string zone;                   // "America/New_York"
    double latitude = 0, longitude = 0; // in degrees

    /// "New York"
    std::string Name() const {
        std::string name = zone.substr(zone.rfind('/') + 1);
        for (char& letter : name)
            letter = letter == '_' ? ' ' : letter;
        return name;
    }
};

inline const std::filesystem::path zoneFolder = "/usr/share/zoneinfo";

/// Empty if the system has no such table.
inline std::vector<ZoneCity> ReadZoneCities() {
    // "-3652" and "+1744530" are degrees, minutes and, in the longer form, seconds.
    const auto degrees = [](const std::string& text, std::size_t degreeDigits) {
        const int number = std::abs(std::atoi(text.c_str()));
        const int seconds = text.size() > degreeDigits + 3 ? number : number * 100;
        return std::copysign(seconds / 10000 + seconds / 100 % 100 / 60.0 + seconds % 100 / 3600.0,
                             text.front() == '-' ? -1 : 1);
    };
    std::vector<ZoneCity> cities;
    std::ifstream table(zoneFolder / "zone.tab"); // the newer zone1970.tab leaves out many capitals
    for (std::string line, country, place, zone; std::getline(table, line);) {
        std::istringstream columns(line);
        if (line.starts_with('#') || !(columns >> country >> place >> zone))
            continue;
        if (const std::size_t longitude = place.find_first_of("+-", 1); longitude != std::string::npos)
            cities.push_back({zone, degrees(place.substr(0, longitude), 2), degrees(place.substr(longitude), 3)});
    }
    return cities;
}

} // namespace Quarrow
