// The view over the board during a battle: what a solo game shows, and besides it the players who are left, the
// ranking, the notices of who is out, and the mark of the link.
#pragma once

#include "ui/playing/UIMatchGameView.h"

namespace VEXA::Protocol::RealTime {
struct RealTimePlayer;
}

namespace Quarrow::Vexa {

class AvatarWidget;
class BattleLeaderboard;
class MinigameNotifier;
class ServerConnectionWidget;

class UIMultiplayerGameView : public UIMatchGameView {
public:
    static void Fields(FieldList& f);

    void SetPlayersLeft(int totalPlayers, int maxPlayers);
    /// Takes the name that the others know the player by.
    void ShowPlayerDefeatedNotification(std::string_view playerId);
    /// The same with the player's portrait.
    void ShowPlayerDefeatedNotification(const Protocol::RealTime::RealTimePlayer& player);
    /// For how many seconds such a notice is seen.
    float NoticeLength() const;

    /// Shows what fills the time until the countdown.
    void ToggleGetReady(bool isOn);
    // Animations of the template may call these by name.
    void TogglePlayersLeft(bool isOn);
    void ToggleScore(bool isOn);

    const Ref<Vexa::BattleLeaderboard>& BattleLeaderboard() const { return battleLeaderboard; }
    float CountDownLength() const;

private:
    Ref<Text> playersLeftLabel, playerLeftTextLabel;
    std::string playersLeftFormat = "{0}";
    Ref<MinigameNotifier> minigameNotifier;
    std::string notificationPlayerDefeatedFormat = "{0}";
    Ref<AvatarWidget> notificationAvatar; // may be null
    Ref<Text> scoreTextLabel;
    Ref<SceneObject> getReady;
    int startingPlayers = 0, lastTotalPlayers = 0;
    Ref<ServerConnectionWidget> serverConnectionWidget;
    Ref<Vexa::BattleLeaderboard> battleLeaderboard;
};

} // namespace Quarrow::Vexa
