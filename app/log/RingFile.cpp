/*
 * Keeps a log within a fixed capacity by writing in a circle. Write finds the sentinel, overwrites
 * it and the oldest bytes after it with the new entries, and puts a new sentinel behind them.
 * Entries may be split at the end of the file, but line ends and the sentinel are kept whole.
 * CopyTo undoes the circle by copying what follows the sentinel first and what precedes it second.
 * Positions are byte offsets throughout, so all files are opened in binary mode.
 */
#include "app/log/RingFile.h"

#include "app/util/TextUtil.h"

#include <fstream>
#include <optional>

namespace Quarrow::Vexa {

namespace {

namespace fs = std::filesystem;

std::fstream Open(const fs::path& path, std::ios::openmode mode) {
    std::fstream file(path, mode | std::ios::binary);
    if (!file)
        throw fs::filesystem_error("Can't open", path, {errno, std::generic_category()});
    // From here on each failed read, write, seek or close throws, which is why the code below
    // doesn't check the stream.
    file.exceptions(std::ios::failbit | std::ios::badbit);
    return file;
}

/// Hands on the bytes from one position up to another, until `take` returns false.
template <class Take>
void ReadChunks(std::fstream& file, std::streamoff from, std::streamoff to, Take take) {
    char chunk[RingFile::readBufferSize];
    file.seekg(from);
    for (std::streamoff at = from; at < to; at += file.gcount()) {
        // Never asks for more than is left before `to`, because a read past the end of the file
        // sets failbit and would throw.
        file.read(chunk, std::min(to - at, RingFile::readBufferSize));
        if (!take(std::string_view(chunk, std::size_t(file.gcount()))))
            return;
    }
}

/// In raw bytes: the seam of the ring may cut a character in two.
std::optional<std::streamoff> FindSentinel(std::fstream& file, std::streamoff size) {
    std::optional<std::streamoff> found;
    std::string window;
    std::streamoff windowStart = 0;
    ReadChunks(file, 0, size, [&](std::string_view chunk) {
        // Keeps the last 13 bytes, the length of the sentinel, so that one cut by a chunk border
        // is still found. For a sentinel at 4090, the second window starts at 4096 - 13 = 4083 and
        // finds it at 7, which gives 4083 + 7 = 4090.
        const std::size_t done = window.size() - std::min(window.size(), RingFile::sentinelBytes.size());
        window.erase(0, done).append(chunk);
        windowStart += std::streamoff(done);
        if (const std::size_t at = window.find(RingFile::sentinelBytes); at != window.npos)
            found = windowStart + std::streamoff(at);
        return !found;
    });
    return found;
}

/// An entry may quote anybody, who must not get to say where the ring ends.
std::string WithoutSentinel(std::string_view entry) {
    // The sentinel is matched without its line end, because an entry that ends in the three signs
    // would be completed by the line end that Write adds.
    return TextUtil::ReplaceAll(entry, RingFile::sentinelBytes.substr(0, RingFile::sentinelBytes.size() - 1), "???");
}

} // namespace

void RingFile::Write(std::span<const std::string> entries) const {
    if (entries.empty())
        return;
    std::fstream file = OpenAtSentinel();
    for (const std::string& entry : entries) {
        WriteSplit(file, WithoutSentinel(entry));
        WriteWhole(file, "\n");
        WriteWhole(file, "\n");
    }
    // Comes after all entries, so the next Write continues right behind the newest one.
    WriteWhole(file, sentinelBytes);
    // Closed by hand so that a failure to write the last buffered bytes throws. The destructor
    // would swallow it.
    file.close();
}

void RingFile::CopyTo(const fs::path& copyFilename, std::string_view header) const {
    fs::remove(copyFilename);
    std::fstream ring = Open(filename, std::ios::in);
    const auto size = std::streamoff(fs::file_size(filename));
    const std::optional<std::streamoff> sentinel = FindSentinel(ring, size);

    std::fstream copy = Open(copyFilename, std::ios::out);
    const auto append = [&](std::string_view bytes) { return bool(copy << bytes); };
    append(header);
    ReadChunks(ring, sentinel ? *sentinel + std::ssize(sentinelBytes) : 0, size, append);
    ReadChunks(ring, 0, sentinel.value_or(0), append);
    copy.close();
}

std::fstream RingFile::OpenAtSentinel() const {
    const bool keeps = fs::exists(filename) && std::streamoff(fs::file_size(filename)) <= capacity;
    fs::create_directories(filename.parent_path());
    // Opening for reading and writing doesn't create a file, but trunc does, so a missing file
    // takes the same way as one that is too large. Starting anew also ensures that the position
    // never lies beyond the capacity, on which the subtraction in WriteSplit relies.
    std::fstream file = Open(filename, std::ios::in | std::ios::out | (keeps ? std::ios::openmode() : std::ios::trunc));
    // This seek is needed even when the position is right already, since a file stream must seek
    // between reading and writing.
    file.seekp(FindSentinel(file, std::streamoff(fs::file_size(filename))).value_or(0));
    return file;
}

void RingFile::WriteSplit(std::fstream& file, std::string_view bytes) const {
    // With a capacity of 100, 25 bytes at position 90 are split into 10 at the end and 15 at the
    // start. An entry longer than the capacity goes round more than once, and only its last part
    // survives.
    for (std::size_t room; (room = std::size_t(capacity - file.tellp())) < bytes.size(); bytes.remove_prefix(room)) {
        file << bytes.substr(0, room);
        file.seekp(0);
    }
    file << bytes;
}

void RingFile::WriteWhole(std::fstream& file, std::string_view bytes) const {
    if (const std::streamoff at = file.tellp(); at + std::ssize(bytes) > capacity) {
        file.seekp(0);
        // Cuts off the old bytes between here and the capacity, which CopyTo would otherwise put
        // in the middle of newer text. With a capacity of 100, a sentinel due at 95 doesn't fit,
        // so the file shrinks to 95 bytes and the sentinel goes to 0.
        fs::resize_file(filename, std::uintmax_t(at));
    }
    file << bytes;
}

} // namespace Quarrow::Vexa
