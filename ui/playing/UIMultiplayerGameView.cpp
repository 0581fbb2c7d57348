/*
 * Binds the labels and widgets of a battle to the template, and turns counts, names and switches
 * into what the player sees. The controller sends the numbers and notices, and reads two lengths
 * back to time its own steps. Labels are hidden by their alpha, whole objects by being made
 * inactive.
 */
#include "ui/playing/UIMultiplayerGameView.h"

#include "protocol/protocol_realtime.h"
#include "runtime/format/Format.h"
#include "runtime/motion/AnimationPlayer.h"
#include "ui/playing/BattleLeaderboard.h"
#include "ui/playing/MinigameNotifier.h"
#include "ui/playing/ServerConnectionWidget.h"
#include "ui/widgets/PlayerName.h"

namespace Quarrow::Vexa {

namespace {
const Registered<UIMultiplayerGameView> registeredUIMultiplayerGameView;
}

void UIMultiplayerGameView::Fields(FieldList& f) {
    using Self = UIMultiplayerGameView;
    // The parent's fields are bound through this call; without it, its pause button and widgets
    // would stay unset.
    UIMatchGameView::Fields(f);
    f("playersLeftLabel", &Self::playersLeftLabel)("playerLeftTextLabel", &Self::playerLeftTextLabel);
    f("playersLeftFormat", &Self::playersLeftFormat)("minigameNotifier", &Self::minigameNotifier);
    f("notificationPlayerDefeatedFormat", &Self::notificationPlayerDefeatedFormat);
    f("notificationAvatar", &Self::notificationAvatar)("scoreTextLabel", &Self::scoreTextLabel);
    f("getReady", &Self::getReady);
    f("serverConnectionWidget", &Self::serverConnectionWidget);
    f("battleLeaderboard", &Self::battleLeaderboard);
    f.Operation("TogglePlayersLeft", &Self::TogglePlayersLeft).Operation("ToggleScore", &Self::ToggleScore);
}

void UIMultiplayerGameView::SetPlayersLeft(int totalPlayers, int maxPlayers) {
    // With the format "{0}/{1}", 12 players of 50 read as 12/50. The default "{0}" leaves out the
    // maximum.
    playersLeftLabel->SetContent(Format(playersLeftFormat, totalPlayers, maxPlayers));
    if (std::exchange(lastTotalPlayers, totalPlayers) != totalPlayers && startingPlayers == 0)
        startingPlayers = totalPlayers;
}

void UIMultiplayerGameView::ShowPlayerDefeatedNotification(std::string_view playerId) {
    minigameNotifier->ShowNotification(Format(notificationPlayerDefeatedFormat, VisibleName(playerId)));
}

void UIMultiplayerGameView::ShowPlayerDefeatedNotification(const Protocol::RealTime::RealTimePlayer& player) {
    // The portrait is set before the notice starts, so that the notice doesn't open with that of
    // the player before.
    if (notificationAvatar)
        notificationAvatar->ShowPlayerAvatar(player);
    ShowPlayerDefeatedNotification(player.name);
}

// The controller holds back the next notice for this long, so the value has to match what the
// notifier really plays.
float UIMultiplayerGameView::NoticeLength() const {
    return minigameNotifier->Length();
}

void UIMultiplayerGameView::ToggleGetReady(bool isOn) {
    getReady->SetActive(isOn);
}

// The ranking comes and goes together with the count of players.
void UIMultiplayerGameView::TogglePlayersLeft(bool isOn) {
    playersLeftLabel->SetAlpha(isOn ? 1 : 0);
    playerLeftTextLabel->SetAlpha(isOn ? 1 : 0);
    battleLeaderboard->Object().SetActive(isOn);
}

void UIMultiplayerGameView::ToggleScore(bool isOn) {
    singlePlayerscoreLabel->SetAlpha(isOn ? 1 : 0);
    scoreTextLabel->SetAlpha(isOn ? 1 : 0);
}

// UIMatchGameView makes this animation unscaled, so its length can be set against the unscaled
// clock that the controller uses to time the start.
float UIMultiplayerGameView::CountDownLength() const {
    return countDownAnimation->Length();
}

} // namespace Quarrow::Vexa
