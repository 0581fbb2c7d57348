/*
 * Turns a resource file, a cached file or a download into an opened AssetBundle. Start picks the
 * way and lists the load's state, which the handle shares; BeginFrame then advances the listed
 * loads and drops those that are done. Reading, the CRC check and parsing run in jobs, and their
 * results enter the state only in Advance. The jobs that touch the cache folder all go through
 * RunInOrder.
 */
#include "runtime/content/BundleLoad.h"

#include "runtime/core/Log.h"
#include "runtime/device/CachedFiles.h"
#include "runtime/device/Files.h"
#include "runtime/device/Url.h"
#include "runtime/scene/Resources.h"

#include <zlib.h>

namespace Quarrow::Runtime {

namespace fs = std::filesystem;
using Opening = Job<std::shared_ptr<const AssetBundle>>;

// Start sets either the request or the opening. A request gets its opening once the download has
// succeeded, so a state that has no opening must have a request; Advance relies on this.
struct BundleLoad::State {
    const std::string source;
    const std::uint32_t crc;

    std::optional<WebRequest> request;
    std::optional<Opening> opening;

    bool done = false;
    std::string error;
    std::shared_ptr<const AssetBundle> bundle;
};

namespace {

std::shared_ptr<const AssetBundle> Open(const std::string& bytes, std::uint32_t crc) {
    if (crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()) != crc)
        throw Exception("The bundle's CRC is wrong");
    return std::make_shared<const AssetBundle>(bytes);
}

std::shared_ptr<const AssetBundle> OpenFile(const std::optional<std::string>& bytes, std::uint32_t crc) {
    if (!bytes)
        throw Exception("There is no such file, or it can't be read");
    return Open(*bytes, crc);
}

Opening OpenCached(fs::path file, std::uint32_t crc) {
    return Jobs::RunInOrder([file = std::move(file), crc] {
        try {
            return OpenFile(ReadCached(file), crc);
        } catch (...) {
            // With the file gone, Has fails for this URL and CRC, and the next Start downloads it
            // again. The error code keeps a failed removal from throwing in place of the fault
            // that is rethrown.
            std::error_code ignored;
            fs::remove(file, ignored);
            throw;
        }
    });
}

} // namespace

BundleLoad BundleLoad::Start(std::string source, std::uint32_t crc) {
    BundleCache& cache = BundleCache::Current();
    const auto load = std::make_shared<State>(std::move(source), crc);
    cache.loads.push_back(load);
    if (!IsWebUrl(load->source)) {
        const fs::path file = Resources::FindFile(load->source).value_or("");
        load->opening = Jobs::Run([file, crc] { return OpenFile(ReadFile(file), crc); });
    } else if (cache.Has(load->source, crc))
        load->opening = OpenCached(cache.FileOf(load->source, crc), crc);
    else
        load->request = WebRequest::Get(load->source);
    return BundleLoad(load);
}

const std::string& BundleLoad::Source() const {
    return state->source;
}

bool BundleLoad::IsDone() const {
    return state->done;
}

// A load from a file or the cache has no request, so it stays at 0 until it jumps to 1.
double BundleLoad::Progress() const {
    return state->done ? 1 : state->request ? state->request->DownloadProgress() : 0;
}

const std::string& BundleLoad::Error() const {
    return state->error;
}

const std::shared_ptr<const AssetBundle>& BundleLoad::Bundle() const {
    return state->bundle;
}

BundleCache::BundleCache(fs::path folder) : folder(std::move(folder)) {}

BundleCache::~BundleCache() = default;

fs::path BundleCache::FileOf(std::string_view url, std::uint32_t crc) const {
    return folder / (CacheNameOf(url) + "-" + std::to_string(crc) + ".zip");
}

bool BundleCache::Has(std::string_view url, std::uint32_t crc) const {
    std::error_code missing;
    return fs::is_regular_file(FileOf(url, crc), missing);
}

bool BundleCache::Clear() const {
    std::error_code error;
    fs::remove_all(folder, error);
    return !error;
}

void BundleCache::SetExpirationDelay(std::chrono::seconds delay) {
    expirationDelay = delay;
    Jobs::RunInOrder([folder = folder, delay] { DeleteUnused(folder, delay); });
}

void BundleCache::BeginFrame() {
    for (const std::shared_ptr<State>& load : loads)
        Advance(*load);
    // A handle still shares the state, so the result can be read after the load has left the list.
    std::erase_if(loads, [](const std::shared_ptr<State>& load) { return load->done; });
}

void BundleCache::Advance(State& load) const {
    if (!load.opening && load.request->IsDone()) {
        if (load.error = load.request->Error(); !load.error.empty()) {
            load.done = true;
            return;
        }
        // The job gets its own copies and a share of the body, so it needs neither the state nor
        // the cache object while it runs.
        load.opening = Jobs::RunInOrder([body = load.request->SharedBody(), crc = load.crc, folder = folder,
                                         file = FileOf(load.source, load.crc), delay = expirationDelay] {
            // Opening comes first: if it throws, the body is never written to the cache.
            const auto bundle = Open(*body, crc);
            KeepCached(file, *body);
            DeleteUnused(folder, delay);
            return bundle;
        });
    }
    if (!load.opening || !load.opening->IsDone())
        return;
    load.done = true;
    try {
        // If the job has failed, the bundle stays null and the error stays empty. The cause goes
        // to the log only.
        load.bundle = load.opening->Result();
    } catch (const std::exception& fault) {
        Log::Warning(load.source + ": " + fault.what());
    }
}

} // namespace Quarrow::Runtime
