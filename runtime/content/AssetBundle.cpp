/*
 * Reads a ZIP archive from memory into a sorted map from entry name to content, and answers
 * lookups from that map alone. The constructor checks the number of entries, then takes each one
 * through Describe, the name and size checks, and Read. A failed check throws, so a half-filled
 * bundle never comes into being.
 */
#include "runtime/content/AssetBundle.h"

#include "base/Exception.h"

#include <zip.h>

namespace Quarrow::Runtime {

namespace {

void Check(bool isSound, const std::string& fault) {
    if (!isSound)
        throw Exception("The bundle can't be used: " + fault);
}

/// An archive in memory that belongs to somebody else.
class Archive {
public:
    explicit Archive(const std::string& bytes) {
        zip_error_t error;
        zip_error_init(&error);
        // The 0 tells libzip not to free the buffer, so the bytes must outlive the archive.
        zip_source_t* const source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
        zip = source ? zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, &error) : nullptr;
        // The text is copied here because zip_error_fini releases what the error holds.
        const std::string fault = zip ? "" : zip_error_strerror(&error);
        zip_error_fini(&error);
        // A successful open takes over the source. After a failed one it still belongs to the
        // caller, and the destructor won't run once the constructor throws.
        if (source && !zip)
            zip_source_free(source);
        Check(zip, fault);
    }
    Archive(const Archive&) = delete;
    ~Archive() { zip_discard(zip); }

    zip_uint64_t Count() const { return zip_uint64_t(zip_get_num_entries(zip, 0)); }

    zip_stat_t Describe(zip_uint64_t index) const {
        zip_stat_t entry;
        constexpr zip_uint64_t needed = ZIP_STAT_NAME | ZIP_STAT_SIZE;
        Check(zip_stat_index(zip, index, 0, &entry) == 0 && (entry.valid & needed) == needed, "it has no sound index");
        return entry;
    }

    std::string Read(const zip_stat_t& entry) const {
        std::string content(entry.size, '\0');
        zip_file_t* const file = zip_fopen_index(zip, entry.index, 0);
        char beyond;
        // The checksum is only compared at the end, so the end must be read too.
        const bool isWhole = file && zip_fread(file, content.data(), content.size()) == zip_int64_t(content.size())
                             && zip_fread(file, &beyond, 1) == 0;
        if (file)
            zip_fclose(file);
        Check(isWhole, std::string(entry.name) + " is damaged");
        return content;
    }

private:
    zip_t* zip = nullptr;
};

bool IsProperName(std::string_view name) {
    return name.starts_with(AssetBundle::root) && !name.ends_with('/') && name.find("..") == std::string_view::npos
           && name.find('\\') == std::string_view::npos;
}

} // namespace

AssetBundle::AssetBundle(const std::string& zip) {
    const Archive archive(zip);
    Check(archive.Count() > 0, "it is empty");
    Check(archive.Count() <= mostFiles, "it has too many files");
    std::size_t total = 0;
    for (zip_uint64_t index = 0; index < archive.Count(); ++index) {
        const zip_stat_t entry = archive.Describe(index);
        Check(IsProperName(entry.name), "a file is outside " + std::string(root));
        // Both limits are tested before Read allocates the entry's size. Four files of 16 MiB just
        // fit into the 64 MiB in total; one more byte is refused.
        Check(entry.size <= mostFileBytes && (total += entry.size) <= mostBytes, "it is too large");
        Check(files.emplace(entry.name, archive.Read(entry)).second, "two files have the same name");
    }
}

const std::string* AssetBundle::Find(std::string_view name) const {
    const auto file = files.find(name);
    return file != files.end() ? &file->second : nullptr;
}

bool AssetBundle::HasAsset(std::string_view name) const {
    // In a sorted map, the first key that isn't below "cup." begins with it if any key does. The
    // dot keeps "cup" from matching "cupboard.png".
    const std::string start = std::string(name) + ".";
    const auto file = files.lower_bound(start);
    return file != files.end() && file->first.starts_with(start);
}

} // namespace Quarrow::Runtime
