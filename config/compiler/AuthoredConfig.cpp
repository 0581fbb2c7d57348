/*
 * Merges the JSON files of a folder into one root object and reads the typed record from that. A
 * name that stands twice is refused both within an object, while parsing, and at the top level
 * between files, so no value silently replaces another. The settings of test buckets are completed
 * on the merged object, before it becomes a record. Faults are told with the file they come from
 * where it can be found.
 */
#include "config/compiler/AuthoredConfig.h"

#include "base/Exception.h"
#include "protocol/FieldNameJson.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <fstream>
#include <map>
#include <set>

namespace VEXA::Config {

namespace {

/// Refuses an object that has the same name twice, as when an entry was copied and its id forgotten.
class NamesAreUnique {
public:
    using Json = nlohmann::ordered_json;

    // At a key, the last set holds the names seen so far in the innermost open object, so the same
    // name may stand in different objects. Returning true keeps the parsed value.
    bool operator()(int, Json::parse_event_t event, const Json& value) {
        if (event == Json::parse_event_t::object_start)
            names.emplace_back();
        else if (event == Json::parse_event_t::object_end)
            names.pop_back();
        else if (event == Json::parse_event_t::key && !names.back().insert(value.get<std::string>()).second)
            throw Quarrow::Exception(value.get<std::string>() + " stands twice in the same object");
        return true;
    }

private:
    std::vector<std::set<std::string>> names; // of the objects that are open
};

nlohmann::ordered_json ReadFile(const std::filesystem::path& file) {
    std::ifstream stream(file);
    try {
        return nlohmann::ordered_json::parse(stream, NamesAreUnique());
    } catch (const std::exception& error) {
        throw Quarrow::Exception(file.filename().string() + ": " + error.what());
    }
}

std::vector<std::filesystem::path> JsonFilesIn(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".json")
            files.push_back(entry.path());
    // The order of a directory iterator is unspecified. Sorting keeps the merged order and the
    // first fault the same in every run.
    std::sort(files.begin(), files.end());
    return files;
}

/// A test bucket replaces the settings whole, but people write only what differs.
void CompleteTestBuckets(nlohmann::ordered_json& whole) {
    if (!whole.contains("testBuckets") || !whole.contains("settings"))
        return;
    for (nlohmann::ordered_json& bucket : whole["testBuckets"])
        if (bucket.contains("settings")) {
            nlohmann::ordered_json settings = whole["settings"];
            // Only the top level is merged: {a: 1, b: {c: 2, d: 3}} updated by {b: {c: 4}} gives
            // {a: 1, b: {c: 4}}.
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

    // Has to wait for the last file, since buckets and settings may stand in different ones.
    CompleteTestBuckets(whole);

    Data data;
    try {
        ReadFieldNameJson(whole, Data::Type, &data);
    } catch (const std::exception& fault) {
        const std::string way = fault.what();
        // A message such as "assets.logo: ..." gives the field "assets", and that gives its file.
        // One that begins with no known field is passed on without a file.
        const auto file = fileOfField.find(way.substr(0, way.find_first_of(".:[")));
        throw Quarrow::Exception((file == fileOfField.end() ? "" : file->second + ": ") + way);
    }
    return data;
}

} // namespace VEXA::Config
