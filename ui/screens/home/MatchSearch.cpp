/*
 * Opens the loading popup, sends the request once the popup's view has loaded, and ends in
 * success, failure or cancellation. Success enters the lobby without raising OnEnded; the other
 * two go through End, which lets the owner restore what it changed for the search.
 */
#include "ui/screens/home/MatchSearch.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "runtime/core/Words.h"

namespace Quarrow::Vexa {

void MatchSearch::Start(Mode chosen) {
    mode = std::move(chosen);
    matchLoadingPopup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UIMatchLoadingPopupView);
    matchLoadingPopup->Setup({}, {}, {}, {}, {}, [self = Ref(this)](auto&&) { self->Cancel(); });
    matchLoadingPopup->OnViewLoaded = [self = Ref(this)] {
        self->mode.request(
            [self](auto&&) {
                if (self)
                    self->Succeed();
            },
            [self](Server::MatchMakingError error) {
                if (self)
                    self->Fail(error);
            });
    };
}

void MatchSearch::Succeed() {
    App().UIManager()->Dismiss(matchLoadingPopup);
    mode.enter();
}

void MatchSearch::Fail(Server::MatchMakingError error) {
    mode.reportError(WordOf(error));
    // The loading popup is dismissed before the error popup is asked for.
    End();
    App().MultiplayerManager()->ShowMatchErrorPopup(error);
}

void MatchSearch::Cancel() {
    App().MultiplayerManager()->CancelRequest();
    // No match will follow, so the instance id set for this attempt must not stay behind.
    App().Analytics()->ClearInstanceId();
    End();
}

void MatchSearch::End() {
    App().UIManager()->Dismiss(matchLoadingPopup);
    OnEnded();
}

} // namespace Quarrow::Vexa
