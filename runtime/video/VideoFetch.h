// Fetches a video file from the web, or from this device, where it may have been kept.
#pragma once

#include "runtime/device/Jobs.h"
#include "runtime/device/WebRequest.h"

#include <filesystem>

namespace Quarrow::Runtime {

/// The query of an address tells the version of the file: another content comes with another query. Only such a file is
/// kept. It comes in pieces, and when the fetch ends early, it later goes on from there.
class VideoFetch {
public:
    explicit VideoFetch(std::string url);
    VideoFetch(const VideoFetch&) = delete;
    ~VideoFetch();

    /// Called once a frame, until there is a file or an error. Null until the file is complete.
    std::shared_ptr<const std::string> Follow();
    /// Why the file doesn't come, or empty.
    const std::string& Error() const { return error; }
    /// Keeps nothing of a file that turned out to be damaged.
    void Forget();

private:
    struct Kept {
        std::string bytes;
        bool isComplete = false;
    };

    std::filesystem::path PartFile() const;
    void Request();
    void Take(const WebRequest& reply);
    void Keep() const;

    const std::string url;
    std::filesystem::path file; // empty if it isn't kept
    std::optional<Job<Kept>> reading;
    std::optional<WebRequest> request;
    std::shared_ptr<std::string> bytes = std::make_shared<std::string>();
    bool isComplete = false;
    std::string error;
};

} // namespace Quarrow::Runtime
