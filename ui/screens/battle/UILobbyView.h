// The view of a battle's lobby: who has joined, and how long it takes until the battle.
#pragma once

#include "app/views/UIView.h"
#include "protocol/protocol_realtime.h"
#include "runtime/controls/Button.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class ConnectivityIndicatorWidget;
class LobbyGridView;

/// The formats and texts are those of the template.
class UILobbyView : public UIView {
public:
    using RealTimePlayer = Protocol::RealTime::RealTimePlayer;

    /// OnLobbyStart is for developers, whose template has a start button.
    Event<> OnLobbyStart, OnLobbyCancel;

    static void Fields(FieldList& f);

    void SetupEmptyRoom(int roomSize);
    void AddPlayerToGrid(const RealTimePlayer& player, bool useDelay);
    void RemovePlayerFromGrid(const RealTimePlayer& player);

    /// The main line also tells the player to wait while there is nobody else.
    void SetPlayersConnectedLabel(int connected, int lobbySize);
    void ShowWaitingForPlayers() { SetMainLabel(waitingForPlayerText); }
    void SetMainLabel(const std::string& text) { mainLabel->SetContent(text); }

    /// Each new number beats once, if the template says how.
    void SetCountdownLabel(int seconds);
    void HideCountdownInfo() { ShowCountdownInfo(false); }
    void ShowLobbyCountdownCanceled();

    void SetRoomIdLabel(const std::string& roomId);
    void SetPing(int ping);
    void HideRoomInfo();
    void SetCancelButtonVisibility(bool visibility) { cancelButton->Object().SetActive(visibility); }

    const Ref<SceneObject>& DebugStartButton() const { return debugStartButton; }
    const Ref<Vexa::ConnectivityIndicatorWidget>& ConnectivityIndicatorWidget() const {
        return connectivityIndicatorWidget;
    }
    /// Nothing of this lobby shows in the next one.
    void TearDown();

private:
    void Initialize() override;
    void DEBUG_StartHandler();
    void ShowCountdownInfo(bool shown);

    Ref<Button> startButton, cancelButton;
    Ref<SceneObject> debugStartButton;
    Ref<Text> mainLabel, timerLabel, startingLabel, roomIdLabel, pingLabel;
    std::string playersConnectedFormat, countdownFormat, roomIdLabelFormat, pingLabelFormat, waitingForPlayerText,
        lobbyCanceledText;
    Ref<AnimationPlayer> timerBeat;
    Ref<LobbyGridView> gridView;
    Ref<Vexa::ConnectivityIndicatorWidget> connectivityIndicatorWidget;
};

} // namespace Quarrow::Vexa
