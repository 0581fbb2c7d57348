/*
 * Collects what Linux tells about the machine from small text files, environment variables, SDL,
 * ICU and the C library. ReadDesktopFacts gathers what stays the same during a run and prepares
 * the game's folders, while ReadDesktopUsage measures memory, disk and battery anew at each call.
 * A source that can't be read yields a substitute such as "Unknown", 0 or -1, so that a missing
 * file doesn't stop the game.
 */
#include "runtime/device/DesktopFacts.h"

#include "runtime/core/Log.h"
#include "runtime/device/Codes.h"
#include "runtime/device/Files.h"

#include <SDL.h>
#include <malloc.h>
#include <unicode/locid.h>
#include <unicode/unistr.h>

#include <climits>
#include <fstream>

namespace Quarrow::Runtime {

namespace {

namespace fs = std::filesystem;

std::string Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

/// The rest of the first line that begins with the key, without the marks around it.
std::string ValueIn(const char* file, std::string_view key = {}) {
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (const auto first = line.find_first_not_of(" \t:=\"", key.size());
            line.starts_with(key) && first != std::string::npos)
            return line.substr(first, line.find_last_not_of(" \"") + 1 - first);
    return "Unknown";
}

/// One that can't be made doesn't stop the start: nothing is remembered then.
fs::path GameFolder(const char* variable, const char* belowHome) {
    const fs::path named = Variable(variable);
    // A relative path in the variable is ignored, and the folder below HOME is used instead.
    const fs::path folder = (named.is_absolute() ? named : fs::path(Variable("HOME")) / belowHome) / "vexa";
    std::error_code error;
    // This is true only if a folder was created, so the permissions of an existing one stay as the
    // user has set them.
    if (fs::create_directories(folder, error))
        fs::permissions(folder, fs::perms::owner_all, error);
    if (error)
        Log::Warning("Can't make " + folder.string() + ": " + error.message());
    return folder;
}

/// Made up, so that it tells nothing of the machine.
std::string UniqueId(const fs::path& file) {
    // A file of more than 64 bytes counts as missing and gets a new id. A GUID has 36.
    std::string id = ReadFile(file, 64).value_or("");
    if (id.empty()) {
        id = NewGuid();
        Guarded("keeping the device's id", [&] { WriteFile(file, id); });
    }
    return id;
}

std::string Locale() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const std::string value = Variable(name); !value.empty()) {
            // Cuts off the encoding and the variant: "de_DE.UTF-8" becomes "de_DE", and "C.UTF-8"
            // becomes "C", which then counts as "en_US".
            const std::string locale = value.substr(0, value.find_first_of(".@"));
            return locale == "C" || locale == "POSIX" ? "en_US" : locale;
        }
    return "en_US";
}

std::string LanguageOf(const std::string& locale) {
    icu::UnicodeString name;
    std::string text;
    icu::Locale(locale.c_str()).getDisplayLanguage(icu::Locale::getEnglish(), name).toUTF8String(text);
    return text.empty() || locale.starts_with(text) ? "Unknown" : text; // a language without a name gives its code
}

} // namespace

DeviceFacts ReadDesktopFacts() {
    DeviceFacts facts;
    facts.maker = ValueIn("/sys/class/dmi/id/sys_vendor");
    facts.model = ValueIn("/sys/class/dmi/id/product_name");
    facts.system = ValueIn("/etc/os-release", "PRETTY_NAME");
    facts.systemVersion = ValueIn("/etc/os-release", "VERSION_ID");
    facts.processor = ValueIn("/proc/cpuinfo", "model name");
    facts.memoryMegabytes = SDL_GetSystemRAM();
    facts.locale = Locale();
    facts.language = LanguageOf(facts.locale);
    facts.persistentFolder = GameFolder("XDG_DATA_HOME", ".local/share");
    facts.cacheFolder = GameFolder("XDG_CACHE_HOME", ".cache");
    // The id is kept in the persistent folder, so that folder must be set first.
    facts.uniqueId = UniqueId(facts.persistentFolder / "device-id");
    return facts;
}

DeviceUsage ReadDesktopUsage(const fs::path& cacheFolder) {
    DeviceUsage usage;
    const struct mallinfo2 heap = mallinfo2();
    // The allocator counts blocks that it maps one by one apart from its arenas, so both sums add
    // them.
    usage.heapUsedBytes = std::int64_t(heap.uordblks + heap.hblkhd);
    usage.heapReservedBytes = std::int64_t(heap.arena + heap.hblkhd);
    // The file gives kibibytes, as in "2048 kB". Parsing stops at the unit, and the shift makes
    // bytes of it; "Unknown" becomes 0.
    usage.residentBytes = std::atoll(ValueIn("/proc/self/status", "VmRSS").c_str()) << 10;

    std::error_code error;
    if (const fs::space_info space = fs::space(cacheFolder, error); !error)
        usage.freeCacheMegabytes = int(std::min<std::uintmax_t>(space.available >> 20, INT_MAX));

    int percent = -1;
    SDL_GetPowerInfo(nullptr, &percent);
    usage.battery = percent < 0 ? -1 : float(percent) / 100;
    return usage;
}

} // namespace Quarrow::Runtime
