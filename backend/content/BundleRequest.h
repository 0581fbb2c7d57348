// A version of a content bundle that is in use. It lives as long as an asset request holds it.
#pragma once

#include <string>

namespace VEXA::Config {
struct PlatformBundle;
}

namespace Quarrow::Vexa {

class BundleRequest {
public:
    /// The key by which asset requests share a bundle: the configured key, or else the id and the CRC.
    static std::string MakeIdentifierKey(const VEXA::Config::PlatformBundle& bundle);
    /// Whether the bundle comes with the game and needs no download.
    static bool IsPrebundled(const VEXA::Config::PlatformBundle& bundle);

    explicit BundleRequest(std::string identifierKey) : identifierKey(std::move(identifierKey)) {}

    const std::string& IdentifierKey() const { return identifierKey; }
    bool Done() const { return done; }

private:
    friend class BundleManager;

    std::string identifierKey;
    bool done = false;
};

} // namespace Quarrow::Vexa
