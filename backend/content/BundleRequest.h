// One version of a content bundle, which is downloaded if need be, and can be used until its last holder lets it go.
#pragma once

#include "backend/DownloadRetries.h"
#include "backend/GrowingPause.h"
#include "backend/content/SharedRequest.h"
#include "protocol/config.h"
#include "runtime/content/BundleLoad.h"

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

    /// Whether this version may never come: an open view uses an older one, the server has only a newer one, or all
    /// attempts have failed, also those after the player wanted to try again.
    bool IsHeldUp() const;
    /// Lets a request that is held up begin anew, with the same attempts and the same question to the player.
    void TryAgain();

    void Release();

    // Only the BundleManager calls these.
    /// Ends when the bundle and its dependencies can be used, however many attempts that takes. If nobody holds the
    /// request any more, it ends at the next obstacle. While it is held up, it goes on without asking the player.
    Routine Execute();
    void Destroy();

private:
    /// Makes one attempt, which ends with either a bundle or an error, or with neither if nobody holds the request.
    Routine Download();
    /// Waits until no other version is in use. If the bundle is being downloaded ahead of need, takes that over.
    Routine Claim();
    Routine WaitAfterFailure();
    /// Whether the attempts after the player's wish to try again have failed too.
    bool HasFailedForGood() const;
    bool IsOutdated() const;

    const Config::PlatformBundle platformBundle;
    const std::string fullUrl;
    const Dependencies dependencies;
    bool bundleIsClaimed = false, isHeldUp = false;
    bool isPackedCopyOutdated = false; // the configuration may come from a newer build than the game
    std::optional<BundleLoad> load;    // null between the attempts
    std::string source, error;         // of the last attempt
    int failures = 0;                  // since it began, or began anew
    DownloadRetries retries;
    GrowingPause pause; // between the attempts while it is held up
    std::shared_ptr<const Runtime::AssetBundle> assetBundle;
};

} // namespace Quarrow::Vexa
