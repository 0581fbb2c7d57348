/*
 * Makes a uniquely named folder for as long as the object lives.
 */
#include "runtime/stage/TemporaryFolder.h"

#include "base/Exception.h"

#include <cstdlib>
#include <fstream>

namespace Quarrow::Testing {

TemporaryFolder::TemporaryFolder() {
    std::string pattern = std::filesystem::temp_directory_path() / "vexa-XXXXXX";
    // Replaces the X's in place, so the pattern then holds the real path.
    if (!mkdtemp(pattern.data()))
        throw Exception("Can't make " + pattern);
    path = pattern;
}

TemporaryFolder::~TemporaryFolder() {
    // With an error code, a failed removal can't throw out of the destructor.
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}

void TemporaryFolder::Write(const std::filesystem::path& name, std::string_view content) const {
    std::filesystem::create_directories((path / name).parent_path());
    std::ofstream(path / name, std::ios::binary) << content;
}

} // namespace Quarrow::Testing
