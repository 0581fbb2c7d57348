/*
 * Keeps typed values in a map and writes the whole map as one JSON object. Set and Delete start a
 * deadline through NoteChange, and SaveIfDue, which has to be called regularly, saves once that
 * has passed or a pause begins.
 */
#include "runtime/device/Preferences.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/device/Files.h"
#include "runtime/device/Lifecycle.h"

#include <nlohmann/json.hpp>

namespace Quarrow::Runtime {

namespace {

constexpr double saveDelay = 1;

} // namespace

Preferences::Preferences(std::filesystem::path file) : file(std::move(file)) {
    Load();
}

Preferences::~Preferences() {
    Save();
}

std::string Preferences::GetString(std::string_view key, std::string fallback) {
    return Current().Get(key, std::move(fallback));
}

int Preferences::GetInt(std::string_view key, int fallback) {
    return Current().Get(key, fallback);
}

float Preferences::GetFloat(std::string_view key, float fallback) {
    return Current().Get(key, fallback);
}

void Preferences::Delete(std::string_view key) {
    if (Current().values.erase(std::string(key)))
        Current().NoteChange();
}

void Preferences::Save() {
    Preferences& self = Current();
    if (!std::exchange(self.saveTime, std::nullopt))
        return;
    nlohmann::json json = nlohmann::json::object();
    for (const auto& entry : self.values)
        std::visit([&](const auto& value) { json[entry.first] = value; }, entry.second);
    // With `replace`, a text that isn't valid UTF-8 doesn't make dump throw.
    WriteFileAsync(self.file, json.dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
}

void Preferences::SaveIfDue() {
    // True only in the first call of a pause, since wasPaused is updated each time.
    const bool pausing = !std::exchange(wasPaused, Lifecycle::IsPaused()) && Lifecycle::IsPaused();
    if (saveTime && (Time::RealNow() >= *saveTime || pausing))
        Save();
}

template <class T>
T Preferences::Get(std::string_view key, T fallback) const {
    const auto found = values.find(key);
    // For another type, get_if yields null: a float 2 read by GetInt with the fallback 7 gives 7.
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : fallback;
}

void Preferences::Set(std::string_view key, Value value) {
    if (const auto found = values.find(key); found != values.end() && found->second == value)
        return;
    values.insert_or_assign(std::string(key), std::move(value));
    NoteChange();
}

void Preferences::NoteChange() {
    // Later changes don't move the deadline: after changes at 10.0 and 10.9, the save is due at
    // 11.0.
    if (!saveTime)
        saveTime = Time::RealNow() + saveDelay;
}

void Preferences::Load() {
    const auto json = nlohmann::json::parse(ReadFile(file).value_or("{}"), nullptr, false);
    // Text that can't be parsed gives a discarded value, which isn't an object either.
    if (!json.is_object()) {
        Log::Warning("The preferences are damaged, and start anew");
        return;
    }
    // Written straight into the map, so that loading doesn't count as a change. Values of other
    // kinds are skipped, and the next save drops them.
    for (const auto& [key, value] : json.items())
        if (value.is_string())
            values[key] = value.get<std::string>();
        else if (value.is_number_integer())
            values[key] = value.get<int>();
        else if (value.is_number_float())
            values[key] = value.get<float>();
}

} // namespace Quarrow::Runtime
