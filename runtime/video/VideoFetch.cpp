/*
 * Collects a video file in memory, one request at a time, with Follow taking each reply and
 * sending the next request. An address with a query is first looked up in the cache, as a whole
 * file or as a part to go on from; any other is requested whole and never stored. An empty file
 * path marks the second case in all methods. Jobs do the disk work and hold their own share of the
 * bytes, so they can outlast the fetch.
 */
#include "runtime/video/VideoFetch.h"

#include "runtime/device/CachedFiles.h"
#include "runtime/device/Host.h"

#include <cstdio>

namespace Quarrow::Runtime {

namespace fs = std::filesystem;

namespace {

constexpr std::size_t pieceBytes = 256 << 10, mostBytes = 64 << 20;
constexpr std::chrono::days longestDisuse(30);

struct Range {
    std::size_t first = 0, total = 0;
};

/// Which part of the file has come. None if it is the whole file, as a server may answer a request for a part.
std::optional<Range> RangeOf(const WebRequest& reply) {
    Range range;
    const std::string header = reply.Header("Content-Range").value_or("");
    // The end of the part is read but not counted, so success means 2. "bytes 0-99/500" gives
    // first 0 and total 500, while an unknown total, written as "*", gives no range.
    if (std::sscanf(header.c_str(), "bytes %zu-%*u/%zu", &range.first, &range.total) != 2)
        return std::nullopt;
    return range;
}

void Delete(const fs::path& file) {
    std::error_code ignored;
    fs::remove(file, ignored);
}

} // namespace

VideoFetch::VideoFetch(std::string address) : url(std::move(address)) {
    if (url.find('?') == std::string::npos) {
        Request();
        return;
    }
    file = Host::Current().Facts().cacheFolder / "videos" / CacheNameOf(url);
    reading = Jobs::RunInOrder([file = file, part = PartFile()] {
        if (std::optional<std::string> whole = ReadCached(file))
            return Kept{std::move(*whole), true};
        return Kept{ReadCached(part).value_or("")};
    });
}

VideoFetch::~VideoFetch() {
    if (reading)
        reading->Forget();
    if (request)
        request->Abort();
    // Keeps an unfinished file for the next fetch. After Forget, or while the cache is still being
    // read, bytes is empty and nothing is written.
    if (!file.empty() && !isComplete && !bytes->empty())
        Jobs::RunInOrder([part = PartFile(), bytes = bytes] { KeepCached(part, *bytes); });
}

fs::path VideoFetch::PartFile() const {
    return file.string() + ".part";
}

std::shared_ptr<const std::string> VideoFetch::Follow() {
    if (reading && reading->IsDone()) {
        *bytes = std::move(reading->Result().bytes);
        isComplete = reading->Result().isComplete;
        reading.reset();
        if (!isComplete)
            Request();
    } else if (request && request->IsDone()) {
        Take(*std::exchange(request, std::nullopt));
    }
    return isComplete ? bytes : nullptr;
}

void VideoFetch::Request() {
    WebHeaders headers;
    // Both ends of a range are included, hence the -1: the first request is for bytes 0-262143,
    // the second for 262144-524287.
    if (!file.empty())
        headers["Range"] =
            "bytes=" + std::to_string(bytes->size()) + "-" + std::to_string(bytes->size() + pieceBytes - 1);
    request = WebRequest::Get(url, std::move(headers));
}

void VideoFetch::Take(const WebRequest& reply) {
    const std::optional<Range> range = RangeOf(reply);
    if (error = reply.Error(); !error.empty()) {
        if (reply.IsHttpError())
            Forget(); // the kept part may be what the server can't go on from
        return;
    }
    // A reply without a range replaces what was collected. A part must begin exactly where bytes
    // ends, and an empty one is refused, since it would bring the same request again and again.
    if (!range) {
        *bytes = reply.Body();
    } else if (range->first == bytes->size() && !reply.Body().empty() && range->total <= mostBytes) {
        *bytes += reply.Body();
    } else {
        error = "The server sent another part than it was asked for";
        return Forget();
    }
    isComplete = !range || bytes->size() >= range->total;
    isComplete ? Keep() : Request();
}

void VideoFetch::Keep() const {
    if (!file.empty())
        Jobs::RunInOrder([file = file, part = PartFile(), bytes = bytes] {
            // The whole file is written before the part is deleted, so that a stop in between
            // still leaves something to go on from.
            KeepCached(file, *bytes);
            Delete(part);
            DeleteUnused(file.parent_path(), longestDisuse);
        });
}

void VideoFetch::Forget() {
    // A new string rather than a cleared one, because a job or the caller of Follow may still be
    // reading the old one.
    bytes = std::make_shared<std::string>();
    if (!file.empty())
        Jobs::RunInOrder([file = file, part = PartFile()] {
            Delete(file);
            Delete(part);
        });
}

} // namespace Quarrow::Runtime
