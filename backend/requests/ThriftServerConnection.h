// Makes the calls of IServerConnection through the request queue.
#pragma once

#include "app/core/BaseManager.h"
#include "backend/requests/BackendRequest.h"
#include "backend/requests/IServerConnection.h"

namespace Quarrow::Vexa::Server {

/// The component runs the routines that wait for the replies, so no callback runs after a restart.
class ThriftServerConnection : public BaseManager<>, public IServerConnection {
public:
    // For all the boards, onResponse gets null if the call brought none. The board it gets
    // otherwise is valid only during the callback.
    void RequestLeaderboardByPage(const std::string& leaderboardId, Config::LeaderboardViewType viewType,
                                  const std::string& pageId, LeaderboardCallback onResponse) override;
    void RequestLeaderboardByGamer(const std::string& leaderboardId, Config::LeaderboardViewType viewType,
                                   LeaderboardCallback onResponse) override;
    void RequestZentWinnersLeaderboard(Protocol::Leaderboard::LeaderboardRequestType requestType,
                                       LeaderboardCallback onResponse) override;
    void RequestZentWinnersLeaderboardById(const std::string& leaderboardId, LeaderboardCallback onResponse) override;
    void RequestMinimumLeaderboard(LeaderboardCallback onResponse) override;

    // Answers true if the server replied at all, even with a refusal, and false if neither a reply
    // nor an error came.
    void RequestUpdatePlayerPref(const Profile::PlayerPreferences& preferences, AnswerCallback onResponse) override;
    void RequestAddSoloGameResult(const std::string& gameSessionId, int score, int level, Instant start,
                                  SoloResultCallback onResponse) override;
    // A taken name is reported to onFail, any other refusal to onRefused with its reason.
    void RequestChangeName(const std::string& name, Action onSuccess, std::function<void(AuthError)> onFail,
                           std::function<void(Protocol::ErrorReason)> onRefused) override;
    // onDone runs when the call is over, whether or not it succeeded.
    void RequestUpdateRateUs(bool rate, bool maybeLater, bool dontRemindMe, Action onDone) override;

    // Starting this search stops a running one, also one of RequestVantorMatchMaking. Both
    // callbacks are called without a check, so neither may be empty.
    void RequestZentideMatchMaking(const std::string& eventId,
                                   const std::optional<Protocol::Common::GPSLocation>& location,
                                   MatchFoundCallback onFound, MatchFailedCallback onFail) override;
    void RequestVantorMatchMaking(MatchFoundCallback onFound, MatchFailedCallback onFail) override;
    // The stopped search calls neither onFound nor onFail, so the caller has to update its own
    // state.
    void CancelMatchMaking() override { search.Stop(); }

    void SendReaction(const std::string& eventId,
                      const std::vector<Protocol::Common::EmoticonMessage>& emoticons) override;
    void RequestUpdateLocation(const Protocol::Common::GPSLocation& location) override;
    void RequestGlobalTimeTravel(std::int64_t seconds) override;
    void RequestPlayerPoll(Action onDone) override;

    void RequestReadInboxMessage(const std::string& messageId, Action onDone) override;
    // Without messageIds no list is filled in. onDone gets true only if a reply came.
    void RequestBulkReadInboxMessages(const std::optional<std::vector<std::string>>& messageIds,
                                      AnswerCallback onDone) override;
    void RequestCompleteInboxForm(const std::string& messageId, Action onDone) override;

private:
    void FindMatch(BackendRequest start, MatchFoundCallback onFound, MatchFailedCallback onFail);
    // Takes everything by value, because the routine runs on after its caller has returned.
    Routine Search(BackendRequest start, MatchFoundCallback onFound, MatchFailedCallback onFail);

    // The one search that may run, shared by both kinds of match making.
    RoutineHandle search;
};

} // namespace Quarrow::Vexa::Server
