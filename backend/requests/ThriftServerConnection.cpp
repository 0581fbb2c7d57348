/*
 * Turns each request of the game into a backend call and passes the outcome to the caller's
 * callback. A method fills a BackendRequest, queues it with the type of the expected reply, and
 * starts a routine that waits and then calls back, so nothing here blocks. Reactions, the location
 * and the global time travel are queued without anyone waiting for their replies. Match making
 * takes several calls in a row: one routine first asks for a placement and then polls it, and its
 * handle is the state that a new search or a cancellation uses to stop it.
 */
#include "backend/requests/ThriftServerConnection.h"

#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/requests/ThriftServer.h"
#include "config/DateTimes.h"
#include "config/VantorSeasons.h"
#include "protocol/protocol.h"
#include "protocol/protocol_debug.h"
#include "protocol/protocol_game.h"
#include "protocol/protocol_leaderboard.h"
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"

#include <climits>

namespace Quarrow::Vexa::Server {

using namespace Protocol;
using namespace Protocol::Debug;
using namespace Protocol::Game;
using namespace Protocol::Leaderboard;
using namespace Protocol::MatchMaker;
using namespace Protocol::Zentide;

namespace {

const Registered<ThriftServerConnection> registeredThriftServerConnection;

// Callers must name Reply, as a BackendRequest doesn't tell which type its answer has.
template <class Reply>
BackendResponse<Reply> Queue(BackendRequest request) {
    return App().ThriftServer()->QueueRequest<Reply>(std::move(request));
}

// For callers that need Error() of the response, to tell a refusal by the server from other
// outcomes.
template <class Reply>
BackendResponseWithErrors<Reply> QueueWithErrors(BackendRequest request) {
    return App().ThriftServer()->QueueRequestWithErrors<Reply>(std::move(request));
}

// What follows a call, by what the callback takes.

Routine Then(BaseResponse response, Action callback) {
    // The response and the callback are taken by value because a coroutine keeps its parameters in
    // its frame. References would dangle, since the method that queued the call has returned by
    // the time the reply comes.
    co_await response;
    // The outcome isn't looked at, so the callback runs after a failed call as well. A callback
    // that cares must hold the response itself, as the lambdas below do.
    if (callback)
        callback();
}

// Reply is deduced from both arguments, so only a std::function that takes exactly this reply
// picks this overload. A lambda or an Action goes to the one above. Without a payload the callback
// gets null.
template <class Reply>
Routine Then(BackendResponse<Reply> response, std::function<void(const Reply*)> callback) {
    co_await response;
    if (callback)
        callback(response.Payload());
}

/// A broken server may number the places as it likes. What can't be a place on a board is left out.
LeaderboardFetchResponse WithRealPlaces(LeaderboardFetchResponse board) {
    // Place 0 is kept. Of the places 0, 3, -1 and 2147483647 only the first two remain.
    const auto isUnreal = [](const LeaderboardPositionInfo& row) {
        return row.position < 0 || row.position == INT_MAX;
    };
    std::erase_if(board.positions, isUnreal);
    // The player's own row is stored apart from the list, so it needs its own check. An unreal one
    // is removed, which looks to the caller like a board without such a row.
    if (board.requestedPlayerInfo && isUnreal(*board.requestedPlayerInfo))
        board.requestedPlayerInfo.reset();
    return board;
}

// The url is kept as a bare pointer, so pass constants as the callers here do. The call is queued
// inside the routine, unlike most other requests, which queue first and give the response to Then.
Routine FetchLeaderboard(const char* url, AnyRecord request, IServerConnection::LeaderboardCallback onResponse,
                         std::optional<int> attempts = {}) {
    // When attempts is empty, customAttempts stays unset and the number of tries is left to the
    // queue.
    const auto response = Queue<LeaderboardFetchResponse>(
        {.url = url, .payload = std::move(request), .muteError = true, .customAttempts = attempts});
    co_await response;
    const LeaderboardFetchResponse* board = response.Payload();
    // The payload is const, so the rows are filtered in a copy. The callback gets a pointer to
    // this local, which dies with the routine, and must copy what it wants to keep. A failed call
    // is passed on as null and not as the empty board made here, so the two can be told apart.
    const LeaderboardFetchResponse checked = board ? WithRealPlaces(*board) : LeaderboardFetchResponse();
    if (onResponse)
        onResponse(board ? &checked : nullptr);
}

/// What the match maker has answered: the game server, a failure, or neither while the search goes on.
struct SearchResult {
    // At most one of the two members is set by the functions below. Search goes on while both are
    // empty.
    std::optional<MatchMakerInfo> found;
    std::optional<MatchMakingError> error;
};

// A match without the data of its server can't be joined, so it counts as a failed connection.
// Thus a found match has its info whenever Search reads it.
SearchResult Found(const std::optional<MatchMakerInfo>& info) {
    return info ? SearchResult{info, {}} : SearchResult{{}, MatchMakingError::RealtimeConnectionFailed};
}

// Judges the first call of a search. A time-out is told to the player's side as AlreadyStarted,
// here and in ResultOfPoll.
SearchResult ResultOfStart(const MatchMakerStartResponse& reply) {
    switch (reply.matchMakingStatus) {
    case MatchMakingStatus::MatchFound:
        return Found(reply.matchMakerInfo);
    case MatchMakingStatus::TimeOut:
        return {{}, MatchMakingError::AlreadyStarted};
    case MatchMakingStatus::LocationError:
        return {{}, MatchMakingError::LocationChanged};
    // Neither member is set, so the placement id decides how Search continues. StopPlacement lands
    // here too: at this stage it leads to a new start, while during polling it ends the search.
    default:
        return {};
    }
}

// Judges a poll of a placement that already exists, so only the two statuses of a placement under
// way keep the search going.
SearchResult ResultOfPoll(const MatchMakerSessionStatusResponse& reply) {
    switch (reply.matchMakingStatus) {
    case MatchMakingStatus::MatchFound:
        return Found(reply.matchMakerInfo);
    case MatchMakingStatus::StartPlacement:
    case MatchMakingStatus::DescribePlacement:
        return {};
    case MatchMakingStatus::StopPlacement:
    case MatchMakingStatus::TimeOut:
        return {{}, MatchMakingError::AlreadyStarted};
    case MatchMakingStatus::LocationError:
        return {{}, MatchMakingError::LocationChanged};
    }
    // A status without a case above ends the search here, so that an unknown answer can't keep it
    // polling. ResultOfStart does the opposite and goes on.
    return {{}, MatchMakingError::RealtimeConnectionFailed};
}

/// Ends with the search, which may be cancelled while it waits for a call.
class AwaitedCall {
public:
    explicit AwaitedCall(const BaseResponse& response) : response(response) {}
    // A copy would abandon the call as soon as it was destroyed, while the original still waits.
    AwaitedCall(const AwaitedCall&) = delete;
    // Runs when a stopped routine's frame is destroyed, and also at the end of each turn of a loop
    // in Search, when the reply is already there. Abandon therefore has to accept a finished call.
    ~AwaitedCall() { response.Abandon(); }

private:
    const BaseResponse response;
};

// The pause starts when a reply has come, not when its call was sent. If a poll takes 3 seconds,
// the next one follows 5 seconds after it was sent.
constexpr double secondsUntilNewSearch = 1, secondsUntilNextPoll = 2;
// Applies to the polls only. The call that starts a search sets no timeout of its own.
constexpr float pollTimeout = 10;

} // namespace

void ThriftServerConnection::RequestLeaderboardByPage(const std::string& leaderboardId,
                                                      Config::LeaderboardViewType viewType, const std::string& pageId,
                                                      LeaderboardCallback onResponse) {
    StartRoutine(FetchLeaderboard(Protocol_LeaderboardConstants::LeaderboardFetchPageUrl,
                                  LeaderboardFetchByPageRequest(leaderboardId, viewType, pageId), onResponse));
}

void ThriftServerConnection::RequestLeaderboardByGamer(const std::string& leaderboardId,
                                                       Config::LeaderboardViewType viewType,
                                                       LeaderboardCallback onResponse) {
    StartRoutine(FetchLeaderboard(Protocol_LeaderboardConstants::LeaderboardFetchGamerUrl,
                                  LeaderboardFetchByGamerRequest(leaderboardId, viewType), onResponse));
}

void ThriftServerConnection::RequestZentWinnersLeaderboard(LeaderboardRequestType requestType,
                                                           LeaderboardCallback onResponse) {
    StartRoutine(FetchLeaderboard(Protocol_LeaderboardConstants::LeaderboardFetchWinnersUrl,
                                  LeaderboardFetchWinnersRequest(requestType), onResponse));
}

void ThriftServerConnection::RequestZentWinnersLeaderboardById(const std::string& leaderboardId,
                                                               LeaderboardCallback onResponse) {
    // The request type and the event id belong together, so the id is set right after the type
    // that announces it.
    LeaderboardFetchWinnersRequest request(LeaderboardRequestType::GivenLeaderbordEventId);
    request.leaderboardEventId = leaderboardId;
    // The last argument allows a single attempt. The other boards leave the number open.
    StartRoutine(FetchLeaderboard(Protocol_LeaderboardConstants::LeaderboardFetchWinnersUrl, request, onResponse, 1));
}

void ThriftServerConnection::RequestMinimumLeaderboard(LeaderboardCallback onResponse) {
    // Takes the same request as the board by gamer but sends it to the daily url. The season is
    // chosen when the method is called, by the active config and the time of ServerTimeManager,
    // and the view is always the global one.
    const LeaderboardFetchByGamerRequest request(
        Config::GetFirstActiveVantorSeasonLeaderboardId(ConfigManager::Active(), ServerTimeManager::GetUTC()),
        Config::LeaderboardViewType::Global);
    StartRoutine(FetchLeaderboard(Protocol_LeaderboardConstants::LeaderboardFetchDailyUrl, request, onResponse));
}

void ThriftServerConnection::RequestUpdatePlayerPref(const Profile::PlayerPreferences& preferences,
                                                     AnswerCallback onResponse) {
    const auto response =
        QueueWithErrors<PlayerPreferencesChangeResponse>({.url = ProtocolConstants::PlayerPreferencesChangeUrl,
                                                          .payload = PlayerPreferencesChangeRequest(preferences),
                                                          .muteError = true});
    // The lambda copies the response before there is a reply, and Then awaits another copy. This
    // works because copies of a response share one result, which the lambda reads only after the
    // wait.
    StartRoutine(Then(response, [=] {
        if (onResponse)
            onResponse(response.Payload() || response.Error());
    }));
}

void ThriftServerConnection::RequestAddSoloGameResult(const std::string& gameSessionId, int score, int level,
                                                      Instant start, SoloResultCallback onResponse) {
    const auto response = Queue<GameSoloAddResultResponse>(
        {.url = Protocol_GameConstants::GameSolo_AddResultUrl,
         .payload = GameSoloAddResultRequest(gameSessionId, score, level, Config::FromDateTime(start)),
         .muteError = true});
    // This callback takes the reply, so the typed overload of Then is chosen and passes null when
    // there is no payload.
    StartRoutine(Then(response, onResponse));
}

void ThriftServerConnection::RequestChangeName(const std::string& name, Action onSuccess,
                                               std::function<void(AuthError)> onFail,
                                               std::function<void(ErrorReason)> onRefused) {
    // Error messages aren't muted here, unlike in the two methods above.
    const auto response = QueueWithErrors<PlayerDisplayChangeResponse>(
        {ProtocolConstants::PlayerDisplayChangeUrl, PlayerDisplayChangeRequest(name)});
    StartRoutine(Then(response, [=] {
        const Error* error = response.Error();
        const bool isTaken = error && error->errorReason == ErrorReason::PlayerDisplay_AlreadyTaken;
        // At most one callback runs. If the name is taken and onFail is empty, nothing runs,
        // because the last branch excludes a taken name instead of passing it to onRefused.
        if (!error && onSuccess)
            onSuccess();
        else if (isTaken && onFail)
            onFail(AuthError::PlayerDisplay_AlreadyTaken);
        else if (error && !isTaken && onRefused)
            onRefused(error->errorReason);
    }));
}

void ThriftServerConnection::RequestUpdateRateUs(bool rate, bool maybeLater, bool dontRemindMe, Action onDone) {
    RateUsPayload answer;
    answer.rate = rate;
    answer.maybeLater = maybeLater;
    answer.dontRemindMe = dontRemindMe;
    const auto response = QueueWithErrors<RateUsHandleResponse>(
        {.url = ProtocolConstants::RateUsHandle, .payload = RateUsHandleRequest(answer), .muteError = true});
    StartRoutine(Then(response, onDone));
}

void ThriftServerConnection::RequestZentideMatchMaking(const std::string& eventId,
                                                       const std::optional<Common::GPSLocation>& location,
                                                       MatchFoundCallback onFound, MatchFailedCallback onFail) {
    ZentideMatchRequest request(eventId);
    request.location = location;
    FindMatch({Protocol_ZentideConstants::ZentideMatchUrl, request}, std::move(onFound), std::move(onFail));
}

void ThriftServerConnection::RequestVantorMatchMaking(MatchFoundCallback onFound, MatchFailedCallback onFail) {
    FindMatch({Protocol_MatchMakerConstants::MatchMakerStartUrl, MatchMakerStartRequest()}, std::move(onFound),
              std::move(onFail));
}

void ThriftServerConnection::FindMatch(BackendRequest start, MatchFoundCallback onFound, MatchFailedCallback onFail) {
    // Stopping the old search first keeps two from running side by side. Its callbacks are only
    // called from within its routine, so they stay silent.
    search.Stop();
    search = StartRoutine(Search(std::move(start), std::move(onFound), std::move(onFail)));
}

/// Starts the search, anew while the match maker gives no placement, and then asks how the placement goes.
Routine ThriftServerConnection::Search(BackendRequest start, MatchFoundCallback onFound, MatchFailedCallback onFail) {
    SearchResult result;
    std::string placementId;
    // Ends with a placement to poll, a match or an error. The second loop is skipped in the last
    // two cases.
    while (placementId.empty() && !result.found && !result.error) {
        // The request is copied, not moved, since another turn may have to send it again.
        const auto response = QueueWithErrors<MatchMakerStartResponse>(start);
        // Must stand before the wait: a search stopped while suspended at co_await then still
        // abandons its call.
        const AwaitedCall call(response);
        co_await response;
        // An error of any reason at the start is reported as a ban, and the search isn't tried
        // again.
        if (response.Error())
            co_return onFail(MatchMakingError::PlayerBanned);
        const MatchMakerStartResponse& reply = *response.Payload();
        result = ResultOfStart(reply);
        // Told in each turn that brings it, so it may come several times in one search, and before
        // onFound or onFail.
        if (reply.matchMakerZentideInfo && reply.matchMakingStatus != MatchMakingStatus::LocationError)
            OnZentideMatchInfo(*reply.matchMakerZentideInfo);
        // A stopped placement can't be polled, so its id is dropped. StopPlacement with "p7"
        // leaves the id empty and leads to a new start after a second, while StartPlacement with
        // "p7" leaves the loop and polls "p7".
        if (reply.matchMakingStatus != MatchMakingStatus::StopPlacement)
            placementId = reply.placementId;
        // Repeats the loop's condition, so the pause comes only before another start and never
        // delays the first poll or the result.
        if (placementId.empty() && !result.found && !result.error)
            co_await RealSeconds(secondsUntilNewSearch);
    }
    while (!result.found && !result.error) {
        const auto response = QueueWithErrors<MatchMakerSessionStatusResponse>(
            {.url = Protocol_MatchMakerConstants::MatchMakerSessionStatusUrl,
             .payload = MatchMakerSessionStatusRequest(placementId),
             .customTimeout = pollTimeout});
        const AwaitedCall call(response);
        co_await response;
        // One failed poll ends the whole search. There is no second try at this level.
        result = response.Error() ? SearchResult{{}, MatchMakingError::RealtimeConnectionFailed}
                                  : ResultOfPoll(*response.Payload());
        if (!result.found && !result.error)
            co_await RealSeconds(secondsUntilNextPoll);
    }
    // Both loops are over, so exactly one member is set and either can be read unchecked.
    if (result.found)
        onFound(*result.found);
    else
        onFail(*result.error);
}

void ThriftServerConnection::SendReaction(const std::string& eventId,
                                          const std::vector<Common::EmoticonMessage>& emoticons) {
    // The response is dropped, so neither success nor failure reaches the caller.
    Queue<ZentideReactionResponse>({.url = Protocol_ZentideConstants::ZentideReactionUrl,
                                    .payload = ZentideReactionRequest(eventId, emoticons),
                                    .muteError = true});
}

void ThriftServerConnection::RequestUpdateLocation(const Common::GPSLocation& location) {
    Queue<UpdateLocationResponse>({ProtocolConstants::UpdateLocationUrl, UpdateLocationRequest(location)});
}

void ThriftServerConnection::RequestGlobalTimeTravel(std::int64_t seconds) {
    Queue<SetGlobalTimeTravelResponse>(
        {Protocol_DebugConstants::SetGlobalTimeTravel, SetGlobalTimeTravelRequest(seconds)});
}

void ThriftServerConnection::RequestPlayerPoll(Action onDone) {
    PlayerPollRequest request;
    // Without a player the request goes out with its default tags, so polling works before a
    // profile exists.
    if (const Profile::Player* player = ProfileManager::Player())
        request.pollTags = player->pollTags;
    const auto response = Queue<PlayerPollResponse>(
        {.url = ProtocolConstants::PollUrl, .payload = request, .trace = TraceLevel::Debug, .muteError = true});
    StartRoutine(Then(response, onDone));
}

void ThriftServerConnection::RequestReadInboxMessage(const std::string& messageId, Action onDone) {
    const auto response = Queue<ReadInboxMessageResponse>({.url = ProtocolConstants::ReadInboxMessageUrl,
                                                           .payload = ReadInboxMessageRequest(messageId),
                                                           .muteError = true});
    StartRoutine(Then(response, onDone));
}

void ThriftServerConnection::RequestBulkReadInboxMessages(const std::optional<std::vector<std::string>>& messageIds,
                                                          AnswerCallback onDone) {
    BulkReadInboxMessagesRequest request;
    // An absent list leaves the request's field at its default, whereas an empty list is assigned
    // as it is.
    if (messageIds)
        request.inboxMessageIds = *messageIds;
    const auto response = Queue<BulkReadInboxMessagesResponse>(
        {.url = ProtocolConstants::BulkReadInboxMessagesUrl, .payload = request, .muteError = true});
    StartRoutine(Then(response, [=] {
        // Only a payload counts as success here, while RequestUpdatePlayerPref also takes an error
        // for an answer.
        if (onDone)
            onDone(response.Payload() != nullptr);
    }));
}

void ThriftServerConnection::RequestCompleteInboxForm(const std::string& messageId, Action onDone) {
    const auto response = Queue<CompleteInboxFormResponse>(
        {ProtocolConstants::CompleteInboxFormUrl, CompleteInboxFormRequest(messageId)});
    StartRoutine(Then(response, onDone));
}

} // namespace Quarrow::Vexa::Server
