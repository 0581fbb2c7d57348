// Keeps files that were downloaded and can be downloaded again, in folders of the game's cache.
#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>

namespace Quarrow::Runtime {

/// A file name for what comes from this web address. It begins with the host, so that no server can pass its files off
/// as another's. The port doesn't count, because it may differ at each start of a server.
std::string CacheNameOf(std::string_view url);

// These block until the disk is done. Any thread may call them, in jobs of Jobs::RunInOrder.
/// Empty if there is no such file. Otherwise it counts as used now.
std::optional<std::string> ReadCached(const std::filesystem::path& file);
/// Without room for it, the file isn't kept, and will have to be downloaded again.
void KeepCached(const std::filesystem::path& file, std::string_view content);
/// Deletes the files in the folder that nobody has used for longer than this.
void DeleteUnused(const std::filesystem::path& folder, std::chrono::seconds delay);

} // namespace Quarrow::Runtime
