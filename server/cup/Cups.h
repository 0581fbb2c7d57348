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
#include <set>

namespace Quarrow::Local {

struct Cup {
    std::string gameSessionId;
    Config::ZentideEvent event;
    std::int32_t repetition = 0;
    Instant lobbyOpens, gameStarts; // on the clock that the server tells its clients
};

/// Its methods may be called from any thread, and never wait for anything but each other.
class Cups {
public:
    using Row = Protocol::Leaderboard::LeaderboardPositionInfo;
    using Board = Protocol::Leaderboard::LeaderboardFetchResponse;

    // For the players

    /// Notes that the player has come to this cup, and returns what a ticket tells besides the game server. `card` is
    /// what others see of the player.
    Protocol::MatchMaker::MatchMakerZentideInfo Enter(const Cup& cup, const Row& card);
    /// The cup of this repetition, which the first player opens.
    Cup Open(const Config::ZentideEvent& event, std::int32_t repetition, Instant lobbyOpens);
    /// The news since the cursor, as the channel sends them. Empty when the key isn't for this channel.
    std::optional<std::string> News(const std::string& channel, const std::string& key, std::int64_t cursor);
    /// Adds the player's reactions to the present lobby of this tournament.
    void React(const std::string& eventId, const std::vector<Protocol::Common::EmoticonMessage>& reactions, int most);
    /// The leaderboard with this id, or the last one of this kind without an id.
    Board BoardFor(const std::string& gamerId, const std::string& boardId, bool isLocal, const std::string& city);

    // For the matches

    std::optional<Cup> Find(const std::string& gameSessionId);
    Protocol::RealTime::ZentidePushStatsResponse PushStats(const Protocol::RealTime::ZentidePushStatsRequest& stats,
                                                           const Config::Data& config, bool isLobby);
    /// The cup is over. The rows are those of the survivors, the best first.
    void Close(const std::string& gameSessionId, std::vector<Row> rows);

private:
    struct Reader {
        std::string gamerId, city;
    };
    struct Counts {
        std::int32_t active = 0, initial = 0;
    };
    /// What has happened since the message before.
    struct Bulletin {
        Counts world;
        std::map<std::string, Counts> cities;
        std::vector<Protocol::Common::EmoticonMessage> reactions;
        std::vector<Protocol::Common::LobbySocialInfo> arrivals, leaders;
    };
    struct Run {
        Cup cup;
        std::map<std::string, Reader> readers; // by their keys
        std::map<std::string, Row> cards;      // of all who took part, by their ids
        std::map<std::string, int> reactions;  // the totals, by emoticon
        Bulletin next;
        std::deque<Bulletin> bulletins;
        std::int64_t lastBulletin = 0; // its number
        bool isClosed = false;
        std::vector<Row> board;
    };

    Run* RunOf(const std::string& gameSessionId);
    static std::string MessageFor(const Reader& reader, const Bulletin& bulletin, bool withBursts);

    std::mutex mutex;     // for all that follows
    std::deque<Run> runs; // the latest comes last
};

} // namespace Quarrow::Local
