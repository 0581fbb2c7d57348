/*
 * Reads and writes whole files with errors that suit each use: reading returns nothing, and
 * writing throws. WriteFile prepares a draft beside the target, waits for the disk and then
 * renames it, so readers see no half-written file. AppendToFile writes to the file itself, and
 * WriteFileAsync queues a WriteFile as a job.
 */
#include "runtime/device/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <fstream>

namespace Quarrow::Runtime {

namespace {

/// An open file of the system, whose failures throw.
class Output {
public:
    Output(int descriptor, std::filesystem::path path) : descriptor(descriptor), path(std::move(path)) {
        // If this throws, the destructor doesn't run, so an invalid descriptor is never closed.
        Check(descriptor >= 0);
    }
    Output(const Output&) = delete;
    ~Output() { close(descriptor); }

    void Write(std::string_view content) const {
        while (!content.empty()) {
            // The system may write only a part, and the loop goes on with the rest. An interrupted
            // call returns -1, which removes nothing, and is repeated.
            const ssize_t written = write(descriptor, content.data(), content.size());
            Check(written >= 0 || errno == EINTR);
            content.remove_prefix(std::size_t(std::max<ssize_t>(written, 0)));
        }
    }
    void WaitForDisk() const { Check(fsync(descriptor) == 0); }

private:
    void Check(bool succeeded) const {
        // The error is copied first, since building the message could change errno.
        if (const int error = errno; !succeeded)
            throw Exception("Can't write " + path.string() + ": " + std::generic_category().message(error));
    }

    int descriptor;
    std::filesystem::path path;
};

void MakeFolderOf(const std::filesystem::path& path) {
    // A bare file name has no parent, so the path is made absolute first.
    std::filesystem::create_directories(std::filesystem::absolute(path).parent_path());
}

} // namespace

std::filesystem::path BesideThisProgram(std::string_view name) {
    std::error_code ignored;
    return std::filesystem::read_symlink("/proc/self/exe", ignored).replace_filename(name);
}

std::optional<std::string> ReadFile(const std::filesystem::path& path, std::size_t mostBytes) {
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(path, error);
    if (error || size > mostBytes)
        return std::nullopt;
    std::string content(size, '\0');
    if (!std::ifstream(path, std::ios::binary).read(content.data(), std::streamsize(size)))
        return std::nullopt;
    return content;
}

void WriteFile(const std::filesystem::path& path, std::string_view content) {
    MakeFolderOf(path);
    // The draft lies in the target's folder because a rename replaces a file in one step only
    // within a file system.
    std::string draft = path.string() + ".XXXXXX";
    const Output output(mkostemp(draft.data(), O_CLOEXEC), path);
    try {
        output.Write(content);
        // The content must be on the disk before the rename, or a power cut could leave the new
        // name with incomplete content.
        output.WaitForDisk();
        std::filesystem::rename(draft, path);
    } catch (...) {
        unlink(draft.c_str());
        throw;
    }
}

void AppendToFile(const std::filesystem::path& path, std::string_view content) {
    MakeFolderOf(path);
    Output(open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, S_IRUSR | S_IWUSR), path).Write(content);
}

Job<> WriteFileAsync(std::filesystem::path path, std::string content) {
    return Jobs::RunInOrder([path = std::move(path), content = std::move(content)] { WriteFile(path, content); });
}

} // namespace Quarrow::Runtime
