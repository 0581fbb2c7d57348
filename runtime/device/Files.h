// Reads and writes whole files, in ways that std::filesystem and the streams lack. Use std::fstream for a file that
// stays open, and std::filesystem::resize_file to truncate one. Host::Facts tells the game's folders.
#pragma once

#include "runtime/device/Jobs.h"

#include <filesystem>
#include <string>

namespace Quarrow::Runtime {

/// A program or library that is installed beside the running program.
std::filesystem::path BesideThisProgram(std::string_view name);

// These block until the disk is done. Any thread may call them.
/// Empty if the file is missing, unreadable or longer than `mostBytes`.
std::optional<std::string> ReadFile(const std::filesystem::path& path, std::size_t mostBytes = 64 << 20);
/// Replaces the whole file in one step: even after a power cut it has either its old content or the new one. Only its
/// owner can read it. Creates missing folders. Throws if it fails.
void WriteFile(const std::filesystem::path& path, std::string_view content);
/// Creates the file if it is missing, as WriteFile does. Throws if it fails, when a part may have been written.
void AppendToFile(const std::filesystem::path& path, std::string_view content);

/// Runs in the order of the calls, together with all other jobs of Jobs::RunInOrder. A job that fails is done too.
Job<> WriteFileAsync(std::filesystem::path path, std::string content);

} // namespace Quarrow::Runtime
