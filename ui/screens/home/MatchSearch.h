// The search for a match that the home screen starts. Meanwhile a popup lets the player give up.
#pragma once

#include "realtime/match/MultiplayerManager.h"

namespace Quarrow::Vexa {

class UIBasicPopupController;

class MatchSearch : public Trackable {
public:
    using SuccessCallback = MultiplayerManager::SuccessCallback;
    using FailCallback = MultiplayerManager::FailCallback;

    /// What differs between a battle and a tournament.
    struct Mode {
        /// Asks for a match. Called when the popup is on the screen.
        std::function<void(SuccessCallback, FailCallback)> request;
        /// Reports the name of the error to analytics.
        std::function<void(const std::string&)> reportError;
        /// Shows the lobby.
        Action enter;
    };

    /// Raised when the search has ended without a match, whether it failed or the player gave up.
    Event<> OnEnded;

    void Start(Mode chosen);

private:
    void Succeed();
    void Fail(Server::MatchMakingError error);
    void Cancel();
    void End();

    Mode mode;
    Ref<UIBasicPopupController> matchLoadingPopup;
};

} // namespace Quarrow::Vexa
