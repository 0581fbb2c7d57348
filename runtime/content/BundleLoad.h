// Fetches bundles, from a server or from this device, and keeps the downloaded ones in the cache folder.
//
//     const BundleLoad load = BundleLoad::Start(url, crc);
//     co_await load;
//     if (load.Bundle())
//         Resources::Mount(load.Bundle());
#pragma once

#include "runtime/content/AssetBundle.h"
#include "runtime/core/Service.h"
#include "runtime/device/Jobs.h"
#include "runtime/device/WebRequest.h"

#include <chrono>
#include <filesystem>
#include <vector>

namespace Quarrow::Runtime {

/// Refers to a load. Only the main thread may use it, and what it tells changes only at the start of a frame. If all
/// handles are dropped, the load still runs to its end.
class BundleLoad {
public:
    /// The source is a web address, or the name of a file among the resources. Of a web address, the cache is asked
    /// first. A file whose CRC-32 differs is never opened, and never kept in the cache.
    static BundleLoad Start(std::string source, std::uint32_t crc);

    const std::string& Source() const;
    bool IsDone() const;
    /// From 0 to 1.
    double Progress() const;
    /// Why nothing came. Empty until the load is done, and also when something came that can't be used.
    const std::string& Error() const;
    /// Null until the load is done, and also if the bundle is damaged.
    const std::shared_ptr<const AssetBundle>& Bundle() const;

private:
    friend class BundleCache;
    struct State;
    explicit BundleLoad(std::shared_ptr<State> state) : state(std::move(state)) {}

    std::shared_ptr<State> state;
};

/// The cache's files are named by the URL and the CRC.
class BundleCache : public Service<BundleCache> {
public:
    explicit BundleCache(std::filesystem::path folder);
    ~BundleCache();

    bool Has(std::string_view url, std::uint32_t crc) const;
    /// Returns false if some of the files can't be deleted.
    bool Clear() const;
    /// Deletes the bundles that nobody has loaded for longer than this, and does so again after every download.
    void SetExpirationDelay(std::chrono::seconds delay);

    void BeginFrame();

private:
    friend class BundleLoad;
    using State = BundleLoad::State;

    std::filesystem::path FileOf(std::string_view url, std::uint32_t crc) const;
    void Advance(State& load) const;

    std::filesystem::path folder;
    std::chrono::seconds expirationDelay = std::chrono::days(150);
    std::vector<std::shared_ptr<State>> loads; // those that aren't done
};

} // namespace Quarrow::Runtime
