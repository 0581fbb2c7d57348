/*
 * Names, reads, writes and clears out cached downloads. A file's modification time serves as the
 * time of its last use: ReadCached renews it, and DeleteUnused compares it with the present.
 */
#include "runtime/device/CachedFiles.h"

#include "runtime/core/Log.h"
#include "runtime/device/Files.h"

namespace Quarrow::Runtime {

namespace fs = std::filesystem;

namespace {

/// The same on every machine, which std::hash doesn't promise.
std::uint64_t HashOf(std::string_view text) {
    // FNV-1a. Other constants would change all names, and files already kept would no longer be
    // found.
    std::uint64_t hash = 0xcbf29ce484222325;
    for (const char byte : text)
        hash = (hash ^ std::uint8_t(byte)) * 0x100000001b3;
    return hash;
}

} // namespace

std::string CacheNameOf(std::string_view url) {
    url.remove_prefix(std::min(url.find("://") + 3, url.size()));
    const std::string_view place = url.substr(0, url.find_first_of("/?#"));
    const std::size_t port = place.find_last_not_of("0123456789");
    const std::string_view host = port != place.npos && place[port] == ':' ? place.substr(0, port) : place;
    return std::string(host) + "-" + std::to_string(HashOf(url.substr(place.size())));
}

std::optional<std::string> ReadCached(const fs::path& file) {
    std::error_code ignored;
    // Fails if there is no such file, which is ignored here because the read that follows decides
    // the result.
    fs::last_write_time(file, fs::file_time_type::clock::now(), ignored);
    return ReadFile(file);
}

void KeepCached(const fs::path& file, std::string_view content) try {
    WriteFile(file, content);
} catch (const std::exception& fault) {
    Log::Warning(std::string("A download can't be kept: ") + fault.what());
}

void DeleteUnused(const fs::path& folder, std::chrono::seconds delay) {
    std::error_code ignored;
    const auto now = fs::file_time_type::clock::now();
    // If the folder can't be opened, the iterator starts at its end and nothing is deleted.
    for (const fs::directory_entry& file : fs::directory_iterator(folder, ignored))
        if (now - file.last_write_time(ignored) > delay)
            fs::remove(file.path(), ignored);
}

} // namespace Quarrow::Runtime
