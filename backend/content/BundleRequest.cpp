#include "backend/content/BundleRequest.h"

#include "protocol/config.h"

#include <algorithm>
#include <array>

namespace Quarrow::Vexa {

std::string BundleRequest::MakeIdentifierKey(const VEXA::Config::PlatformBundle& bundle) {
    if (!bundle.identifierKey.empty())
        return bundle.identifierKey;
    return bundle.bundleId + " (" + std::to_string(bundle.crc) + ")";
}

bool BundleRequest::IsPrebundled(const VEXA::Config::PlatformBundle& bundle) {
    constexpr std::array<std::string_view, 4> packed{
        "prebundle-inbox-3697582947.bin", "prebundle-inbox-share-1939943526.bin", "prebundle-prizedraw-92158079.bin",
        "prebundle-ztdetails-2699183148.bin"};
    return std::ranges::find(packed, std::string_view(bundle.path)) != packed.end();
}

} // namespace Quarrow::Vexa
