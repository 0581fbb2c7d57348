// The actions for the buttons and the countdown of a playing screen. The game mode provides them.
#pragma once

#include "app/Names.h"
#include "app/views/UIModel.h"

namespace Quarrow::Vexa {

class UIGameplayModel : public UIModel {
public:
    UIGameplayModel(std::string assetId, Action onClickPauseButton, Action onClickResumeButton,
                    Action onClickQuitButton, Action countDownFinish)
        : UIModel(std::move(assetId), false),
          OnClickPauseButton(std::move(onClickPauseButton)),
          OnClickResumeButton(std::move(onClickResumeButton)),
          OnClickQuitButton(std::move(onClickQuitButton)),
          CountDownFinish(std::move(countDownFinish)) {
        ReplacesSameScreen = true; // a game that starts from the last game's screen gets a screen of its own
    }

    Action OnClickPauseButton, OnClickResumeButton, OnClickQuitButton, CountDownFinish;
};

} // namespace Quarrow::Vexa
