// The waiting room of a tournament whose lobby isn't open yet. It enters the lobby by itself.
#pragma once

#include "app/views/UIController.h"
#include "backend/ZentEventInfo.h"
#include "tournament/details/UIZentideDetailsView.h"
#include "ui/screens/MatchSearch.h"

namespace Quarrow::Vexa {

class UIZentideDetailsController : public UIController<UIZentideDetailsView> {
    using ZentEvent = std::optional<ZentEventInfo>;

    void OnSetupController() override;
    ViewAssets GetRequestedAssets() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;
    void OnHideEnd() override;

    void SubscribeToView();
    void ChangeLobbyState(const ZentEvent& zentEvent);

    /// Does nothing when it was called before.
    void EnterZentideLobby(const ZentEventInfo& zentEvent);
    /// Leads home when the lobby closes before the player has answered.
    Routine WatchLobbyClose(ZentEventInfo zentEvent);
    void RequestZentideMatch(const ZentEventInfo& zentEvent);
    void LobbyBackHandler();

    ZentEvent shownEvent;
    bool enteringLobby = false;
    MatchSearch matchSearch;
};

} // namespace Quarrow::Vexa
