#include "runtime/content/BundleLoad.h"

#include "runtime/core/Log.h"
#include "runtime/device/Files.h"
#include "runtime/device/Url.h"
#include "runtime/scene/Resources.h"

#include <zlib.h>

namespace Quarrow::Runtime {

namespace fs = std::filesystem;
using Opening = Job<std::shared_ptr<const AssetBundle>>;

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

std::shared_ptr<const AssetBundle> OpenFile(const fs::path& file, std::uint32_t crc) {
    const std::optional<std::string> bytes = ReadFile(file);
    if (!bytes)
        throw Exception("There is no such file, or it can't be read");
    return Open(*bytes, crc);
}

Opening OpenCached(fs::path file, std::uint32_t crc) {
    return Jobs::RunInOrder([file = std::move(file), crc] {
        std::error_code ignored;
        fs::last_write_time(file, fs::file_time_type::clock::now(), ignored);
        try {
            return OpenFile(file, crc);
        } catch (...) {
            fs::remove(file, ignored);
            throw;
        }
    });
}

void DeleteExpired(const fs::path& folder, std::chrono::seconds delay) {
    std::error_code ignored;
    const auto now = fs::file_time_type::clock::now();
    for (const fs::directory_entry& file : fs::directory_iterator(folder, ignored))
        if (now - file.last_write_time(ignored) > delay)
            fs::remove(file.path(), ignored);
}

/// Without room for it, the bundle is downloaded again when it is next needed.
void KeepIfPossible(const fs::path& file, const std::string& content) try {
    WriteFile(file, content);
} catch (const std::exception& fault) {
    Log::Warning(std::string("A downloaded bundle can't be kept: ") + fault.what());
}

/// The same on every machine, which std::hash doesn't promise.
std::uint64_t HashOf(std::string_view text) {
    std::uint64_t hash = 0xcbf29ce484222325;
    for (const char byte : text)
        hash = (hash ^ std::uint8_t(byte)) * 0x100000001b3;
    return hash;
}

} // namespace

BundleLoad BundleLoad::Start(std::string source, std::uint32_t crc) {
    BundleCache& cache = BundleCache::Current();
    const auto load = std::make_shared<State>(std::move(source), crc);
    cache.loads.push_back(load);
    if (!IsWebUrl(load->source)) {
        const fs::path file = Resources::FindFile(load->source).value_or("");
        load->opening = Jobs::Run([file, crc] { return OpenFile(file, crc); });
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
    const std::size_t host = url.find("://") + 3;
    const std::string_view path = url.substr(std::min(url.find('/', host), url.size()));
    return folder / (std::to_string(HashOf(path)) + "-" + std::to_string(crc) + ".zip");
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
    Jobs::RunInOrder([folder = folder, delay] { DeleteExpired(folder, delay); });
}

void BundleCache::BeginFrame() {
    for (const std::shared_ptr<State>& load : loads)
        Advance(*load);
    std::erase_if(loads, [](const std::shared_ptr<State>& load) { return load->done; });
}

void BundleCache::Advance(State& load) const {
    if (!load.opening && load.request->IsDone()) {
        if (load.error = load.request->Error(); !load.error.empty()) {
            load.done = true;
            return;
        }
        load.opening = Jobs::RunInOrder([body = load.request->SharedBody(), crc = load.crc, folder = folder,
                                         file = FileOf(load.source, load.crc), delay = expirationDelay] {
            const auto bundle = Open(*body, crc);
            KeepIfPossible(file, *body);
            DeleteExpired(folder, delay);
            return bundle;
        });
    }
    if (!load.opening || !load.opening->IsDone())
        return;
    load.done = true;
    try {
        load.bundle = load.opening->Result();
    } catch (const std::exception& fault) {
        Log::Warning(load.source + ": " + fault.what());
    }
}

} // namespace Quarrow::Runtime
