/*
 * Merges the top-level fields of a folder's JSON files into one object and converts that to Data.
 * A map remembers which file each field came from, both to reject a field that stands in two files
 * and to name the file when the conversion fails. Test buckets are completed only after the merge,
 * because the settings they build on may come from another file.
 */
#include "config/AuthoredConfig.h"

#include "base/Exception.h"
#include "protocol/FieldNameJson.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <fstream>
#include <map>

namespace VEXA::Config {

namespace {

nlohmann::ordered_json ReadFile(const std::filesystem::path& file) {
    std::ifstream stream(file);
    try {
        return nlohmann::ordered_json::parse(stream);
    } catch (const nlohmann::json::exception& error) {
        throw Quarrow::Exception(file.filename().string() + ": " + error.what());
    }
}

std::vector<std::filesystem::path> JsonFilesIn(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".json")
            files.push_back(entry.path());
    // Directory iteration has no set order; sorting keeps the merge and the file named first in a
    // duplicate error the same everywhere.
    std::sort(files.begin(), files.end());
    return files;
}

/// A test bucket replaces the settings whole, but people write only what differs.
void CompleteTestBuckets(nlohmann::ordered_json& whole) {
    for (nlohmann::ordered_json& bucket : whole["testBuckets"])
        if (bucket.contains("settings")) {
            // A copy, so one bucket's values don't reach the next. The update is shallow: {a: 1,
            // b: 2} with {b: 3} gives {a: 1, b: 3}, but a nested object is replaced whole.
            nlohmann::ordered_json settings = whole["settings"];
            settings.update(bucket["settings"]);
            bucket["settings"] = std::move(settings);
        }
}

} // namespace

Data ReadAuthoredConfig(const std::filesystem::path& folder) {
    nlohmann::ordered_json whole = nlohmann::ordered_json::object();
    std::map<std::string, std::string> fileOfField;
    for (const std::filesystem::path& file : JsonFilesIn(folder)) {
        const nlohmann::ordered_json part = ReadFile(file);
        for (const auto& [field, value] : part.items()) {
            const auto [first, isNew] = fileOfField.emplace(field, file.filename().string());
            if (!isNew)
                throw Quarrow::Exception(field + " stands in " + first->second + " and " + file.filename().string());
            whole[field] = value;
        }
    }

    CompleteTestBuckets(whole);

    Data data;
    try {
        ReadFieldNameJson(whole, Data::Type, &data);
    } catch (const std::exception& fault) {
        const std::string way = fault.what();
        // A message that begins with "settings.speed" is looked up as "settings". Without a match
        // it is passed on with no file name.
        const auto file = fileOfField.find(way.substr(0, way.find_first_of(".:[")));
        throw Quarrow::Exception((file == fileOfField.end() ? "" : file->second + ": ") + way);
    }
    return data;
}

} // namespace VEXA::Config
