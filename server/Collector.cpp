#include "server/Collector.h"

#include "server/web/Json.h"

#include <fstream>
#include <optional>

namespace Quarrow::Local {

namespace {

constexpr std::uintmax_t mostLogBytes = 4 << 20;

/// None unless it is a JSON object.
std::optional<std::string> LineOf(const Json& event) {
    if (!event.is_object())
        return std::nullopt;
    return event.dump() + "\n";
}

/// None unless it is a JSON array of objects.
std::optional<std::string> LinesOf(const Json& events) {
    if (!events.is_array())
        return std::nullopt;
    std::string lines;
    for (const Json& event : events) {
        const std::optional<std::string> line = LineOf(event);
        if (!line)
            return std::nullopt;
        lines += *line;
    }
    return lines;
}

/// The end of the process or a full disk can cut a line off.
bool EndsWithinLine(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    return in.seekg(-1, std::ios::end) && in.get() != '\n';
}

bool Append(const std::string& lines, const std::filesystem::path& folder, const std::string& name) {
    namespace fs = std::filesystem;
    const fs::path file = folder / (name + ".jsonl");
    fs::create_directories(folder);
    if (fs::exists(file) && fs::file_size(file) + lines.size() > mostLogBytes)
        fs::rename(file, folder / (name + "-before.jsonl"));
    const char* const lineEnd = EndsWithinLine(file) ? "\n" : "";
    std::ofstream out(file, std::ios::binary | std::ios::app);
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write);
    return bool(out << lineEnd << lines << std::flush);
}

Reply Store(const std::optional<std::string>& lines, CollectorFiles& files, const std::string& name) {
    const std::lock_guard lock(files.mutex);
    const int status = !lines ? 400 : Append(*lines, files.folder, name) ? 200 : 500;
    return TextReply(status, std::to_string(status));
}

} // namespace

Reply Collect(const std::string& upload, CollectorFiles& files) {
    // The values take much more memory than the lines, and are gone before this waits for other uploads.
    const std::optional<std::string> lines = LinesOf(JsonIn(upload));
    return Store(lines, files, "events");
}

Reply CollectMilestone(const std::string& upload, CollectorFiles& files) {
    return Store(LineOf(JsonIn(upload)), files, "milestones");
}

} // namespace Quarrow::Local
