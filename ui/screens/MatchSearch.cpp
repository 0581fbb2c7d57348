/*
 * Runs a search for a match behind a loading popup. Start opens the popup, and once its view is
 * loaded, the request goes out; the answer leads to Succeed or Fail, the popup's callback to
 * Cancel. OnEnded is raised on failure and on cancelling, but not on success.
 */
#include "ui/screens/MatchSearch.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "base/Enumeration.h"

namespace Quarrow::Vexa {

void MatchSearch::Start(Mode chosen) {
    mode = std::move(chosen);
    matchLoadingPopup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UIMatchLoadingPopupView);
    matchLoadingPopup->Setup({}, {}, {}, {}, {}, [self = Ref(this)](auto&&) { self->Cancel(); });
    matchLoadingPopup->OnViewLoaded = [self = Ref(this)] {
        self->mode.request(
            [self](auto&&) {
                // The answer may arrive after the search is gone, so the handle is tested before
                // use.
                if (self)
                    self->Succeed();
            },
            [self](Server::MatchMakingError error) {
                if (self)
                    self->Fail(error);
            });
    };
}

void MatchSearch::Stop() {
    App().MultiplayerManager()->CancelRequest();
    App().UIManager()->Dismiss(matchLoadingPopup);
}

void MatchSearch::Succeed() {
    App().UIManager()->Dismiss(matchLoadingPopup);
    mode.enter();
}

void MatchSearch::Fail(Server::MatchMakingError error) {
    mode.reportError(NameOf(error));
    App().UIManager()->Dismiss(matchLoadingPopup);
    // Listeners hear of the end before the error popup opens, and so before leave can run.
    OnEnded();
    App().MultiplayerManager()->ShowMatchErrorPopup(error, mode.leave);
}

void MatchSearch::Cancel() {
    Stop();
    App().Analytics()->ClearInstanceId();
    OnEnded();
    if (mode.leave)
        mode.leave();
}

} // namespace Quarrow::Vexa
