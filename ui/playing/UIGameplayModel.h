// What the buttons and the countdown of a playing screen lead to. The mode of the game provides it.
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
        ReplacesItsLike = true; // each game has a screen of its own, also one that begins from the last one's
    }

    Action OnClickPauseButton, OnClickResumeButton, OnClickQuitButton, CountDownFinish;
};

} // namespace Quarrow::Vexa
