// The actions for the buttons and the countdown of a playing screen. The game mode provides them.
#pragma once

#include "app/Names.h"
#include "app/views/UIModel.h"

namespace Quarrow::Vexa {

/// Any of them may be empty.
struct GameplayActions {
    Action OnClickPauseButton, OnClickResumeButton, OnClickQuitButton, CountDownFinish;
};

class UIGameplayModel : public UIModel, public GameplayActions {
public:
    UIGameplayModel(std::string assetId, GameplayActions actions)
        : UIModel(std::move(assetId), false), GameplayActions(std::move(actions)) {
        ReplacesSameScreen = true; // a game that starts from the last game's screen gets a screen of its own
    }
};

} // namespace Quarrow::Vexa
