#include "server/LocalServer.h"

#include "base/Exception.h"
#include "config/DateTimes.h"
#include "server/Backend.h"
#include "server/Collector.h"
#include "server/Disk.h"
#include "server/Feeds.h"
#include "server/HttpServer.h"
#include "server/Secrets.h"
#include "server/Switchboard.h"

namespace Quarrow::Local {

namespace {

Ticks MachineTime() {
    return std::chrono::duration_cast<Ticks>(std::chrono::steady_clock::now().time_since_epoch());
}

} // namespace

struct LocalServer::Parts {
    explicit Parts(Settings settings)
        : folder(std::move(settings.folder)),
          claim(folder),
          http(settings.port),
          matchmaker(settings.elapsed ? std::move(settings.elapsed) : MachineTime),
          world{std::move(settings.now), Configuration(settings.configFile, http.Origin()), matchmaker,
                Accounts(folder / "players")} {}

    Reply Serve(const Request& request) {
        const std::lock_guard lock(mutex);
        if (request.IsCall())
            return backend.Serve(request);
        if (request.method == "GET" && request.path == ConfigPath)
            return {200, {{"Content-Type", "application/octet-stream"}}, world.configuration.Bytes()};
        if (request.method == "GET" && request.path.starts_with(FeedsPath))
            return Feed(request.path);
        if (request.method == "POST" && request.path == CollectorPath)
            return Collect(request.body, folder);
        return TextReply(404, "Not found");
    }

    const Account& AccountOf(const std::string& gamerId) const {
        if (const Account* account = world.accounts.Find(gamerId.empty() ? world.lastSignedIn : gamerId))
            return *account;
        throw Exception("The server knows no such player");
    }

    const std::filesystem::path folder;
    const FolderClaim claim; // two servers would write over each other's changes
    HttpServer http;
    Switchboard switchboard;
    Matchmaker matchmaker;
    std::mutex mutex; // for what follows, and for the files
    World world;
    Backend backend{world};
};

LocalServer::LocalServer(Settings settings) : parts(std::make_unique<Parts>(std::move(settings))) {
    SetListening(true);
}

LocalServer::~LocalServer() {
    SetListening(false);
}

void LocalServer::SetListening(bool listens) {
    parts->switchboard.SetClosed(!listens);
    if (!listens)
        parts->http.Stop();
    else if (!parts->http.IsListening())
        parts->http.Listen([&own = *parts](const Request& request) {
            return own.switchboard.Pass(request, std::bind_front(&Parts::Serve, &own));
        });
}

std::string LocalServer::ServerUrl() const {
    return parts->http.Origin().append(CallsPath);
}

std::string LocalServer::CollectorUrl() const {
    return parts->http.Origin() + CollectorPath;
}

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

void LocalServer::Release() {
    parts->switchboard.Release();
}

int LocalServer::HeldReplies() const {
    return parts->switchboard.HeldReplies();
}

bool LocalServer::Holds(const std::string& url, const Headers& headers) const {
    const std::string origin = parts->http.Origin();
    return url.starts_with(origin) && parts->switchboard.Holds({"", PathOf(url.substr(origin.size())), headers});
}

void LocalServer::ExpireSessions() {
    const std::lock_guard lock(parts->mutex);
    parts->world.sessions.ExpireAll();
}

void LocalServer::ChangeConfig(const std::function<void(Config::Data&)>& edit) {
    const std::lock_guard lock(parts->mutex);
    parts->world.configuration.Change(edit);
}

Profile::Player LocalServer::Player(const std::string& gamerId) const {
    const std::lock_guard lock(parts->mutex);
    return parts->AccountOf(gamerId).profile;
}

void LocalServer::EditPlayer(const PlayerEdit& edit, const std::string& gamerId) {
    const std::lock_guard lock(parts->mutex);
    parts->world.accounts.Edit(parts->AccountOf(gamerId), [&](Account& account) { edit(account.profile); });
}

void LocalServer::EditNewPlayers(PlayerEdit edit) {
    const std::lock_guard lock(parts->mutex);
    parts->world.editNewPlayer = std::move(edit);
}

std::string LocalServer::AddPlayer(const std::string& name, std::optional<int> soloScore) {
    const std::lock_guard lock(parts->mutex);
    World& world = parts->world;
    const Config::DateTimeUTC now = Config::FromDateTime(world.Now());
    Account account = NewAccount(world.configuration.Data(), now);
    account.profile.basicInfo->name = name;
    if (soloScore)
        account.Add({RandomHex(8), *soloScore, 1, now.epochSeconds});
    return world.accounts.Add(RandomHex(16), std::move(account)).GamerId();
}

std::vector<Request> LocalServer::Requests(const std::string& path) const {
    return parts->switchboard.Requests(path);
}

void LocalServer::RecordRequests() {
    parts->switchboard.Record(mostRequests);
}

} // namespace Quarrow::Local
