// The calls that screens, games and managers make to the backend:
//
//     App().ServerConnection()->RequestReadInboxMessage(id, [self = Ref(this)] { if (self) self->ShowAsRead(); });
#pragma once

#include "app/Names.h"
#include "base/Instant.h"

#include <optional>
#include <string>
#include <vector>

namespace VEXA::Config {
enum class LeaderboardViewType : std::int32_t;
}
namespace VEXA::Profile {
struct PlayerPreferences;
}
namespace VEXA::Protocol {
enum class ErrorReason : std::int32_t;
namespace Common {
struct EmoticonMessage;
struct GPSLocation;
} // namespace Common
namespace Game {
struct GameSoloAddResultResponse;
}
namespace Leaderboard {
enum class LeaderboardRequestType : std::int32_t;
struct LeaderboardFetchResponse;
} // namespace Leaderboard
namespace MatchMaker {
struct MatchMakerInfo;
struct MatchMakerZentideInfo;
} // namespace MatchMaker
} // namespace VEXA::Protocol

namespace Quarrow::Vexa::Server {

enum class AuthError { PlayerDisplay_AlreadyTaken };
enum class MatchMakingError {
    PlayerBanned,
    AlreadyStarted,
    RealtimeConnectionFailed,
    RealtimeAlreadyStarted,
    LocationChanged
};
enum class ZentError { PlayerBanned };

struct ZentDataFetchResponse {
    int playersCount = 0;
};

/// Every operation copies its arguments, queues its call and returns. Callbacks may be empty. They run in later frames,
/// in the order of the calls, when the profile contains what the call has changed. Only those whose failure shows no
/// popup may come before that of an earlier call which is tried again. The caller may no longer exist by then.
///
/// The queue handles failures (see ThriftServer). Unless a comment says otherwise, the callback runs only after a
/// success, however many retries that takes, or never if the game restarts or quits.
class IServerConnection {
public:
    using LeaderboardCallback = std::function<void(const Protocol::Leaderboard::LeaderboardFetchResponse*)>;
    using AnswerCallback = std::function<void(bool isAnswered)>;
    using SoloResultCallback = std::function<void(const Protocol::Game::GameSoloAddResultResponse*)>;

    // The leaderboards. A failure shows no popup, and the callback gets null.

    virtual void RequestLeaderboardByPage(const std::string& leaderboardId, Config::LeaderboardViewType viewType,
                                          const std::string& pageId, LeaderboardCallback onResponse) = 0;
    virtual void RequestLeaderboardByGamer(const std::string& leaderboardId, Config::LeaderboardViewType viewType,
                                           LeaderboardCallback onResponse) = 0;
    virtual void RequestZentWinnersLeaderboard(Protocol::Leaderboard::LeaderboardRequestType requestType,
                                               LeaderboardCallback onResponse) = 0;
    /// Requests one of the boards that a match has named. It is asked only once.
    virtual void RequestZentWinnersLeaderboardById(const std::string& leaderboardId,
                                                   LeaderboardCallback onResponse) = 0;
    /// Requests the head of the running season's leaderboard, in the global view, and the place of the player.
    virtual void RequestMinimumLeaderboard(LeaderboardCallback onResponse) = 0;

    /// A failure shows no popup. The callback learns whether the server has answered, be it with a refusal.
    virtual void RequestUpdatePlayerPref(const Profile::PlayerPreferences& preferences,
                                         AnswerCallback onResponse = {}) = 0;
    /// A failure shows no popup, and the callback gets null.
    virtual void RequestAddSoloGameResult(const std::string& gameSessionId, int score, int level, Instant start,
                                          SoloResultCallback onResponse = {}) = 0;
    /// Calls one of the three callbacks. `onRefused` is for every refusal except that the name is taken.
    virtual void RequestChangeName(const std::string& name, Action onSuccess, std::function<void(AuthError)> onFail,
                                   std::function<void(Protocol::ErrorReason)> onRefused = {}) = 0;
    /// A failure shows no popup, and the callback runs all the same.
    virtual void RequestUpdateRateUs(bool rate, bool maybeLater, bool dontRemindMe, Action onDone = {}) = 0;

    // The search for a game server. It ends in exactly one of the two callbacks, unless it is cancelled or a new search
    // takes its place.
    using MatchFoundCallback = std::function<void(const Protocol::MatchMaker::MatchMakerInfo&)>;
    using MatchFailedCallback = std::function<void(MatchMakingError)>;

    virtual void RequestZentideMatchMaking(const std::string& eventId,
                                           const std::optional<Protocol::Common::GPSLocation>& location,
                                           MatchFoundCallback onFound, MatchFailedCallback onFail) = 0;
    virtual void RequestVantorMatchMaking(MatchFoundCallback onFound, MatchFailedCallback onFail) = 0;
    virtual void CancelMatchMaking() = 0;
    /// Raised with what a live-tournament game has besides its server, before the search ends.
    Event<const Protocol::MatchMaker::MatchMakerZentideInfo&> OnZentideMatchInfo;

    /// A failure shows no popup.
    virtual void SendReaction(const std::string& eventId,
                              const std::vector<Protocol::Common::EmoticonMessage>& emoticons) = 0;
    virtual void RequestUpdateLocation(const Protocol::Common::GPSLocation& location) = 0;
    virtual void RequestGlobalTimeTravel(std::int64_t seconds) = 0;
    /// A failure shows no popup, and the callback runs all the same.
    virtual void RequestPlayerPoll(Action onDone = {}) = 0;

    /// A failure shows no popup, and the callback runs all the same.
    virtual void RequestReadInboxMessage(const std::string& messageId, Action onDone = {}) = 0;
    /// Without a list, the backend marks all messages as read. A failure shows no popup.
    virtual void RequestBulkReadInboxMessages(const std::optional<std::vector<std::string>>& messageIds,
                                              AnswerCallback onDone = {}) = 0;
    virtual void RequestCompleteInboxForm(const std::string& messageId, Action onDone = {}) = 0;

protected:
    ~IServerConnection() = default;
};

} // namespace Quarrow::Vexa::Server
