// Downloads the configuration that the server names, applies the player's test buckets to it, and keeps it.
#pragma once

#include "app/core/Singleton.h"
#include "backend/GrowingPause.h"
#include "protocol/OrderedMap.h"

#include <memory>
#include <string>
#include <string_view>

namespace VEXA::Config {
struct Data;
}

namespace Quarrow::Vexa {

class ConfigManager : public Singleton<ConfigManager> {
public:
    using BucketIds = VEXA::OrderedSet<std::string>;

    /// Raised when the configuration has changed, by a load or by other test buckets. Rev() has gone up then.
    Event<> OnChanged;

    /// The active configuration, or null before the first load. Each load replaces it, so callers must not keep a
    /// pointer into it from one frame to the next.
    static const Config::Data* Data();
    /// The active configuration. Throws before the first load.
    static const Config::Data& Active();
    /// The version of the configuration, or -1 before the first load.
    static int Version() { return Instance().version; }
    /// The URL that the configuration came from, or empty before the first load.
    static const std::string& Path() { return Instance().path; }
    /// The revision. It goes up whenever the configuration changes, by a load or by other test buckets.
    static int Rev() { return Instance().rev; }

    /// Loads the configuration at this URL and ends when it is active. Until then the old configuration stays active,
    /// even if the routine is stopped halfway. After three failures it stays, and for up to a minute loads end at once.
    /// Without an old one, the attempts go on for as long as it takes.
    Routine Init(std::string url, int newVersion, BucketIds testBucketIds);
    /// Replaces the test buckets that are applied. Does nothing before the first load.
    void UpdateTestBuckets(const BucketIds& testBucketIds);

    /// Why the last attempt failed, or empty.
    const std::string& InitError() const { return initError; }

    /// May be called on any thread. Throws when the bytes aren't a configuration file.
    static void StaticParseConfigData(std::string_view bytes, Config::Data& data);

private:
    struct Loaded;

    /// Downloaded bundles are kept for a week.
    void OnStart() override;
    Routine InitTry(std::string url, int newVersion, BucketIds testBucketIds);
    void Activate(std::shared_ptr<Loaded> loaded, const std::string& url, int newVersion);
    void AnnounceChange() const;

    std::shared_ptr<Loaded> active;
    int version = -1, rev = 0;
    std::string path, initError;
    bool timedOut = false; // whether the last attempt timed out
    GrowingPause pause;    // after a load that was given up
};

} // namespace Quarrow::Vexa
