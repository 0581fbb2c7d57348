// What the players of cups are told outside their games: the news on the lobby's channel, and the leaderboards. The
// backend's calls ask for it, and the matches report it. A cup is one repetition of a configured tournament.
#pragma once

#include "base/Instant.h"
#include "protocol/protocol_common.h"
#include "protocol/protocol_leaderboard.h"
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_realtime.h"
#include "server/Names.h"

#include <deque>
#include <map>
#include <memory>
#include <mutex>

namespace Quarrow::Local {

struct Cup {
    std::string gameSessionId;
    std::shared_ptr<const Config::Data> config; // as it was when the first player came
    Config::ZentideEvent event;
    std::int32_t repetition = 0;
    Instant lobbyOpens, gameStarts; // on the clock that the server tells its clients
};

/// Its methods may be called from any thread, and never wait for anything but each other.
class Cups {
public:
    using Row = Protocol::Leaderboard::LeaderboardPositionInfo;
    using Rows = std::vector<Row>;
    using Board = Protocol::Leaderboard::LeaderboardFetchResponse;
    using Reactions = std::vector<Protocol::Common::EmoticonMessage>;

    // For the players

    /// The cup of this repetition, which the first player opens. After a new configuration there is another one, and
    /// likewise after its game has started, if the clock goes back to the lobby.
    Cup Open(std::shared_ptr<const Config::Data> config, const Config::ZentideEvent& event, std::int32_t repetition,
             Instant lobbyOpens);
    /// Notes that the player has come to this cup, and returns what a ticket tells besides the game server. `card` is
    /// what others see of the player.
    Protocol::MatchMaker::MatchMakerZentideInfo Enter(const Cup& cup, const Row& card);
    /// The news since the cursor, as the channel sends them. Empty when the key isn't for this channel.
    std::optional<std::string> News(const std::string& channel, const std::string& key, std::int64_t cursor);
    /// Passes the reactions on to the others in the lobby of this tournament that the player has entered.
    void React(const std::string& gamerId, const std::string& eventId, const Reactions& reactions);
    /// The leaderboard with this id, or none if it is unknown.
    std::optional<Board> BoardFor(const std::string& gamerId, const std::string& boardId);

    // For the matches

    /// The cup with this game session, unless its game has started.
    std::optional<Cup> FindLobby(const std::string& gameSessionId);
    void ReactInLobby(const std::string& gameSessionId, const Reactions& reactions);
    /// The game has started.
    void Start(const std::string& gameSessionId);
    Protocol::RealTime::ZentidePushStatsResponse PushStats(const Protocol::RealTime::ZentidePushStatsRequest& stats);
    /// The cup is over, and its leaderboards are closed. Takes the results of all who have played, and returns them in
    /// their order, those who have won first.
    Rows Close(const Protocol::RealTime::UpdatePlayerResultRequest& results);

private:
    struct Reader {
        std::string gamerId, city;
        std::optional<std::int64_t> latest{}; // the number of the last bulletin when the reader last asked
    };
    struct Counts {
        std::int32_t active = 0, initial = 0;
    };
    /// What has happened since the message before.
    struct Bulletin {
        Counts world;
        std::map<std::string, Counts> cities;
        Reactions reactions;
        std::vector<Protocol::Common::LobbySocialInfo> arrivals, leaders;
        std::string presence{}; // a line that tells how many read the channel, if that has changed
    };
    struct Run {
        Cup cup;
        std::map<std::string, Reader> readers{}; // by their keys
        std::map<std::string, Row> cards{};      // of all who took part, by their ids
        std::int32_t reactions = 0;              // all in this lobby
        Bulletin next{};
        std::deque<Bulletin> bulletins{};
        std::int64_t lastBulletin = 0; // its number
        std::ptrdiff_t presentReaders = 0;
        bool hasStarted = false, isClosed = false;
        std::string home{}; // where the first player lives
        Rows winners{};
    };

    Run* RunOf(const std::string& gameSessionId);
    static const Row& CardOf(const std::string& playerId, Run& run);
    static void Add(const Reactions& reactions, bool arePersons, Run& run);
    static std::string CountReaders(Run& run);
    static std::string MessageFor(const Reader& reader, const Bulletin& bulletin, bool withBursts);

    std::mutex mutex;     // for all that follows
    std::deque<Run> runs; // the latest comes last
};

/// What a player sees of a closed leaderboard: the players of this city, or all of them.
Cups::Board BoardOf(const Cups::Rows& winners, const std::string& gamerId, const std::optional<std::string>& city);

} // namespace Quarrow::Local
