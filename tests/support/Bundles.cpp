/*
 * Builds ZIP files in memory with libzip, and takes CRC-32 checksums with zlib.
 */
#include "tests/support/Bundles.h"

#include <zip.h>
#include <zlib.h>

namespace Quarrow::Testing {

std::string Zip(const std::map<std::string, std::string>& files) {
    zip_error_t error;
    zip_source_t* const target = zip_source_buffer_create(nullptr, 0, 0, &error);
    // zip_close gives up the archive's hold on the buffer, so this second one keeps the bytes
    // readable until zip_source_free.
    zip_source_keep(target);
    zip_t* const zip = zip_open_from_source(target, ZIP_TRUNCATE, &error);
    for (const auto& [name, content] : files) {
        // The final 0 leaves the content with the map. libzip reads it only in zip_close, so the
        // map has to stay unchanged until then.
        const auto file = zip_file_add(zip, name.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0),
                                       ZIP_FL_ENC_UTF_8);
        zip_file_set_mtime(zip, zip_uint64_t(file), 0, 0); // so that the same files always make the same bytes
    }
    zip_close(zip);

    zip_stat_t result;
    zip_source_stat(target, &result);
    std::string bytes(result.size, '\0');
    zip_source_open(target);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    zip_source_free(target);
    return bytes;
}

std::uint32_t CrcOf(const std::string& bytes) {
    return std::uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

} // namespace Quarrow::Testing
