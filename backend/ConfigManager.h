// Downloads the configuration that the server names, lays the player's test buckets over it, and holds it.
#pragma once

#include "app/core/Singleton.h"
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

    /// Null before the first load. Each load replaces it: keep no pointer into it from one frame to the next.
    static const Config::Data* Data();
    /// The same for those who can't do without: throws before the first load.
    static const Config::Data& Active();
    /// -1 before the first load.
    static int Version() { return Instance().version; }
    /// The address that it came from. Empty before the first load.
    static const std::string& Path() { return Instance().path; }
    /// Goes up whenever the configuration changes, by a load or by other test buckets.
    static int Rev() { return Instance().rev; }

    /// Ends when the configuration at this address is active, however many tries and retry tickets that takes. Until
    /// then the old one stays, also when the routine is stopped half way.
    Routine Init(std::string url, int newVersion, BucketIds testBucketIds);
    /// Puts these buckets in the place of those before. Does nothing before the first load.
    void UpdateTestBuckets(const BucketIds& testBucketIds);

    /// Why the last try failed, or empty.
    const std::string& InitError() const { return initError; }

    /// For any thread. Throws when the bytes are no configuration file.
    static void StaticParseConfigData(std::string_view bytes, Config::Data& data);

private:
    struct Loaded;

    Routine InitTry(std::string url, int newVersion, BucketIds testBucketIds);
    void Activate(std::shared_ptr<Loaded> loaded, const std::string& url, int newVersion);

    std::shared_ptr<Loaded> active;
    int version = -1, rev = 0;
    std::string path, initError;
    bool timedOut = false; // the last try
};

} // namespace Quarrow::Vexa
