/*
 * Serves films from one folder under the path of the feeds, where the ending tells a video from a
 * feed. IsVideoFile has to hold before VideoFile is called, since the latter cuts off the prefix
 * unchecked and uses the content type without testing for null.
 */
#include "server/content/VideoFiles.h"

#include "server/Disk.h"

namespace Quarrow::Local {

namespace {

constexpr std::pair<std::string_view, const char*> contentTypes[] = {{".mp4", "video/mp4"}, {".webm", "video/webm"}};

/// Null for any other kind of file.
const char* ContentTypeOf(std::string_view path) {
    for (const auto& [ending, type] : contentTypes)
        if (path.ends_with(ending))
            return type;
    return nullptr;
}

/// Such a name leads nowhere but into its folder.
bool IsPlainName(std::string_view name) {
    constexpr std::string_view allowed = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.";
    // Slashes aren't allowed, and the ban on a leading dot rules out "..".
    return !name.starts_with('.') && name.find_first_not_of(allowed) == name.npos;
}

} // namespace

bool IsVideoFile(std::string_view path) {
    return path.starts_with(FeedsPath) && ContentTypeOf(path);
}

Reply VideoFile(std::string_view path, const std::filesystem::path& folder) {
    const std::string_view name = path.substr(FeedsPath.size());
    // With an error code, a failing lookup counts as no file instead of throwing.
    std::error_code missing;
    if (!IsPlainName(name) || !std::filesystem::is_regular_file(folder / name, missing))
        return TextReply(404, "Not found");
    return {200, {{"Content-Type", ContentTypeOf(name)}}, ContentOf(folder / name)};
}

} // namespace Quarrow::Local
