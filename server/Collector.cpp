#include "server/Collector.h"

#include <nlohmann/json.hpp>

#include <fstream>
#include <optional>

namespace Quarrow::Local {

namespace {

using Json = nlohmann::ordered_json;

constexpr std::uintmax_t mostLogBytes = 4 << 20;
constexpr int mostDepth = 32; // writing JSON is recursive

bool IsDeeperThan(int levels, const Json& value) {
    return value.is_structured() && (levels == 0 || std::ranges::any_of(value, [levels](const Json& part) {
                                         return IsDeeperThan(levels - 1, part);
                                     }));
}

/// None unless it is a JSON array of objects.
std::optional<std::string> LinesOf(const std::string& upload) {
    const Json events = Json::parse(upload, nullptr, false);
    if (!events.is_array())
        return std::nullopt;

    std::string lines;
    for (const Json& event : events) {
        if (!event.is_object() || IsDeeperThan(mostDepth, event))
            return std::nullopt;
        lines += event.dump() + "\n";
    }
    return lines;
}

bool Append(const std::string& lines, const std::filesystem::path& folder) {
    namespace fs = std::filesystem;
    const fs::path file = folder / "events.jsonl";
    fs::create_directories(folder);
    if (fs::exists(file) && fs::file_size(file) + lines.size() > mostLogBytes)
        fs::rename(file, folder / "events-before.jsonl");
    std::ofstream out(file, std::ios::binary | std::ios::app);
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write);
    return bool(out << lines << std::flush);
}

} // namespace

Reply Collect(const std::string& upload, const std::filesystem::path& folder) {
    const std::optional<std::string> lines = LinesOf(upload);
    const int status = !lines ? 400 : Append(*lines, folder) ? 200 : 500;
    return TextReply(status, std::to_string(status));
}

} // namespace Quarrow::Local
