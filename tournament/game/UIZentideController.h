// The playing screen of a tournament. It follows the gates of the engine and the match's session.
#pragma once

#include "realtime/match/ZentideSession.h"
#include "tournament/game/UIZentideView.h"
#include "ui/playing/UIGameplayController.h"

namespace VEXA::Profile {
struct Player;
}

namespace Quarrow::Vexa {

class DravixHub;

class UIZentideModel : public UIGameplayModel {
public:
    UIZentideModel(std::string id, Action onWinAnimationFinish, Action onBlockoutAnimationFinish,
                   Action onBlockoutContinueClicked, Action onClickPauseButton, Action onClickResumeButton,
                   Action onClickQuitButton, Action countDownFinish)
        : UIGameplayModel(std::move(id), std::move(onClickPauseButton), std::move(onClickResumeButton),
                          std::move(onClickQuitButton), std::move(countDownFinish)),
          OnWinAnimationFinish(std::move(onWinAnimationFinish)),
          OnBlockoutAnimationFinish(std::move(onBlockoutAnimationFinish)),
          OnBlockoutContinueClicked(std::move(onBlockoutContinueClicked)) {}

    Action OnWinAnimationFinish, OnBlockoutAnimationFinish, OnBlockoutContinueClicked;
};

class UIZentideController : public UIGameplayController<UIZentideView, UIZentideModel>, public IScreenController {
public:
    /// May be called before the screen appears.
    void ShowBlockOut(const Profile::Player& player, const std::string& location, int beatenPlayers, int totalPlayers,
                      bool blockoutWithGarbage);

private:
    void OnSetupController() override;
    void OnShowStart() override;
    void UpdateSessionStatus();
    void ProcessWin();

    std::shared_ptr<ZentideSession> zentideSession;
    bool isDecided = false;
};

} // namespace Quarrow::Vexa
