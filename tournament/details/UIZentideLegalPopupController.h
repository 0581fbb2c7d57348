// Asks a player who may win prizes to accept the rules of a tournament, while its lobby is open.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "backend/ZentEventInfo.h"
#include "runtime/controls/Button.h"
#include "tournament/CupPopupController.h"

namespace Quarrow::Vexa {

class AnalyticsManager;

class UIZentideLegalModel : public UIModel {
public:
    UIZentideLegalModel(std::string id, Action onClickAccept, Action onClickCancel, std::string legalURL,
                        Vexa::ZentEventInfo zentEventInfo, Action onLobbyClose = {})
        : UIModel(std::move(id), false),
          OnClickAccept(std::move(onClickAccept)),
          OnClickCancel(std::move(onClickCancel)),
          OnLobbyClose(std::move(onLobbyClose)),
          LegalURL(std::move(legalURL)),
          ZentEventInfo(std::move(zentEventInfo)) {}

    Action OnClickAccept, OnClickCancel;
    Action OnLobbyClose; // runs once, if the player hasn't answered by then
    std::string LegalURL;
    Vexa::ZentEventInfo ZentEventInfo;
};

/// The authored texts have {0} for the link, the amount and the time.
class UIZentideLegalPopupView : public UIView {
public:
    /// OnLobbyClose is raised in every frame from then on.
    Event<> OnClickAccept, OnClickCancel, OnLobbyClose;

    static void Fields(FieldList& f);

    void Setup(const std::string& legalURL, const ZentEventInfo& zentEvent);

private:
    void Initialize() override;
    void Update() override;
    void UpdateCountdown();

    Ref<Text> contentText, cashPrizeAmountText, zentideCountdownText;
    std::string lobbyTimerTextFormat = "{0:00}:{1:00}";
    Ref<Button> acceptButton, cancelButton; // optional
    FormattedTMPText content, cashPrizeAmount, zentideCountdown;
    std::optional<ZentEventInfo> zentEventInfo;
};

class UIZentideLegalPopupController : public CupPopupController<UIZentideLegalPopupView, UIZentideLegalModel> {
    void OnShowStart() override;
    void OnShowEnd() override;
    void Answer(const Action& callback, void (AnalyticsManager::*report)());
};

} // namespace Quarrow::Vexa
