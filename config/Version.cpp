/*
 * Splits a text at its dots and accepts it only if each part is one whole 32-bit number.
 */
#include "config/Version.h"

#include "base/Exception.h"

#include <charconv>
#include <ranges>
#include <string>

namespace VEXA::Config {

namespace {

/// Whether the text is nothing but numbers with dots between them.
bool ReadNumbers(std::string_view text, std::vector<std::uint32_t>& numbers) {
    for (const auto part : std::views::split(text, '.')) {
        const auto [end, error] = std::from_chars(part.begin(), part.end(), numbers.emplace_back());
        // from_chars refuses an empty part, as in "2..1", and a number above 4294967295; the check
        // of the end refuses "1.2b".
        if (error != std::errc() || end != part.end())
            return false;
    }
    return true;
}

} // namespace

Version Version::Parse(std::string_view text) {
    Version version;
    // An empty text has no parts and so passes ReadNumbers; the count of numbers refuses it.
    if (!ReadNumbers(text, version.numbers) || version.numbers.size() < 2 || version.numbers.size() > 4)
        throw Quarrow::Exception("'" + std::string(text) + "' is no version, which has two to four numbers.");
    return version;
}

} // namespace VEXA::Config
