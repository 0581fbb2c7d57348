// Whole files, read and replaced. Both throw when they can't.
#pragma once

#include <filesystem>
#include <string>

namespace Quarrow::Local {

std::string ContentOf(const std::filesystem::path& file);
/// The file is at all times either the old one or the new one, and only its owner can read it. Makes its folder.
void Replace(const std::filesystem::path& file, std::string_view content);

} // namespace Quarrow::Local
