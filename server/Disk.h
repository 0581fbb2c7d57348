// Reads whole files, and locks a folder. Both throw when they fail.
#pragma once

#include "base/Exception.h"

#include <filesystem>
#include <string>

namespace Quarrow::Local {

std::string ContentOf(const std::filesystem::path& file);

/// Another process has the folder.
struct FolderInUse : Exception {
    using Exception::Exception;
};

/// Makes a folder and locks it against other claims. The lock ends with this object or with the process.
class FolderClaim {
public:
    /// Throws a FolderInUse if there is another claim.
    explicit FolderClaim(const std::filesystem::path& folder);
    FolderClaim(const FolderClaim&) = delete;
    ~FolderClaim();

private:
    int descriptor;
};

} // namespace Quarrow::Local
