// Fills the download cache in the background, if the player has chosen automatic downloads, so that later views find
// their bundles there.
#pragma once

#include "app/core/Singleton.h"
#include "backend/GrowingPause.h"
#include "protocol/config.h"
#include "runtime/content/BundleLoad.h"

namespace Quarrow::Vexa {

/// It downloads one bundle at a time, those of the lowest positive priority first, and each after the bundles that it
/// depends on. One that can't be had is tried again later, and holds up no other. It waits while there is a question, a
/// network error or too little room.
class BundlePreemptiveDownloader : public Singleton<BundlePreemptiveDownloader> {
public:
    /// Starts over with the bundles of the active configuration.
    void ConfigChanged();
    /// If this version of the bundle is being downloaded, hands over the download and the claim to the bundle.
    std::optional<BundleLoad> TakeOverDownload(const Config::PlatformBundle& bundle);

private:
    struct Wanted {
        Config::PlatformBundle bundle;
        GrowingPause pause{};
    };

    static std::vector<Wanted> WantedBundles();
    Routine Download();
    /// Makes one attempt, and sets `isFetched`.
    Routine Fetch(Config::PlatformBundle bundle);
    bool MayDownload() const;
    void Forget();

    RoutineHandle download;
    bool isFetched = false;
    // Both are set during a download.
    std::optional<BundleLoad> req;
    std::optional<Config::PlatformBundle> claimedBundle;
};

} // namespace Quarrow::Vexa
