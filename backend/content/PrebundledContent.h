// The bundles that come with the game, which needn't be downloaded.
#pragma once

#include <array>
#include <string_view>

namespace Quarrow::Vexa {

struct PrebundledContent {
    /// Their folder among the game's resources.
    static constexpr std::string_view bundleBase = "Bundles-Android/";
    /// The paths by which the configuration names them.
    static constexpr std::array<std::string_view, 4> bundles{
        "prebundle-inbox-3697582947.bin", "prebundle-inbox-share-1939943526.bin", "prebundle-prizedraw-92158079.bin",
        "prebundle-ztdetails-2699183148.bin"};
};

} // namespace Quarrow::Vexa
