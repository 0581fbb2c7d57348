// The playing screen of a tournament. It follows the gates of the engine and the match's session.
#pragma once

#include "realtime/match/ZentideSession.h"
#include "tournament/game/UIZentideView.h"
#include "tournament/game/ZentideTransitionController.h"
#include "ui/playing/UIGameplayController.h"

namespace VEXA::Profile {
struct Player;
}

namespace Quarrow::Vexa {

class DravixHub;

/// What follows the end of a tournament's game. Any of them may be empty.
struct ZentideActions {
    Action OnWinAnimationFinish, OnBlockoutAnimationFinish, OnBlockoutContinueClicked;
};

class UIZentideModel : public UIGameplayModel, public ZentideActions {
public:
    UIZentideModel(std::string id, GameplayActions gameplayActions, ZentideActions actions)
        : UIGameplayModel(std::move(id), std::move(gameplayActions)), ZentideActions(std::move(actions)) {}
};

class UIZentideController : public UIGameplayController<UIZentideView, UIZentideModel>, public IScreenController {
public:
    Event<> OnClickBlockOutContinue;

    /// May be called before the screen appears, and then takes effect with it. Does nothing once the game is decided.
    void ShowBlockOut(const Profile::Player& player, const std::string& location, int beatenPlayers, int totalPlayers,
                      bool blockoutWithGarbage);
    void SetPlayersLeft(int global, int local) { View()->SetPlayersLeft(global, local); }
    void HidePauseButton() { View()->TogglePauseButton(false); }
    Ref<Vexa::ZentideTransitionController> ZentideTransitionController() const {
        return View()->TransitionController();
    }

    /// The player has refused to download the pictures of the prizes, and so leaves the match.
    void GoBack() override { Run(Model()->OnClickQuitButton); }

private:
    ViewAssets GetRequestedAssets() override;
    void OnSetupController() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;
    void SubscribeToView() override;
    void UnSubscribeToView() override;
    /// There is no countdown to a game that is decided already.
    void StartCountDown() override;

    void SetupScreen();
    void FollowSession();
    void UpdateSessionStatus();
    void ProcessDisconnect(const DisconnectedInfo& info);
    void ProcessWin();
    /// From now on, the session has nothing more to tell. Returns false if that is so already.
    bool Decide();

    // The engine's gates
    void StartGateHandler(int gateNumber, int totalGates, float duration);
    void UpdateProgressHandler(float time, float totalTime);
    void UpdateGateScoreHandler(int score, int scoreGoal);
    void FinishTrialHandler(int gateNumber, int totalGates, int penaltyAmount, bool willBlockOut);
    void StartTrialTransitionHanlder() { ZentideTransitionController()->Run(); }
    void FinishTrialTransitionHandler() { ZentideTransitionController()->Reset(); }
    void CountersUpdateHandler(int global, int local) { SetPlayersLeft(global, local); }

    Ref<DravixHub> dravixHub;
    bool isFrenzyTime = false;
    std::shared_ptr<ZentideSession> zentideSession; // null when the match is no tournament
    bool isDecided = false;
    Action waitingBlockOut; // for the screen to appear
};

} // namespace Quarrow::Vexa
