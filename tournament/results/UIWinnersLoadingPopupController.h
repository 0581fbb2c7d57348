// Celebrates a player who has survived the last gate, while the final leaderboards come in.
#pragma once

#include "protocol/protocol_leaderboard.h"
#include "runtime/motion/Tween.h"
#include "tournament/CupPopupController.h"

namespace Quarrow::Runtime {
class AnimationClip;
class Animator;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa {

class LoadingWidgetController;

class UIZentideWinnersLoadingModel : public UIModel {
public:
    explicit UIZentideWinnersLoadingModel(std::string id) : UIModel(std::move(id), false) {}
};

class UIWinnersLoadingPopupView : public UIView {
public:
    static void Fields(FieldList& f);

    /// Plays the victory from its start. Returns the seconds that it takes.
    float PlayWinAnimation();
    void PlayOutAnimation();

private:
    void Initialize() override {}

    Ref<SceneObject> winUI;
    std::shared_ptr<const AnimationClip> winAnimationClip; // what the animator plays first
    Ref<Animator> winAnimator;
    std::string outAnimationTriggerName = "Exit";
    Ref<LoadingWidgetController> loadingWidgetController; // optional
};

/// Asks for the board of all players until that is closed, and then for the one of the player's city. When both are in
/// and the victory has played, the winners' screen takes over.
class UIWinnersLoadingPopupController
    : public CupPopupController<UIWinnersLoadingPopupView, UIZentideWinnersLoadingModel> {
public:
    /// Raised once, when the victory has played or the player leaves earlier. The game behind it isn't seen any more.
    Event<> OnTransitionInFinished;

private:
    using Leaderboard = Protocol::Leaderboard::LeaderboardFetchResponse;
    using Request = void (UIWinnersLoadingPopupController::*)();
    using Answer = void (UIWinnersLoadingPopupController::*)(const Leaderboard*);

    void OnShowStart() override;
    void OnHideStart() override;

    // An answer is null when the request has failed. That counts as a board that is still open.
    void RequestGlobalLeaderboard();
    void OnGlobalLeaderboard(const Leaderboard* answer);
    void RequestLocalLeaderboard();
    void OnLocalLeaderboard(const Leaderboard* answer);
    void RequestLeaderboard(const std::string& leaderboardId, Answer answer);
    void RequestLater(Request request);
    /// Counts a request against the limit. At the limit, it returns false and tells the player.
    bool MayRequestAgain();

    void FinishAnimation();
    bool CanShowLeaderboards() const { return animationFinish && globalLeaderboard && localLeaderboard; }
    void CheckLeaderboards();
    /// Tells the player that the winners can't be shown. The popup leads home.
    void GiveUp(const std::string& reason);
    void GoHome();

    int currentLeaderboardRequests = 0;
    Tween leaderboardRequestDelay;
    std::optional<Leaderboard> globalLeaderboard, localLeaderboard;
    bool animationFinish = false;
};

} // namespace Quarrow::Vexa
