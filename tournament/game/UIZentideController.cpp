#include "tournament/game/UIZentideController.h"

#include "app/core/AppManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Vexa {

void UIZentideController::OnSetupController() {
    zentideSession = std::dynamic_pointer_cast<ZentideSession>(App().MultiplayerManager()->MultiplayerSession());
}

void UIZentideController::OnShowStart() {
    UIGameplayController::OnShowStart();
    if (!zentideSession)
        return;
    Listen(zentideSession->OnSessionStatusChanged, [this](ZentideStatus) { UpdateSessionStatus(); });
    UpdateSessionStatus();
}

void UIZentideController::UpdateSessionStatus() {
    if (zentideSession->CurrentSessionStatus() == ZentideStatus::ZentideYouWin)
        ProcessWin();
}

void UIZentideController::ProcessWin() {
    if (!std::exchange(isDecided, true))
        Run(Model()->OnWinAnimationFinish);
}

void UIZentideController::ShowBlockOut(const Profile::Player&, const std::string&, int, int, bool) {
    if (std::exchange(isDecided, true))
        return;
    const auto finish = [this] {
        Run(Model()->OnBlockoutAnimationFinish);
        Run(Model()->OnBlockoutContinueClicked);
    };
    Tween::Delay(1, finish).OwnedBy(*this); // the engine is in the middle of a step
}

} // namespace Quarrow::Vexa
