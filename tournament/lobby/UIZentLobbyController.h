// The lobby of a tournament. It follows the session of the joined match, and hands over to the game when the server
// starts it.
#pragma once

#include "app/time/ActionCallerController.h"
#include "app/views/UIController.h"
#include "protocol/protocol_common.h"
#include "realtime/match/ZentideSession.h"
#include "tournament/lobby/UIZentLobbyView.h"

namespace Quarrow::Vexa {

class UIZentLobbyController : public UIController<UIZentLobbyView> {
    void OnInitializeView() override { View()->HideRoomInfo(); }
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;

    void SubscribeToEvents();
    void SubscribeToSession();
    void ShowLobbyInfo();
    void ShowPrizes();
    void OnUpdate();
    void UpdateTimer();

    void FlyOwnPortrait();
    void OnPlayersConnected(const std::vector<Protocol::Common::PlayerConnectMessage>& players);
    void OnEmoticonsReceived(const std::vector<Protocol::Common::EmoticonMessage>& emoticons);
    void OnCickEmoticon();
    void TearDownQueues();

    void UpdateSessionStatus();
    void StartGame();
    void ProcessDisconnect();
    static void TellLoss(const DisconnectedInfo& info);
    void OnLobbyBack();
    /// Ends the lobby, and the link to the game server.
    void LeaveMatch();

    std::shared_ptr<ZentideSession> zentideSession;
    /// Bursts that follow each other too quickly wait in these for their turn.
    ActionCallerController lobbyAvatarSpawnActions, lobbyEmoticonsSpawnActions;
    bool isOver = false; // a game has started, or the player is on the way home
};

} // namespace Quarrow::Vexa
