/*
 * Turns the environment's settings into a deployment, claims the data folder, and starts a local
 * server if no server's address is given. The addresses that are still empty are then derived from
 * the server's address, so this step has to follow the choice of server. A failure to claim the
 * folder or to start the server is kept as trouble instead of being thrown. The application's
 * scene is loaded in both cases, and finds the trouble when it starts.
 */
#include "program/DesktopGame.h"

#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "config/BuildNumber.h"
#include "program/start/VexaAppManager.h"
#include "runtime/core/Log.h"
#include "runtime/core/Words.h"
#include "runtime/device/Codes.h"
#include "runtime/device/Files.h"

#include <cstdlib>
#include <iostream>
#include <random>

namespace Quarrow::Vexa {
namespace {

// A string can't be made from the null that getenv returns for an unset variable. Unset and empty
// variables therefore look the same to the callers.
std::string Setting(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

/// The list has the ids in the order of ZendeskSettings.
void ReadHelpDeskIds(const std::string& list, ZendeskSettings& helpDesk) {
    // The position in this array decides which number a field gets, so a new field changes the
    // format of the list.
    std::int64_t* const ids[] = {&helpDesk.TICKET_FORM_ID,
                                 &helpDesk.GAMER_ID,
                                 &helpDesk.APP_VERSION,
                                 &helpDesk.CONFIG_VERSION,
                                 &helpDesk.DAT_HASH,
                                 &helpDesk.DEVICE_MODEL,
                                 &helpDesk.DEVICE_OS,
                                 &helpDesk.QW_DROPDOWN,
                                 &helpDesk.APP_NAME,
                                 &helpDesk.GAME,
                                 &helpDesk.TICKET_TYPE,
                                 &helpDesk.PAYPAL_EMAIL,
                                 &helpDesk.ZENTIDE_INSTANCE_ID,
                                 &helpDesk.PRIZEDRAW_ID};
    // The words are views into the list, which outlives them here. The count must match exactly,
    // which also keeps the loop within the array: a list of 13 or 15 words throws, as there are 14
    // fields.
    const std::vector<std::string_view> words = Split(list, ",");
    if (words.size() != std::size(ids))
        throw VexaException("VEXA_HELP_DESK_IDS must have " + std::to_string(std::size(ids)) + " numbers");
    for (std::size_t i = 0; i < words.size(); ++i)
        *ids[i] = ParseNumber<std::int64_t>(words[i]);
}

// Runs before the constructor's try block, so an unfit list of help desk ids throws out of the
// constructor and doesn't become trouble.
void ReadSettings(Deployment& deployment) {
    // Any text switches on both logs, even "0".
    L::enabled = Log::writesInfo = !Setting("VEXA_LOG").empty();
    deployment.serverUrl = Setting("VEXA_SERVER_URL");
    deployment.collectorUrl = Setting("VEXA_COLLECTOR_URL");
    deployment.attributionUrl = Setting("VEXA_ATTRIBUTION_URL");
    deployment.channelUrl = Setting("VEXA_CHANNEL_URL");
    deployment.googleAnalyticsTrackingId = Setting("VEXA_TRACKING_ID");
    deployment.singularApiKey = Setting("VEXA_ATTRIBUTION_KEY");
    deployment.singularSecret = Setting("VEXA_ATTRIBUTION_SECRET");
    deployment.pubnubSubscriptionKey = Setting("VEXA_SUBSCRIPTION_KEY");
    deployment.battleConnectionKey = Setting("VEXA_BATTLE_KEY");
    deployment.helpDesk.POST_URL = Setting("VEXA_HELP_DESK_URL");
    // Without a list, the ids keep the values that the deployment began with.
    if (const std::string ids = Setting("VEXA_HELP_DESK_IDS"); !ids.empty())
        ReadHelpDeskIds(ids, deployment.helpDesk);
}

} // namespace

// The loop is built from the clock and the host, which the class declares before it. Members are
// made in the order of their declaration, so moving the loop up would hand it objects that don't
// exist yet.
DesktopGame::DesktopGame()
    : host({.buildNumber = Config::BuildNumber()}),
      loop({.clock = clock,
            .host = host,
            .resourceFolders = {SOURCE_FOLDER "/assets", BUILD_FOLDER "/assets"},
            .randomSeed = std::random_device()()}) {
    ReadSettings(deployment);
    const std::filesystem::path folder = host.Facts().persistentFolder, serverFolder = folder / "server";
    try {
        // The folder is claimed before the local server starts in it, so a second game with the
        // same data gets no server of its own.
        data.emplace(folder);
        if (host.DeviceToken().empty()) // on a disk that keeps nothing, each start would make another account
            WriteFile(folder / "device-id", host.Facts().uniqueId);
        if (deployment.serverUrl.empty())
            StartLocalServer(serverFolder);
        else
            deployment.withoutServer = "To play without it, start the game without VEXA_SERVER_URL.";
    } catch (const std::exception& error) {
        std::cerr << "Vexa can't start: " << error.what() << '\n';
        trouble.emplace(serverFolder, error);
    }
    // After trouble the server's address may still be empty. NameServices would throw on that, and
    // the player would never see the explanation.
    if (!trouble)
        NameServices();
    Scene::Load(VexaAppManager::scene);
}

/// Without addresses of their own, these belong to the same server, as all other addresses that it names.
void DesktopGame::NameServices() {
    // This holds for the local server's address too, because everything below is built on that
    // ending.
    if (!deployment.serverUrl.starts_with("http") || !deployment.serverUrl.ends_with("/api/"))
        throw VexaException("VEXA_SERVER_URL must be an http or https address that ends in /api/");
    if (deployment.helpDesk.POST_URL.empty())
        deployment.helpDesk.POST_URL = deployment.serverUrl + Local::HelpDeskPath;
    // The cut takes off as many characters as CallsPath has, without comparing them, so that path
    // must be as long as the ending checked above. The help desk's path, in contrast, is added to
    // the whole address, after /api/.
    const std::string origin = deployment.serverUrl.substr(0, deployment.serverUrl.size() - Local::CallsPath.size());
    if (deployment.collectorUrl.empty())
        deployment.collectorUrl = origin + Local::CollectorPath;
    if (deployment.attributionUrl.empty())
        deployment.attributionUrl = origin + Local::AttributionPath;
    if (deployment.channelUrl.empty())
        deployment.channelUrl = origin + std::string(Local::ChannelsPath);
}

void DesktopGame::StartLocalServer(const std::filesystem::path& folder) {
    // The key is settled before the server is made, since the server and the application must use
    // the same one. A key from the environment is kept.
    if (deployment.pubnubSubscriptionKey.empty())
        deployment.pubnubSubscriptionKey = "vx-ch-" + NewGuid();
    // The server's time comes from this object's clock through a captured pointer. The clock is
    // declared before the server and so outlives it, but the object must stay where it is in
    // memory.
    server.emplace(Local::LocalServer::Settings{.folder = folder,
                                                .content = BUILD_FOLDER "/content",
                                                .now = [this] { return clock.Utc(); },
                                                .subscribeKey = deployment.pubnubSubscriptionKey});
    // The address is known only once the server exists. NameServices then treats it like one from
    // the environment.
    deployment.serverUrl = server->ServerUrl();
}

} // namespace Quarrow::Vexa
