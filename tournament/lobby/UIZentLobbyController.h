// The lobby of a tournament, where the player waits for the game.
#pragma once

#include "app/views/UIController.h"
#include "realtime/match/ZentideSession.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class UIZentLobbyView : public UIView {
public:
    Event<> OnLobbyBack;

    static void Fields(FieldList& f);

    void ShowConnectedPlayers(int count) { playerConnectedLabel->SetContent(std::to_string(count)); }
    void ShowLobbyCloseTime(const std::string& text) { lobbyCountDownLabel->SetContent(text); }

private:
    void Initialize() override { Relay(backButtonLobby, OnLobbyBack); }

    Ref<Button> backButtonLobby;
    Ref<Text> playerConnectedLabel, lobbyCountDownLabel;
};

class UIZentLobbyController : public UIController<UIZentLobbyView> {
    void OnSetupController() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;

    void UpdateSessionStatus();
    void OnUpdate();
    void StartGame();
    void ProcessDisconnect();
    void LobbyBackHandler();

    std::shared_ptr<ZentideSession> zentideSession;
    bool isOver = false; // a game has started, or the lobby is lost
};

} // namespace Quarrow::Vexa
