/*
 * Reads a file whole after checking its size, and claims a folder with a lock on a descriptor that
 * stays open as long as the claim.
 */
#include "server/Disk.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <fstream>

namespace Quarrow::Local {

constexpr std::uintmax_t mostFileBytes = 16 << 20;

std::string ContentOf(const std::filesystem::path& file) {
    const std::uintmax_t size = std::filesystem::file_size(file);
    if (size > mostFileBytes)
        throw Exception(file.string() + " is too long");
    std::string content(size, '\0');
    // A file that has shrunk since it was measured fails here, while an empty one gives an empty
    // string.
    if (!std::ifstream(file, std::ios::binary).read(content.data(), std::streamsize(size)))
        throw Exception("Can't read " + file.string());
    return content;
}

FolderClaim::FolderClaim(const std::filesystem::path& folder) {
    std::error_code seenBelow;
    // The error is ignored, because open fails next if there is no folder.
    std::filesystem::create_directories(folder, seenBelow);
    descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0)
        throw Exception("Can't make or open " + folder.string());
    if (flock(descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) { // a disk without locks is used as it is
        // The destructor doesn't run for a constructor that throws.
        close(descriptor);
        throw FolderInUse("Another game or server is using " + folder.string() + ". Close that one first.");
    }
}

FolderClaim::~FolderClaim() {
    close(descriptor);
}

} // namespace Quarrow::Local
