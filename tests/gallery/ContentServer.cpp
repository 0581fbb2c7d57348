/*
 * Runs a local server whose clock stands still, and loads the configuration from it.
 */
#include "tests/gallery/ContentServer.h"

#include "backend/ConfigManager.h"
#include "protocol/config.h"
#include "tests/gallery/RecordDemo.h"

namespace Quarrow::Gallery {

void ContentServer::OnCreate() {
    server.emplace(
        Local::LocalServer::Settings{.folder = folder.Path(), .content = CONTENT, .now = [] { return Instant(); }});
    OfferRecordTemplates(*server);
}

Runtime::Routine ContentServer::LoadConfig() {
    // Any configuration that is already there is kept, and the server is then not even asked for.
    if (Vexa::ConfigManager::Data())
        co_return;
    const Local::LocalServer& server = *Instance().server;
    co_await Vexa::ConfigManager::Instance().Init(server.ConfigUrl(), server.ConfigVersion(), {});
}

} // namespace Quarrow::Gallery
