// A file of bounded size in which new entries overwrite the oldest. A sentinel line stands behind the newest entry;
// what follows it, to the end of the file, is older than what precedes it.
#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>

namespace Quarrow::Vexa {

/// The file is open only during a call. Both calls throw when the disk fails them.
class RingFile {
public:
    static constexpr std::string_view sentinelBytes = "📝📱📤\n";
    static constexpr std::streamoff maxFileSize = 5 << 20, readBufferSize = 4096;

    explicit RingFile(std::filesystem::path filename, std::streamoff capacity = maxFileSize)
        : filename(std::move(filename)), capacity(capacity) {}

    /// Each with an empty line behind it. A file that is too large is begun anew; one without a sentinel is overwritten
    /// from its start.
    void Write(std::span<const std::string> entries) const;
    /// The header, then the entries from the oldest to the newest.
    void CopyTo(const std::filesystem::path& copyFilename, std::string_view header) const;

private:
    std::fstream OpenAtSentinel() const;
    void WriteSplit(std::fstream& file, std::string_view bytes) const;
    void WriteWhole(std::fstream& file, std::string_view bytes) const;

    std::filesystem::path filename;
    std::streamoff capacity;
};

} // namespace Quarrow::Vexa
