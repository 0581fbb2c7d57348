// The configuration and the bundles for the pages that show what is downloaded, from a server of the gallery's own.
#pragma once

#include "app/core/Singleton.h"
#include "runtime/stage/TemporaryFolder.h"
#include "server/LocalServer.h"

namespace Quarrow::Gallery {

/// It stays when the page is closed, like the configuration that comes from it. Besides the game's configuration, it
/// has the templates of RecordDemo.cpp.
class ContentServer : public Vexa::Singleton<ContentServer> {
public:
    /// Ends when the configuration is active.
    static Runtime::Routine LoadConfig();

private:
    void OnCreate() override;

    Testing::TemporaryFolder folder;
    std::optional<Local::LocalServer> server;
};

} // namespace Quarrow::Gallery
