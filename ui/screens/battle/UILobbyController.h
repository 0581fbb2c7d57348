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
    void UpdatePing() { View()->SetPing(vantorSession->Ping()); }
    void UpdateSessionStatus();
    void OnUpdate();

    void StartGame();
    void ProcessDisconnect();
    void LobbyCancelHandler();
    /// Leaves the match.
    void TearDown();

    std::shared_ptr<VantorSession> vantorSession;
    /// Owns the subscriptions to the session. It is gone as soon as the lobby is over, which may be long before the
    /// screen is.
    struct SessionListener : Trackable {};
    std::unique_ptr<SessionListener> sessionListener;
};

} // namespace Quarrow::Vexa
