// One version of a content bundle, which is downloaded if need be, and can be used until its last holder lets it go.
#pragma once

#include "backend/content/SharedRequest.h"
#include "protocol/config.h"

namespace Quarrow::Runtime {
class AssetBundle;
}

namespace Quarrow::Vexa {

/// Its holders are the asset requests, and the bundles that depend on it. While anybody holds it, no other version of
/// the same bundle can be loaded.
class BundleRequest : public SharedRequest {
public:
    using Dependencies = std::vector<std::shared_ptr<BundleRequest>>;

    static constexpr std::string_view ClassName = "BundleRequest", timeoutError = "TimeoutError";

    /// The configured key, or else the id and the CRC.
    static std::string MakeIdentifierKey(const Config::PlatformBundle& bundle);

    BundleRequest(Config::PlatformBundle platformBundle, std::string fullUrl, Dependencies dependencies,
                  Ref<BundleManager> bundleManager);

    const Config::PlatformBundle& PlatformBundle() const { return platformBundle; }
    /// Null until the request is done.
    const std::shared_ptr<const Runtime::AssetBundle>& AssetBundle() const { return assetBundle; }
    /// Whether the bundle comes with the game.
    bool IsPrebundled() const;
    /// Whether the bundle has been downloaded before, and is still on this device.
    bool IsCached() const;

    void Release();

    // Only the BundleManager calls these.
    /// Ends when the bundle and its dependencies can be used, however many attempts that takes.
    Routine Execute();
    void Destroy();

private:
    /// Makes one attempt, which ends with either a bundle or an error.
    Routine Download();

    const Config::PlatformBundle platformBundle;
    const std::string fullUrl;
    const Dependencies dependencies;
    bool bundleIsClaimed = false;
    std::string source, error; // of the last attempt
    std::shared_ptr<const Runtime::AssetBundle> assetBundle;
};

} // namespace Quarrow::Vexa
