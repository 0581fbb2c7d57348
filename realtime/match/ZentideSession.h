// The state of one tournament game, from its lobby to the server's verdict.
#pragma once

#include "realtime/match/MultiplayerSession.h"

namespace Quarrow::Vexa {

enum class ZentideStatus { LobbyWaiting, LobbyCountDown, LobbyCountCanceled, StartGame, ZentideYouWin, ZentideYouLose };

/// The status follows the server's events as they come.
class ZentideSession : public MultiplayerSession {
public:
    /// Also raised when the link has ended, with the status as it is.
    Event<ZentideStatus> OnSessionStatusChanged;
    /// Tells the id of a prize draw that the player has earned.
    Event<const std::string&> OnPrizeDrawArchieved;

    using MultiplayerSession::MultiplayerSession;

    ZentideStatus CurrentSessionStatus() const { return sessionStatus; }

protected:
    void LobbyCountDownStartHandler(float seconds) override;
    void ClosingLobbyCancelHandler() override;
    void BattleStartHandler(float seconds) override;
    void CurrentPlayerLoseHandler() override;
    void CurrentPlayerWinHandler() override;
    void PrizeDrawAchievedHandler(const std::string& prizeDrawId) override { OnPrizeDrawArchieved(prizeDrawId); }
    void DisconnectFromServerHandler(const Vexa::DisconnectedInfo& info) override;

private:
    void SetStatus(ZentideStatus status);

    ZentideStatus sessionStatus = ZentideStatus::LobbyWaiting;
};

} // namespace Quarrow::Vexa
