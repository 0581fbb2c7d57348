// The lobby, where the player waits for a battle. It follows the session of the joined match, and hands over to the
// game when the server starts it.
#pragma once

#include "app/views/UIController.h"
#include "realtime/match/VantorSession.h"
#include "ui/screens/battle/UILobbyView.h"

namespace Quarrow::Vexa {

class UILobbyController : public UIController<UILobbyView> {
    using RealTimePlayer = UILobbyView::RealTimePlayer;

    void OnSetupController() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;

    void ShowLobbyInfo();
    void SubscribeToSession();
    void RefreshGrid();
    void AddPlayerToGrid(const RealTimePlayer& player, bool useDelay);
    void RemovePlayerFomGrid(const RealTimePlayer& player);
    void ShowPlayersConnected();
    void UpdateSessionStatus();
    void OnUpdate();

    void StartGame();
    void ProcessDisconnect();
    void LobbyCancelHandler();
    /// Ends the lobby, and the link to the game server.
    void LeaveMatch();

    std::shared_ptr<VantorSession> vantorSession;
    bool isOver = false; // a game has started, or the player is on the way home
};

} // namespace Quarrow::Vexa
