// What the game has reported to the collector of the local server.
#pragma once

#include "runtime/device/Files.h"

#include <nlohmann/json.hpp>

#include <sstream>

namespace Quarrow::Vexa {

using Json = nlohmann::ordered_json;

inline std::vector<Json> CollectedEvents(const std::filesystem::path& dataFolder) {
    std::vector<Json> events;
    std::istringstream lines(ReadFile(dataFolder / "server/events.jsonl").value_or(""));
    for (std::string line; std::getline(lines, line);)
        events.push_back(Json::parse(line));
    return events;
}

} // namespace Quarrow::Vexa
