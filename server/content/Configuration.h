// The configuration that the server sends to clients, and uses itself.
#pragma once

#include "protocol/config.h"
#include "server/Names.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>

namespace Quarrow::Local {

class Configuration {
public:
    /// All links that are placeholders are replaced by links to `origin`.
    Configuration(const std::filesystem::path& file, std::string origin);

    const Config::Data& Data() const { return *data; }
    /// The same, for those who keep it beyond the next change. Any thread may call this at any time.
    std::shared_ptr<const Config::Data> SharedData() const {
        const std::lock_guard lock(mutex);
        return data;
    }
    /// The file that clients download.
    const std::string& Bytes() const { return bytes; }
    /// At first it follows from the content: a server that starts anew with the same configuration names the same.
    int Version() const { return version; }
    /// Each version has its own URL, because clients recognise a new configuration by that.
    std::string Url() const;

    /// Does the same for links in another text, wherever they stand in it.
    void PointHere(std::string& text) const;

    /// Changes the configuration, which makes a new version.
    void Change(const std::function<void(Config::Data&)>& edit);

private:
    std::string origin, bytes;
    mutable std::mutex mutex; // for changes of what follows, and for other threads
    std::shared_ptr<const Config::Data> data;
    int version;
};

} // namespace Quarrow::Local
