// The playing screen of a battle. It shows what the match's session tells, and opens the popup that ends the battle.
#pragma once

#include "realtime/match/VantorSession.h"
#include "ui/playing/UIGameplayController.h"
#include "ui/playing/UIMultiplayerGameView.h"

namespace Quarrow::Vexa {

class UIMultiplayerGameController : public UIGameplayController<UIMultiplayerGameView, UIGameplayModel>,
                                    public IScreenController {
public:
    static constexpr std::string_view ClassName = "UIMultiplayerGameController";

    // The last phase of a battle.
    void StartGoVantor();
    void EndGoVantor();
    void HidePauseButton() { View()->TogglePauseButton(false); }
    /// The player's game is over, and the verdict may depend on those who still play.
    void WaitForOthers();
    /// Shows only the notice, whoever is left.
    void ShowPlayerDefeatedNotification(const std::string& playerId, int /*playersLeft*/) {
        View()->ShowPlayerDefeatedNotification(playerId);
    }

private:
    using Players = IRealTimeServerConnection::Players;
    using RealTimePlayer = Protocol::RealTime::RealTimePlayer;

    void OnSetupController() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;
    /// The countdown ends when the battle begins. A screen that comes too late for the whole countdown shows none.
    void StartCountDown() override;

    void SetupScreen();
    void ShowPlayersLeft();
    void FollowSession();
    void LeaderboardUpdateHandler(const Players& players);
    void PlayerRemovedHandler(const RealTimePlayer& player);
    /// Whether the player wants to know that this one is out. Persons always count. A bot does when it leaves a round
    /// number of players, or so few that its place is close to the player's own.
    bool IsWorthANotice(const RealTimePlayer& player) const;
    /// Each notice stays to its end. Of those who go out meanwhile, one gets the next.
    void Announce(const RealTimePlayer& player);
    void AnnounceNext();
    /// Opens the popup that ends the battle, as soon as there is a verdict.
    void UpdateSessionStatus();
    void ProcessDisconnect(const DisconnectedInfo& info);

    std::shared_ptr<VantorSession> vantorSession; // null when the match is no battle
    bool isDecided = false;                       // from then on, nothing changes behind the last popup
    Tween countDownStart;
    Tween notice; // runs while one is seen
    std::optional<RealTimePlayer> nextToAnnounce;
};

} // namespace Quarrow::Vexa
