// Reads and replaces whole files, and locks a folder. All of these throw when they fail.
#pragma once

#include <filesystem>
#include <string>

namespace Quarrow::Local {

std::string ContentOf(const std::filesystem::path& file);
/// Replaces the file in one step, so that it is always either the old one or the new one. Only its owner can read it.
/// Makes its folder if necessary.
void Replace(const std::filesystem::path& file, std::string_view content);

/// Makes a folder and locks it against other claims. The lock ends with this object or with the process.
class FolderClaim {
public:
    explicit FolderClaim(const std::filesystem::path& folder);
    FolderClaim(const FolderClaim&) = delete;
    ~FolderClaim();

private:
    int descriptor;
};

} // namespace Quarrow::Local
