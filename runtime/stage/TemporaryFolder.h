// A new empty folder, which is removed with all that is in it.
#pragma once

#include <filesystem>
#include <string_view>

namespace Quarrow::Testing {

class TemporaryFolder {
public:
    TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder();

    const std::filesystem::path& Path() const { return path; }
    /// Also creates the folders on the way.
    void Write(const std::filesystem::path& name, std::string_view content) const;

private:
    std::filesystem::path path;
};

} // namespace Quarrow::Testing
