// The playing screen of a solo game: it opens the pause popup, and the block-out popup at the end.
#pragma once

#include "ui/playing/UIGameplayController.h"

namespace Quarrow::Vexa {

class UIMarathonGameController : public UIGameplayController<UIGameplayView, UIGameplayModel>,
                                 public IScreenController {
public:
    void ShowMarathonBlockout(int score);

private:
    void OnShowStart() override;
    void OnHideStart() override;
    /// Does nothing for a game that is paused, over or gone.
    void ClickPauseHandler() override;
    void ClickResumeHandler() override;
    void ClickQuitHandler() override;
    /// A game that is being played is paused, below the popup that is to come. A countdown only waits.
    void WaitForErrors();
    void GoOnAfterErrors();
    void OnQuitClicked(Ref<UIBaseController> blockoutPopup);
};

} // namespace Quarrow::Vexa
