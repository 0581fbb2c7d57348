// A file of limited size in which new entries overwrite the oldest. A sentinel line marks the end of the newest entry;
// everything after it is older than what comes before it.
#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>

namespace Quarrow::Vexa {

/// The file is open only during a call. Both calls throw when the disk fails.
class RingFile {
public:
    static constexpr std::string_view sentinelBytes = "📝📱📤\n";
    static constexpr std::streamoff maxFileSize = 5 << 20, readBufferSize = 4096;

    explicit RingFile(std::filesystem::path filename, std::streamoff capacity = maxFileSize)
        : filename(std::move(filename)), capacity(capacity) {}

    /// Writes each entry with an empty line after it. A file that is too large is started anew, and one without a
    /// sentinel is overwritten from the start.
    void Write(std::span<const std::string> entries) const;
    /// Writes a copy with the header and then the entries, from the oldest to the newest.
    void CopyTo(const std::filesystem::path& copyFilename, std::string_view header) const;

private:
    std::fstream OpenAtSentinel() const;
    void WriteSplit(std::fstream& file, std::string_view bytes) const;
    void WriteWhole(std::fstream& file, std::string_view bytes) const;

    std::filesystem::path filename;
    std::streamoff capacity;
};

} // namespace Quarrow::Vexa
