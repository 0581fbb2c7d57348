#include "program/start/StartTrouble.h"

#include "runtime/text/RichText.h"
#include "server/Disk.h"

#include <unistd.h>

#include <optional>

namespace Quarrow::Vexa {

namespace {

namespace fs = std::filesystem;

constexpr std::uintmax_t fewestBytes = 1 << 20; // with which a server can start

/// A folder that couldn't be made suffers from the one that was to have it.
fs::path NearestExisting(fs::path folder) {
    std::error_code error;
    while (!fs::exists(folder, error) && folder.has_relative_path())
        folder = folder.parent_path();
    return folder;
}

/// The folder, or the first file in it, that this user may not write.
std::optional<fs::path> Protected(const fs::path& folder) {
    if (access(folder.c_str(), W_OK) != 0)
        return folder;
    std::error_code error;
    for (const fs::path& file : fs::directory_iterator(folder, error))
        if (access(file.c_str(), W_OK) != 0)
            return file;
    return std::nullopt;
}

bool IsFull(const fs::path& folder) {
    std::error_code error;
    const fs::space_info space = fs::space(folder, error);
    return !error && space.available < fewestBytes;
}

} // namespace

StartTrouble::StartTrouble(const fs::path& dataFolder, const std::exception& error)
    : title("Vexa can't start"), advice(RichText::Escape(error.what())) {
    const fs::path folder = NearestExisting(dataFolder);
    if (dynamic_cast<const Local::FolderInUse*>(&error)) {
        title = "Vexa is already open";
        advice += " For a second player, put XDG_DATA_HOME=/tmp/second before the command that starts Vexa.";
    } else if (const std::optional<fs::path> locked = Protected(folder)) {
        title = "Vexa can't save";
        advice = "It isn't allowed to write to " + RichText::Escape(locked->string())
                 + ". Give yourself the permission, and start Vexa again.";
    } else if (IsFull(folder)) {
        title = "Your disk is full";
        advice = "Vexa needs a little room to save your games. Delete what you no longer need, and start Vexa again.";
    }
}

} // namespace Quarrow::Vexa
