/*
 * Puts a lobby's state on screen: a main line, a countdown, the room id and ping, and a grid of
 * players. Calls about the room and its players go straight to the grid view, while texts are
 * built here from the template's formats. Initialize must have run before the buttons raise
 * OnLobbyStart and OnLobbyCancel. Hiding a label and setting its text are separate matters, so a
 * hidden label keeps its last text.
 */
#include "ui/screens/battle/UILobbyView.h"

#include "runtime/format/Format.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"
#include "ui/widgets/LobbyGridView.h"

namespace Quarrow::Vexa {

const Registered<UILobbyView> registeredUILobbyView;

void UILobbyView::Fields(FieldList& f) {
    using Self = UILobbyView;
    f("startButton", &Self::startButton)("cancelButton", &Self::cancelButton);
    f("debugStartButton", &Self::debugStartButton);
    f("mainLabel", &Self::mainLabel)("timerLabel", &Self::timerLabel)("startingLabel", &Self::startingLabel);
    f("timerBeat", &Self::timerBeat);
    f("roomIdLabel", &Self::roomIdLabel)("pingLabel", &Self::pingLabel);
    f("playersConnectedFormat", &Self::playersConnectedFormat)("countdownFormat", &Self::countdownFormat);
    f("roomIdLabelFormat", &Self::roomIdLabelFormat)("pingLabelFormat", &Self::pingLabelFormat);
    f("waitingForPlayerText", &Self::waitingForPlayerText)("lobbyCanceledText", &Self::lobbyCanceledText);
    f("gridView", &Self::gridView)("connectivityIndicatorWidget", &Self::connectivityIndicatorWidget);
}

void UILobbyView::Initialize() {
    if (startButton)
        startButton->OnClick.Add(this, &UILobbyView::DEBUG_StartHandler);
    Relay(cancelButton, OnLobbyCancel);
    gridView->Initialize();
}

void UILobbyView::DEBUG_StartHandler() {
    debugStartButton->SetActive(false);
    OnLobbyStart();
}

// The grid

void UILobbyView::SetupEmptyRoom(int roomSize) {
    gridView->SetupEmptyRoom(roomSize);
}

void UILobbyView::AddPlayerToGrid(const RealTimePlayer& player, bool useDelay) {
    gridView->AddPlayer(player, useDelay);
}

void UILobbyView::RemovePlayerFromGrid(const RealTimePlayer& player) {
    gridView->RemovePlayer(player);
}

void UILobbyView::TearDown() {
    gridView->TearDown();
    pingLabel->SetContent("");
}

// The labels

void UILobbyView::SetPlayersConnectedLabel(int connected, int lobbySize) {
    // A count of 1 is the player alone: 1 of 4 shows the waiting text, while 3 of 4 fills the
    // format with 3 and 4.
    if (connected == 1)
        ShowWaitingForPlayers();
    else
        SetMainLabel(Format(playersConnectedFormat, connected, lobbySize));
}

void UILobbyView::SetCountdownLabel(int seconds) {
    const std::string text = Format(countdownFormat, seconds);
    // Compared before SetContent, since afterwards the two texts would be equal. Calls with 5, 5
    // and 4 beat for the first 5, unless the label already read that, and for the 4.
    const bool isNew = text != timerLabel->Content();
    timerLabel->SetContent(text);
    // Switched on with each call, because ShowLobbyCountdownCanceled may have hidden the labels
    // before a new countdown.
    ShowCountdownInfo(true);
    if (isNew && timerBeat)
        timerBeat->Play();
}

void UILobbyView::ShowCountdownInfo(bool shown) {
    timerLabel->Object().SetActive(shown);
    startingLabel->Object().SetActive(shown);
}

void UILobbyView::ShowLobbyCountdownCanceled() {
    SetMainLabel(lobbyCanceledText);
    HideCountdownInfo();
}

void UILobbyView::SetRoomIdLabel(const std::string& roomId) {
    // An empty id clears the label, so the format's fixed words don't stand there without an id.
    roomIdLabel->SetContent(roomId.empty() ? "" : Format(roomIdLabelFormat, roomId));
}

void UILobbyView::SetPing(int ping) {
    pingLabel->SetContent(Format(pingLabelFormat, ping));
}

// SetRoomIdLabel and SetPing change just the text, so neither brings these labels back.
void UILobbyView::HideRoomInfo() {
    roomIdLabel->Object().SetActive(false);
    pingLabel->Object().SetActive(false);
}

} // namespace Quarrow::Vexa
