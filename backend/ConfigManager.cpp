/*
 * Downloads, parses and activates the configuration. Init repeats InitTry until initError stays
 * empty or the load is given up. InitTry downloads the file and has a job build a separate Loaded,
 * and Activate makes that the active one and tells the listeners. UpdateTestBuckets takes a
 * shorter way: it changes the active data in place, raises the revision and announces the change.
 */
#include "backend/ConfigManager.h"

#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "app/polling/PollingManager.h"
#include "app/profile/LocalizationManager.h"
#include "backend/DownloadRetries.h"
#include "backend/ProgressWatch.h"
#include "backend/content/BundleManager.h"
#include "backend/content/BundlePreemptiveDownloader.h"
#include "backend/content/StorageManager.h"
#include "backend/requests/NetworkStatusManager.h"
#include "config/Labels.h"
#include "config/TestBuckets.h"
#include "protocol/Encodings.h"
#include "protocol/Thrift.h"
#include "runtime/core/Log.h"
#include "runtime/device/Files.h"
#include "runtime/device/Host.h"
#include "runtime/device/Preferences.h"

namespace Quarrow::Vexa {

/// A configuration with all that belongs to it alone, so that a job can make the next one and share nothing.
struct ConfigManager::Loaded {
    Config::Data data;
    // Kept beside the data because every later change of buckets is applied to the same data with
    // it.
    Config::Overlay<Config::Data> overrides;
    BucketIds testBucketIds;

    void ApplyTestBuckets(const BucketIds& ids) {
        Config::ApplyTestBuckets(data, ids, overrides);
        testBucketIds = ids;
    }
};

namespace {

constexpr const char* timeoutError = "TimeoutError";
constexpr const char* PlayerPrefURLConfigKey = "DonwloadedConfigUrl";

/// Why the work failed, or empty.
std::string ErrorOfParsing(const std::string& url, const Action& parse) {
    // Exceptions become text here, so that the job can return them as its result. The protocol
    // exception derives from std::exception and must therefore be caught first.
    try {
        parse();
        return {};
    } catch (const apache::thrift::protocol::TProtocolException& error) {
        return "Error parsing config on 'Data' from '" + url + "': " + error.what();
    } catch (const std::exception& error) {
        return "Exception loading config from '" + url + "': " + error.what();
    }
}

bool AreSame(const ConfigManager::BucketIds& some, const ConfigManager::BucketIds& others) {
    // A set holds no duplicates, so equal sizes and containment one way prove equality. Order
    // doesn't count: {a, b} is the same as {b, a}.
    return some.size() == others.size()
           && std::ranges::all_of(some, [&](const std::string& id) { return others.contains(id); });
}

} // namespace

void ConfigManager::OnStart() {
    BundleCache::Current().SetExpirationDelay(std::chrono::days(7));
    Config::OnMissingLabel.Add(this, [](const std::string& message) { L::Error(message); });
}

const Config::Data* ConfigManager::Data() {
    const auto& active = Instance().active;
    return active ? &active->data : nullptr;
}

const Config::Data& ConfigManager::Active() {
    if (const Config::Data* data = Data())
        return *data;
    throw VexaException("No configuration has been loaded");
}

void ConfigManager::StaticParseConfigData(std::string_view bytes, Config::Data& data) {
    data = VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, bytes);
}

Routine ConfigManager::Init(std::string url, int newVersion, BucketIds testBucketIds) {
    // While the pause after an abandoned load lasts, the routine ends without an attempt, and
    // initError keeps the reason of the last failure.
    if (!pause.IsOver())
        co_return;
    L::Class("COMPARING\n" + Preferences::GetString(PlayerPrefURLConfigKey, "None") + " (saved)\n" + url + " (path)");
    DownloadRetries retries;
    for (;;) {
        co_await InitTry(url, newVersion, testBucketIds);
        if (initError.empty())
            co_return pause.End();
        L::ClassFormat("Error ({1}) parsing config: {0}", initError, retries.AttemptCount());
        // Giving up is possible only with an older configuration to fall back on. With three
        // attempts allowed, this is true when AttemptCount() is 2, at the third failure.
        if (active && retries.AttemptCount() + 1 == ThriftServer::RequestAttempts())
            co_return pause.Begin();
        co_await retries.WaitAfterFailure(timedOut);
    }
}

Routine ConfigManager::InitTry(std::string url, int newVersion, BucketIds testBucketIds) {
    // Init takes an empty error as success, so the error of the previous attempt must go first.
    initError.clear();
    const WebRequest request = WebRequest::Get(url);
    ProgressWatch watch(ThriftServer::downloadTimeout);
    co_await Until([&] { return request.IsDone() || watch.HasStalled(request.Progress()); });
    NetworkStatusManager::Instance().DisposeWWW(request);

    // Kept in a member because Init passes it on to the wait before the next attempt.
    timedOut = !request.IsDone();
    if (const std::string error = timedOut ? timeoutError : request.Error(); !error.empty()) {
        initError = "Error downloading config '" + error + "' from '" + url + "'";
        co_return;
    }
    WriteFileAsync(Host::Current().Facts().persistentFolder / "config.bin", request.Body());

    const auto loaded = std::make_shared<Loaded>();
    // The job holds its own share of loaded and copies of the URL, the buckets and the bytes. It
    // can therefore finish even if this routine is stopped, and the active configuration isn't
    // touched meanwhile.
    const Job<std::string> parsing = Jobs::Run([loaded, url, testBucketIds, bytes = request.Body()] {
        return ErrorOfParsing(url, [&] {
            StaticParseConfigData(bytes, loaded->data);
            loaded->ApplyTestBuckets(testBucketIds);
        });
    });
    co_await parsing;
    initError = parsing.Result();
    if (initError.empty())
        Activate(loaded, url, newVersion);
}

void ConfigManager::Activate(std::shared_ptr<Loaded> loaded, const std::string& url, int newVersion) {
    // Data, version, path and revision all change before anyone is told, so a listener that reads
    // them gets the new values together.
    active = std::move(loaded);
    version = newVersion;
    path = url;
    ++rev;

    const auto& translations = active->data.localizationData;
    // The translations lie inside the configuration, so they are handed over together with a share
    // in it. Without translations the pointer is null.
    LocalizationManager::SetData({active, translations ? &*translations : nullptr});
    // Each listener gets a guard of its own, to keep a failure in one from stopping those after
    // it. OnChanged comes last, after the managers have been told.
    Guarded("a listener to the configuration", [] { StorageManager::Instance().CleanCacheIfNeeded(); });
    Guarded("a listener to the configuration", [] { BundleManager::Instance().ConfigChanged(); });
    Guarded("a listener to the configuration", [] { BundlePreemptiveDownloader::Instance().ConfigChanged(); });
    if (AppManager::Instance() && App().PollingManager())
        Guarded("a listener to the configuration", [] { App().PollingManager()->ConfigChanged(); });
    AnnounceChange();
    L::Class("ConfigManager loaded successfully from " + url);
}

void ConfigManager::UpdateTestBuckets(const BucketIds& testBucketIds) {
    // The same buckets in another order change nothing, so neither the revision nor the listeners
    // are disturbed.
    if (!active || AreSame(testBucketIds, active->testBucketIds))
        return;
    active->ApplyTestBuckets(testBucketIds);
    ++rev;
    AnnounceChange();
}

void ConfigManager::AnnounceChange() const {
    Guarded("a listener to the configuration", OnChanged);
}

} // namespace Quarrow::Vexa
