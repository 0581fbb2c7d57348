// The search for a match that a screen starts. Meanwhile a popup lets the player give up.
#pragma once

#include "realtime/match/MultiplayerManager.h"

namespace Quarrow::Vexa {

class UIBasicPopupController;

class MatchSearch : public Trackable {
public:
    using SuccessCallback = MultiplayerManager::SuccessCallback;
    using FailCallback = MultiplayerManager::FailCallback;

    /// What differs from one search to another.
    struct Mode {
        /// Asks for a match. Called when the popup is on the screen.
        std::function<void(SuccessCallback, FailCallback)> request;
        /// Reports the name of the error to analytics.
        std::function<void(const std::string&)> reportError;
        /// Shows the lobby.
        Action enter;
        /// Called when the player has given up or has read the error. Without it, they stay on the screen.
        Action leave;
    };

    /// Raised when the search has ended without a match, whether it failed or the player gave up.
    Event<> OnEnded;

    void Start(Mode chosen);
    /// Ends the search without telling anybody. Does nothing once the player has a seat.
    void Stop();
    /// Ends the search because the player has given up.
    void Cancel();

private:
    void Succeed();
    void Fail(Server::MatchMakingError error);

    Mode mode;
    Ref<UIBasicPopupController> matchLoadingPopup;
};

} // namespace Quarrow::Vexa
