// Whole files, read and replaced, and the claim to a folder. All throw when they can't.
#pragma once

#include <filesystem>
#include <string>

namespace Quarrow::Local {

std::string ContentOf(const std::filesystem::path& file);
/// The file is at all times either the old one or the new one, and only its owner can read it. Makes its folder.
void Replace(const std::filesystem::path& file, std::string_view content);

/// Makes the folder, and keeps other claims off it for as long as this one or its process lives.
class FolderClaim {
public:
    explicit FolderClaim(const std::filesystem::path& folder);
    FolderClaim(const FolderClaim&) = delete;
    ~FolderClaim();

private:
    int descriptor;
};

} // namespace Quarrow::Local
