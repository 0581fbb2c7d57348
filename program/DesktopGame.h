// All that the game runs on, put together on a desktop.
#pragma once

#include "backend/Deployment.h"
#include "program/start/StartTrouble.h"
#include "runtime/Loop.h"
#include "runtime/core/Clock.h"
#include "runtime/device/DesktopHost.h"
#include "server/Disk.h"
#include "server/LocalServer.h"

#include <optional>

namespace Quarrow::Vexa {

/// The addresses and keys come from the environment: VEXA_SERVER_URL, VEXA_COLLECTOR_URL, VEXA_ATTRIBUTION_URL,
/// VEXA_CHANNEL_URL, VEXA_TRACKING_ID, VEXA_ATTRIBUTION_KEY, VEXA_ATTRIBUTION_SECRET, VEXA_SUBSCRIPTION_KEY,
/// VEXA_BATTLE_KEY, VEXA_HELP_DESK_URL and VEXA_HELP_DESK_IDS. Without a server's address the local server runs in this
/// process. With any VEXA_LOG the game tells on the standard error output what it does. The application starts with the
/// first frame of a Window.
class DesktopGame {
public:
    /// Throws when the server's address is unfit. If another game has the same data, or the local server can't start,
    /// the application only tells so.
    DesktopGame();

private:
    void StartLocalServer(const std::filesystem::path& folder);
    void NameServices();

    const Runtime::SystemClock clock{};
    Runtime::DesktopHost host;
    Deployment deployment;
    std::optional<Local::FolderClaim> data; // two games with the same data would be one player at the server
    std::optional<Local::LocalServer> server;
    std::optional<StartTrouble> trouble;
    Runtime::Loop loop;
};

} // namespace Quarrow::Vexa
