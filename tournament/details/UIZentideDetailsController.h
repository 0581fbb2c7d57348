// The waiting room of a tournament whose lobby isn't open yet. It enters the lobby by itself.
#pragma once

#include "app/views/UIController.h"
#include "backend/ZentEventInfo.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UIBasicPopupController;

class UIZentideDetailsView : public UIView {
public:
    Event<> OnLobbyBack;

    static void Fields(FieldList& f);

private:
    void Initialize() override { Relay(cancelButton, OnLobbyBack); }

    Ref<Button> cancelButton;
};

class UIZentideDetailsController : public UIController<UIZentideDetailsView> {
    void OnShowEnd() override;

    void ChangeLobbyState(const std::optional<ZentEventInfo>& zentEvent);
    void EnterZentideLobby(const ZentEventInfo& zentEvent);
    void RequestZentideMatch(const ZentEventInfo& zentEvent);
    void LobbyBackHandler();

    bool enteringLobby = false;
    Ref<UIBasicPopupController> matchLoadingPopup;
};

} // namespace Quarrow::Vexa
