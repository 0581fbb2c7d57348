// The state of one battle.
#pragma once

#include "realtime/match/MultiplayerSession.h"

namespace Quarrow::Vexa {

enum class VantorStatus {
    LobbyWaiting,
    LobbyCountDownCanceled,
    LobbyCountDown,
    StartGame,
    VantorYouWin,
    VantorYouLose,
    VantorSessionResultReceived
};

/// The status follows the server's events as they come.
class VantorSession : public MultiplayerSession {
public:
    using Result = Protocol::RealTime::VantorSessionResultEventPayload;

    /// Also raised when the link has ended, with the status as it is.
    Event<VantorStatus> OnSessionStatusChanged;
    Event<const IRealTimeServerConnection::Players&> OnLeaderboardUpdated;
    /// Raised before the status says that there is a result.
    Event<const Result&> OnVantorSessionResultReceived;

    using MultiplayerSession::MultiplayerSession;

    VantorStatus CurrentSessionStatus() const { return sessionStatus; }
    /// VantorYouWin or VantorYouLose once the server has decided. Unlike the status, it outlasts the result.
    const std::optional<VantorStatus>& Verdict() const { return verdict; }
    /// 0 until the server has announced the start.
    int PlayersAtStart() const { return playersAtStart; }
    /// Empty until the server has sent it.
    const std::optional<Result>& VantorSessionResult() const { return vantorSessionResult; }

protected:
    void LobbyCountDownStartHandler(float seconds) override;
    void ClosingLobbyCancelHandler() override;
    void BattleStartHandler(float seconds) override;
    void BattleLeaderboardUpdateHandler(const IRealTimeServerConnection::Players& players) override;
    void CurrentPlayerLoseHandler() override;
    void CurrentPlayerWinHandler() override;
    void VantorSessionReceivedHandler(const Result& result) override;
    void DisconnectFromServerHandler(const Vexa::DisconnectedInfo& info) override;

private:
    void SetStatus(VantorStatus status);

    VantorStatus sessionStatus = VantorStatus::LobbyWaiting;
    int playersAtStart = 0;
    std::optional<VantorStatus> verdict;
    std::optional<Result> vantorSessionResult;
};

} // namespace Quarrow::Vexa
