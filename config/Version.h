// The version of an app, such as 2.10.
#pragma once

#include <compare>
#include <cstdint>
#include <string_view>
#include <vector>

namespace VEXA::Config {

/// A version has two to four numbers, which are compared from the left: 2.9 < 2.10 < 2.10.0.
struct Version {
    std::vector<std::uint32_t> numbers;

    /// Throws when the text isn't a version.
    static Version Parse(std::string_view text);

    friend auto operator<=>(const Version&, const Version&) = default;
};

} // namespace VEXA::Config
