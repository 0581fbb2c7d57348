/*
 * Puts the local server together and gives its owner the controls. Requests come from the HTTP
 * server through the switchboard, which applies the injected faults, to Parts::Serve, which hands
 * them to the backend or to a source of content. Matches and cups store their results through
 * functions that InWorld wraps. The world is shared by all of these, so the methods here that read
 * or change it first take the mutex in Parts.
 */
#include "server/LocalServer.h"

#include "base/Exception.h"
#include "config/DateTimes.h"
#include "server/Backend.h"
#include "server/Collector.h"
#include "server/Disk.h"
#include "server/HelpDesk.h"
#include "server/Matches.h"
#include "server/Secrets.h"
#include "server/battle/BattleResults.h"
#include "server/content/Bundles.h"
#include "server/content/Feeds.h"
#include "server/content/FirstMessages.h"
#include "server/content/Pages.h"
#include "server/content/VideoFiles.h"
#include "server/cup/Channels.h"
#include "server/cup/CupResults.h"
#include "server/cup/Prizes.h"
#include "server/links/GameServer.h"
#include "server/storage/Tables.h"
#include "server/web/HttpServer.h"
#include "server/web/Switchboard.h"

namespace Quarrow::Local {

namespace {

// The steady clock doesn't jump when the machine's date is set.
Ticks MachineTime() {
    return std::chrono::duration_cast<Ticks>(std::chrono::steady_clock::now().time_since_epoch());
}

} // namespace

// The members are built in the order of their declaration, and that order counts. The folder is
// claimed before the database in it is opened, and the HTTP server has its port before the
// configuration needs its origin. The game server comes last, and so is destroyed first.
struct LocalServer::Parts {
    // Some settings are moved into members here, so the functions that get the settings later may
    // only use the others, such as the address, the port and the bots. The backend has its debug
    // calls only at the default address.
    explicit Parts(Settings settings)
        : subscribeKey(std::move(settings.subscribeKey)),
          folder(std::move(settings.folder)),
          content(std::move(settings.content)),
          pages(content),
          bundles(content),
          claim(folder),
          http(settings.address, settings.port),
          elapsed(settings.elapsed ? std::move(settings.elapsed) : MachineTime),
          world{std::move(settings.now), Configuration(content / "config.bin", http.Origin()),
                Database(folder / "vexa.db", Tables)},
          backend(world, matchmaker, cups, settings.address == Settings{}.address),
          matches(matchmaker, SettingsOfMatches(settings), SettingsOfCups()),
          gameServer(OpenGameServer(settings)) {
        world.firstMessages = FirstMessagesIn(content);
        // The port is known only now, since OpenGameServer may have had to fall back to another.
        matchmaker.OpenServer(settings.address, gameServer.Port());
    }

    /// Makes a function that calls this one with the world before its own arguments, under the world's lock.
    template <class Function>
    auto InWorld(Function function) {
        // The result holds a pointer to these parts and must not outlive them. The mutex isn't
        // recursive, so code that already holds it must not call such a function.
        return [this, function](auto&&... arguments) {
            const std::lock_guard lock(mutex);
            return function(world, arguments...);
        };
    }

    /// Next to a fixed port, the matches have one that is the same after a restart. There, players who have waited in a
    /// lobby learn that it is gone.
    Local::GameServer OpenGameServer(const Settings& settings) {
        // Port 8080 gives the matches 18080. The highest port with such a partner is 55535; from
        // 55536 on the sum would pass the last port.
        constexpr int distance = 10'000, lastPort = 65'535;
        try {
            if (settings.port > 0 && settings.port + distance <= lastPort)
                return Local::GameServer(settings.address, settings.port + distance, elapsed, matches);
        } catch (const Exception&) { // somebody else has it
        }
        return Local::GameServer(settings.address, 0, elapsed, matches);
    }

    // The matches get functions instead of values for what can change while they run. The
    // configuration and the refusal are read without the world's lock; only the two that store
    // results take it.
    MatchSettings SettingsOfMatches(const Settings& settings) {
        MatchSettings own{.bots = settings.bots,
                          .lobbyTime = settings.lobbyTime,
                          .elapsed = elapsed,
                          .now = world.clock,
                          .config = [this] { return world.configuration.SharedData(); },
                          .storePlayerResults = InWorld(ApplyPlayerResults),
                          .storeGameResult = InWorld(ApplyGameResult),
                          .storing = std::launch::async | std::launch::deferred, // the second in want of a thread
                          .refusal = [this] { return refusal.load(); },
                          .onReplay =
                              [this](const std::string& gamerId, Vexa::Engine::DravixEngine& replay) {
                                  // Held during the whole call, so WatchReplays waits until a
                                  // running watcher has returned. A watcher must not call
                                  // WatchReplays itself.
                                  const std::lock_guard lock(watcherMutex);
                                  if (watchReplay)
                                      watchReplay(gamerId, replay);
                              }};
        // Copied into the function, because the settings are gone when the matches begin. With a
        // given seed, each request for one gets the same.
        if (settings.battleSeed)
            own.seed = [seed = *settings.battleSeed] { return seed; };
        return own;
    }

    CupSettings SettingsOfCups() {
        return {.cups = cups,
                .serverTime = [this] { return world.Now(); },
                .handOutPrizes = InWorld(HandOutPrizes),
                .storeResults = InWorld(ApplyCupResults)};
    }

    // The first match wins, and the order also decides about the lock. What comes before it, such
    // as uploads, videos, bundles and pages, can take long without holding up the calls.
    Reply Serve(const Request& request) {
        if (request.method == "POST" && (request.path == CollectorPath || request.path == AttributionPath))
            return (request.path == CollectorPath ? Collect : CollectMilestone)(request.body, collected);
        if (request.method == "GET" && IsVideoFile(request.path))
            return VideoFile(request.path, content / "videos");
        // Bundles are looked up by their whole url, hence the origin before the path.
        if (request.method == "GET")
            if (const auto bundle = bundles.At(http.Origin() + request.path, *world.configuration.SharedData()))
                return *bundle;
        if (request.method == "GET" && request.path.starts_with(ChannelsPath))
            return ReadChannel(request, subscribeKey, cups);
        if (request.method == "GET")
            if (auto page = pages.At(request)) {
                world.configuration.PointHere(page->body);
                return *page;
            }
        // From here on one request is served at a time, which Backend relies on. What reads or
        // changes accounts, standings or the database belongs below this line.
        const std::lock_guard lock(mutex);
        // The url of the help desk lies under that of the calls, so its path is tested ahead of
        // them.
        if (request.method == "POST" && request.path == HelpDeskPath)
            return TakeTicket(request.body, world.Now(), world.database);
        if (request.IsCall())
            return backend.Serve(request);
        // The bytes need the lock because ChangeConfig can replace them.
        if (request.method == "GET" && request.path == ConfigPath)
            return {200, {{"Content-Type", "application/octet-stream"}}, world.configuration.Bytes()};
        if (request.method == "GET" && request.path.starts_with(FeedsPath))
            return Feed(request.path, content, http.Origin());
        return TextReply(404, "Not found");
    }

    // An empty id means the player who signed in last. The caller must hold the mutex, also while
    // it uses the reference.
    const Account& AccountOf(const std::string& gamerId) const {
        if (const Account* account = world.accounts.Find(gamerId.empty() ? world.lastSignedIn : gamerId))
            return *account;
        throw Exception("The server knows no such player");
    }

    // The points count for the season at the server's present time. Like AccountOf, this leaves
    // locking to the caller.
    void AddPoints(int points, const Account& account) {
        world.standings.Add(SeasonAt(world.configuration.Data(), world.Now()), account, points);
    }

    const std::string subscribeKey;
    const std::filesystem::path folder, content;
    const Pages pages;
    const Bundles bundles;
    const FolderClaim claim; // two servers would write over each other's changes
    HttpServer http;
    Switchboard switchboard;
    std::function<Ticks()> elapsed;
    Matchmaker matchmaker{elapsed};
    Cups cups;
    // Atomic, because the matches read it without a lock.
    std::atomic<std::optional<RealTime::RealTimeErrorReason>> refusal{};
    std::mutex watcherMutex;
    ReplayWatcher watchReplay;
    // This has a mutex of its own, so uploads and calls don't wait for each other.
    CollectorFiles collected{folder};
    std::mutex mutex; // for the world and what it consists of
    World world;
    Backend backend;
    Matches matches;
    Local::GameServer gameServer; // whose thread uses all of the above
};

// Listening begins only when all parts exist, since requests use them at once and from other
// threads.
LocalServer::LocalServer(Settings settings) : parts(std::make_unique<Parts>(std::move(settings))) {
    SetListening(true);
}

// Stopping waits for the running handlers, which use the parts, so it must come before these are
// destroyed.
LocalServer::~LocalServer() {
    SetListening(false);
}

// The switchboard learns of the closing first, because Stop then waits for handlers that may still
// be inside it. Calling this twice with the same value doesn't start a second listener. The port
// stays reserved in between, so the origin is the same afterwards.
void LocalServer::SetListening(bool listens) {
    parts->switchboard.SetClosed(!listens);
    parts->gameServer.SetListening(listens);
    if (!listens)
        parts->http.Stop();
    else if (!parts->http.IsListening())
        parts->http.Listen([&own = *parts](const Request& request) {
            // Serve is passed on as a function, so that a fault can answer in its place.
            return own.switchboard.Pass(request, std::bind_front(&Parts::Serve, &own));
        });
}

GameServer& LocalServer::GameServer() const {
    return parts->gameServer;
}

void LocalServer::RefusePlayers(std::optional<RealTime::RealTimeErrorReason> reason) {
    parts->refusal = reason;
}

void LocalServer::WatchReplays(ReplayWatcher watcher) {
    const std::lock_guard lock(parts->watcherMutex);
    parts->watchReplay = std::move(watcher);
}

std::string LocalServer::Origin() const {
    return parts->http.Origin();
}

std::string LocalServer::ServerUrl() const {
    return Origin().append(CallsPath);
}

std::string LocalServer::CollectorUrl() const {
    return Origin() + CollectorPath;
}

std::string LocalServer::AttributionUrl() const {
    return Origin() + AttributionPath;
}

std::string LocalServer::HelpDeskUrl() const {
    return ServerUrl() + HelpDeskPath;
}

std::string LocalServer::ChannelUrl() const {
    return Origin().append(ChannelsPath);
}

const std::string& LocalServer::SubscribeKey() const {
    return parts->subscribeKey;
}

// Locked because a change of the configuration also changes the version in its url.
std::string LocalServer::ConfigUrl() const {
    const std::lock_guard lock(parts->mutex);
    return parts->world.configuration.Url();
}

int LocalServer::ConfigVersion() const {
    const std::lock_guard lock(parts->mutex);
    return parts->world.configuration.Version();
}

void LocalServer::Inject(Fault fault, Target target) {
    parts->switchboard.Inject(std::move(fault), std::move(target));
}

void LocalServer::ClearFaults() {
    parts->switchboard.ClearFaults();
}

// Takes no lock of the world, so held replies can be let go while a call is being served.
void LocalServer::Release() {
    parts->switchboard.Release();
}

int LocalServer::HeldReplies() const {
    return parts->switchboard.HeldReplies();
}

// A url of another origin is never held. Otherwise the origin is cut off and the rest brought into
// the form of a request's path; the request made up for this has no method.
bool LocalServer::Holds(const std::string& url, const Headers& headers) const {
    const std::string origin = Origin();
    return url.starts_with(origin) && parts->switchboard.Holds({"", PathOf(url.substr(origin.size())), headers});
}

void LocalServer::ExpireSessions() {
    const std::lock_guard lock(parts->mutex);
    parts->world.sessions.ExpireAll();
}

// The edit runs under the lock, so it must not call methods of this class that take it, such as
// ConfigVersion. Even an empty edit makes a new version.
void LocalServer::ChangeConfig(const std::function<void(Config::Data&)>& edit) {
    const std::lock_guard lock(parts->mutex);
    parts->world.configuration.Change(edit);
}

// Returns a copy, which can be used after the lock is released.
Profile::Player LocalServer::Player(const std::string& gamerId) const {
    const std::lock_guard lock(parts->mutex);
    return parts->AccountOf(gamerId).profile;
}

// Goes through Accounts::Edit, so the revision rises and clients get the change with the reply to
// their next call. The edit runs under the lock, as in ChangeConfig.
void LocalServer::EditPlayer(const PlayerEdit& edit, const std::string& gamerId) {
    const std::lock_guard lock(parts->mutex);
    parts->world.accounts.Edit(parts->AccountOf(gamerId), [&](Account& account) { edit(account.profile); });
}

void LocalServer::EditNewPlayers(PlayerEdit edit) {
    const std::lock_guard lock(parts->mutex);
    parts->world.editNewPlayer = std::move(edit);
}

std::string LocalServer::AddPlayer(const std::string& name, int points) {
    const std::lock_guard lock(parts->mutex);
    World& world = parts->world;
    Account account = NewAccount(world.configuration.Data(), Config::FromDateTime(world.Now()));
    account.profile.basicInfo->name = name;
    // The account needs a device, so it gets a random token. That isn't handed out, and only the
    // gamer id leads to the player from here on.
    const Account& added = world.accounts.Add(RandomHex(16), std::move(account));
    // With 0 points or fewer, nothing is entered in the standings.
    if (points > 0)
        parts->AddPoints(points, added);
    return added.GamerId();
}

// Unlike AddPlayer, this passes on zero and negative points too.
void LocalServer::AddPoints(int points, const std::string& gamerId) {
    const std::lock_guard lock(parts->mutex);
    parts->AddPoints(points, parts->AccountOf(gamerId));
}

std::vector<Request> LocalServer::Requests(const std::string& path) const {
    return parts->switchboard.Requests(path);
}

void LocalServer::RecordRequests() {
    parts->switchboard.Record(mostRequests);
}

} // namespace Quarrow::Local
