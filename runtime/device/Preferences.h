// Small values that the game remembers from one start to the next.
#pragma once

#include "runtime/device/Jobs.h"

#include <filesystem>
#include <map>
#include <string>
#include <variant>

namespace Quarrow::Runtime {

/// A key holds a single value, and reading it as another type gives the fallback. Changes are saved automatically:
/// after a second, at a pause, and at the end. Only the user can read the file. A damaged file counts as empty.
class Preferences : public Service<Preferences> {
public:
    explicit Preferences(std::filesystem::path file);
    ~Preferences();

    static std::string GetString(std::string_view key, std::string fallback = {});
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    /// Keys and texts are UTF-8.
    static void SetString(std::string_view key, std::string value) { Current().Set(key, std::move(value)); }
    static void SetInt(std::string_view key, int value) { Current().Set(key, value); }
    static void SetFloat(std::string_view key, float value) { Current().Set(key, value); }
    static bool Has(std::string_view key) { return Current().values.contains(key); }
    static void Delete(std::string_view key);
    /// Starts to write the changes now, without waiting for the disk.
    static void Save();

    void SaveIfDue();

private:
    using Value = std::variant<std::string, int, float>;

    template <class T>
    T Get(std::string_view key, T fallback) const;
    void Set(std::string_view key, Value value);
    void NoteChange();
    void Load();

    std::filesystem::path file;
    std::map<std::string, Value, std::less<>> values;
    std::optional<double> saveTime; // set while there are unsaved changes
    bool wasPaused = false;
};

} // namespace Quarrow::Runtime
