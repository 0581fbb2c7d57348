// The part of BundleManager that logs its state.
#include "app/util/Containers.h"
#include "backend/content/BundleManager.h"
#include "runtime/core/Log.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

namespace {

// Compares with `==` over the whole collection, so one call takes time in proportion to its
// length.
template <class Requests, class Request>
bool Holds(const Requests& requests, const Request& request) {
    return std::ranges::count(requests, request) > 0;
}

// Takes `lines` by value, so sorting leaves the caller's vector as it was. What is already in
// `text` keeps its place, which keeps each heading above its own lines.
void AppendSorted(std::vector<std::string> lines, std::vector<std::string>& text) {
    std::ranges::sort(lines);
    text.insert(text.end(), lines.begin(), lines.end());
}

} // namespace

void BundleManager::PrintStateOfManager() const {
    std::vector<std::string> bundles, assets, text{"Bundles:"};
    for (const auto& [key, request] : bundlesAll) {
        // The first match wins, and 'D' is what remains for a request in neither collection.
        const char state = Holds(bundlesPending, request) ? 'P' : Holds(bundlesDownloading, request) ? 'L' : 'D';
        bundles.push_back(Format(" ({0}|{1}) {2}", state, request->ReferenceCount(), key));
    }
    for (const auto& [key, request] : assetsAll) {
        const char state = Holds(assetsWaiting, request)   ? 'W'
                           : Holds(assetsPending, request) ? 'P'
                           : Holds(assetsLoading, request) ? 'L'
                                                           : 'D';
        const auto id = cacheIds.find(request->AssetType());
        // The check for `end()` has to come first, since an asset type without an id has no cache
        // to look in.
        const bool isCached = id != cacheIds.end() && cache.at(id->second).Contains(request);
        // `isCached` counts as 1 in the subtraction, which leaves out the cache's own hold: a
        // cached request with 3 references is printed as "C 2", an uncached one as "N 3".
        assets.push_back(Format("{0} ({1} {2} {3}) | {4}", id != cacheIds.end() ? id->second : "", state,
                                isCached ? 'C' : 'N', request->ReferenceCount() - isCached, key));
    }
    AppendSorted(bundles, text);
    text.push_back("Assets:");
    AppendSorted(assets, text);

    constexpr std::size_t linesOfMessage = 10;
    // 23 lines become three messages of 10, 10 and 3 lines.
    for (std::size_t first = 0; first < text.size(); first += linesOfMessage) {
        std::string message;
        for (std::size_t line = first; line < std::min(first + linesOfMessage, text.size()); ++line)
            message += text[line] + "\n";
        Log::Info(message);
    }
}

Routine BundleManager::ActivePrintState() const {
    // The loop has no exit, so whoever starts this routine has to stop it. The first output comes
    // after two seconds.
    for (;;) {
        co_await Seconds(2);
        PrintStateOfManager();
    }
}

} // namespace Quarrow::Vexa
