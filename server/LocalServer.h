// Stands in for the game's servers on this machine: for a first start, for tests and for development.
//
//     server.Inject(Fault::Refusal(ErrorReason::RenewSessionToken), {"player/poll", 1});
//     server.Inject(Fault::Status(404), {ConfigPath});
#pragma once

#include "base/Instant.h"
#include "server/web/Fault.h"

#include <filesystem>
#include <memory>
#include <vector>

namespace VEXA::Protocol::RealTime {
enum class RealTimeErrorReason : std::int32_t;
}

namespace Quarrow::Vexa::Engine {
class DravixEngine;
}

namespace Quarrow::Local {

class GameServer;

/// The server runs on threads of its own for as long as it lives. Its methods may be called at any time, but from one
/// thread only. Functions that are passed to them must not call them.
///
/// A new player has the name " ", the theme "Base", the region "world" and two unread messages. The very first has the
/// avatar "fox".
class LocalServer {
public:
    struct Settings {
        std::filesystem::path folder; // for the data that it keeps between starts
        /// What it has for clients: the configuration "config.bin", and the folders "bundles", "videos", "pages" and
        /// "messages". The folder "films" describes the videos.
        std::filesystem::path content;
        std::function<Instant()> now; // called on the server's threads
        int port = 0;                 // 0 for any free port
        /// To listen on, and to name to clients: an IPv4 address in numbers. With any other than this one, the debug
        /// calls are refused.
        std::string address = "127.0.0.1";
        /// The most bots that fill the lobby of a battle. With none, its countdown starts when a second player comes.
        int bots = 99;
        std::chrono::milliseconds lobbyTime{10'000};
        /// Readers of a cup's channel need it besides their own key. Empty for none.
        std::string subscribeKey{};
        /// From which all that is random in a battle follows. None for another one in each battle.
        std::optional<std::int32_t> battleSeed{};
        /// A clock that never goes back, for all that takes time in a battle. Empty for the machine's own.
        std::function<Ticks()> elapsed{};
    };
    using PlayerEdit = std::function<void(VEXA::Profile::Player&)>;

    /// Throws when it can't listen, can't read the configuration, or can't lock the folder.
    explicit LocalServer(Settings settings);
    ~LocalServer();

    /// The beginning of all its URLs, such as "http://127.0.0.1:8080".
    std::string Origin() const;
    /// The URL of the backend, which ends in "api/".
    std::string ServerUrl() const;
    std::string CollectorUrl() const;
    std::string AttributionUrl() const;
    std::string HelpDeskUrl() const;
    /// The beginning of the URLs of the channels.
    std::string ChannelUrl() const;
    const std::string& SubscribeKey() const;
    /// The URL and the version of the present configuration, which replies tell the client.
    std::string ConfigUrl() const;
    int ConfigVersion() const;

    // Faults

    /// Adds a fault. If several faults affect a request, only the oldest is used, so they form a sequence.
    void Inject(Fault fault, Target target = {});
    /// Removes all faults. Replies that are held back stay so.
    void ClearFaults();
    /// Sends the replies that are held back. A stall that isn't used up goes on to hold back later replies.
    void Release();
    int HeldReplies() const;
    /// Whether the reply to the request with this URL and these headers is held back. Stage::isStalled uses it. Only
    /// calls can be told apart by their headers: while a download is held back, all downloads from its path count as
    /// held back.
    bool Holds(const std::string& url, const Headers& headers) const;
    /// Switches the server off and on. While it is off, it refuses connections and cuts off the replies that are held
    /// back. It keeps its port.
    void SetListening(bool listens);
    /// Ends all sessions. Calls with their tokens are refused with RenewSessionToken.
    void ExpireSessions();

    /// Lets in nobody who comes to a battle, for this reason, until there is none.
    void RefusePlayers(std::optional<VEXA::Protocol::RealTime::RealTimeErrorReason> reason);
    using ReplayWatcher = std::function<void(const std::string& gamerId, Vexa::Engine::DravixEngine& replay)>;
    /// From now on, hands over each engine that will replay a player's battle, before its first step. It is gone soon
    /// after the game. The watcher, and those who subscribe to the engine, are called on a thread of the server.
    void WatchReplays(ReplayWatcher watcher);
    /// Has the switches for the links of battles.
    Local::GameServer& GameServer() const;

    // The data that it serves

    /// Changes the configuration. From now on, replies name the next version and its URL.
    void ChangeConfig(const std::function<void(VEXA::Config::Data&)>& edit = {});
    /// The profile of a player, or of the one who signed in last if there is no id. Throws when there is no such
    /// player.
    VEXA::Profile::Player Player(const std::string& gamerId = {}) const;
    /// Changes a player's profile. The next reply to that player contains the changed parts.
    void EditPlayer(const PlayerEdit& edit, const std::string& gamerId = {});
    /// From now on, changes the profile of everybody who signs in for the first time.
    void EditNewPlayers(PlayerEdit edit);
    /// Adds another player, who owns this name from now on and has these points in the season. Returns the id.
    std::string AddPlayer(const std::string& name, int points = 0);
    /// Gives a player points in the season, as a battle does.
    void AddPoints(int points, const std::string& gamerId = {});

    // The requests that it has received

    static constexpr std::size_t mostRequests = 256;
    /// The latest requests since RecordRequests, oldest first: all of them, or those for one path. They include
    /// requests that a fault affected. Nothing is recorded before, because requests contain the players' secrets.
    std::vector<Request> Requests(const std::string& path = {}) const;
    /// Starts to record the requests, and drops an earlier record.
    void RecordRequests();

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace Quarrow::Local
