// What std::filesystem and the streams don't give. For a file that stays open, std::fstream seeks and flushes, and
// std::filesystem::resize_file cuts it short. The game's folders are among the facts of the Host.
#pragma once

#include "runtime/device/Jobs.h"

#include <filesystem>
#include <string>

namespace Quarrow::Runtime {

// These two take their time, on any thread.
/// None when it is missing, unreadable or longer than that.
std::optional<std::string> ReadFile(const std::filesystem::path& path, std::size_t mostBytes = 64 << 20);
/// Even after a power cut the file is either the old one or the new one. Only its owner can read it. Makes the folders
/// on the way. Throws when it can't.
void WriteFile(const std::filesystem::path& path, std::string_view content);

// These happen in the order of their calls, with all else of Jobs::RunInOrder, and are done also when they fail.
/// Makes the file when it is missing, as WriteFile would. The file isn't kept open.
Job<> AppendToFileAsync(std::filesystem::path path, std::string content);
Job<> WriteFileAsync(std::filesystem::path path, std::string content);
Job<std::optional<std::string>> ReadFileAsync(std::filesystem::path path);

} // namespace Quarrow::Runtime
