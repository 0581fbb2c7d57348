// Stands in for the game's servers, on this machine alone: for a first start, for tests and for development.
//
//     server.Inject(Fault::Refusal(ErrorReason::RenewSessionToken), {"player/poll", 1});
//     server.Inject(Fault::Status(404), {ConfigPath});
#pragma once

#include "base/Instant.h"
#include "server/Fault.h"

#include <filesystem>
#include <memory>
#include <vector>

namespace Quarrow::Local {

/// Serves from threads of its own for as long as it lives. Its methods are for one other thread, at any time; the
/// functions that they take must not call them in turn.
///
/// A new player has the name " ", the theme "Base", the avatar "fox" and the region "world".
class LocalServer {
public:
    struct Settings {
        std::filesystem::path folder; // for what it keeps from one start to the next
        std::filesystem::path configFile;
        std::function<Instant()> now; // called from its threads
        int port = 0;                 // 0 for any that is free
    };
    using PlayerEdit = std::function<void(VEXA::Profile::Player&)>;

    /// Throws when it can't listen, can't read the configuration, or can't have the folder to itself.
    explicit LocalServer(Settings settings);
    ~LocalServer();

    /// Ends in "api/".
    std::string ServerUrl() const;
    std::string CollectorUrl() const;
    /// Of the configuration that replies name now.
    std::string ConfigUrl() const;
    int ConfigVersion() const;

    // Faults

    /// Of the faults that aim at a request, the oldest strikes: so they make a sequence.
    void Inject(Fault fault, Target target = {});
    /// Replies that are held stay so.
    void ClearFaults();
    /// Sends the replies that are held. A stall that isn't used up goes on holding those that follow.
    void Release();
    int HeldReplies() const;
    /// Whether the reply to the request with this address and these headers is held, for Stage::isStalled.
    /// Only calls can be told from one another: while a download is held, all for its path count as held.
    bool Holds(const std::string& url, const Headers& headers) const;
    /// While it is off, connections are refused; held replies are cut off. It comes back on the same port.
    void SetListening(bool listens);
    /// Calls with the tokens given out so far are refused with RenewSessionToken.
    void ExpireSessions();

    // What it serves

    /// Replies name another address and the next version from now on, with this change to the present configuration.
    void ChangeConfig(const std::function<void(VEXA::Config::Data&)>& edit = {});
    /// All that is kept of a player; without an id, of the one who signed in last. Throws when there is none.
    VEXA::Profile::Player Player(const std::string& gamerId = {}) const;
    /// The next reply to that player brings the parts that have changed.
    void EditPlayer(const PlayerEdit& edit, const std::string& gamerId = {});
    /// For those who sign in for the first time from now on.
    void EditNewPlayers(PlayerEdit edit);
    /// Somebody else, whose name is taken from now on; with a score, of a solo game just played. Returns the id.
    std::string AddPlayer(const std::string& name, std::optional<int> soloScore = {});

    // What it has received

    static constexpr std::size_t mostRequests = 256;
    /// The latest requests, oldest first, also those that a fault struck: all, or those for one path. Only what came
    /// since RecordRequests, because they hold the players' secrets.
    std::vector<Request> Requests(const std::string& path = {}) const;
    /// Begins the record, or begins it anew.
    void RecordRequests();

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace Quarrow::Local
