// The alert that asks whether content may be downloaded now, and in future without asking. It closes itself.
#pragma once

#include "app/views/UIController.h"
#include "app/views/popups/BoundedLabel.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/Toggle.h"

namespace Quarrow::Vexa {

class UIDLCConsentPopupModel : public UIModel {
public:
    UIDLCConsentPopupModel(std::string id, std::string dlcRequesterID, std::string titleString, std::string bodyString,
                           std::string acceptButtonString, std::string toggleLabelString, bool autoDownloadBool,
                           Action onAccept, Action onCancel, std::function<void(bool)> onToggleChange);

    /// The analytics name of the view that needs the content.
    std::string DLCRequesterID;
    std::string TitleString, BodyString, AcceptButtonString, ToggleLabelString;
    bool AutoDownloadBool;
    /// These run before the alert closes, and may show the next alert.
    Action OnAccept, OnCancel;
    /// Runs when the player moves the switch. It also runs before an accept, with the switch's state, and before a
    /// cancel, with false.
    std::function<void(bool)> OnToggleChange;
};

class UIDLCConsentPopupView : public UIView {
public:
    Event<> OnAccept, OnCancel;
    Event<bool> OnToggleChange;

    static void Fields(FieldList& f);

    void Setup(std::string_view title, std::string_view body, std::string_view acceptLabel,
               std::string_view toggleLabel, bool autoDownload);

private:
    void Initialize() override;
    void AcceptButtonClick();
    void CloseButtonClick();
    void ToggleValueChange(bool value) { OnToggleChange(value); }

    Ref<BoundedLabel> titleText, bodyText, acceptButtonText, toggleLabelText;
    Ref<Button> acceptButton, closeButton;
    Ref<Toggle> automaticDownloadToggle;
};

class UIDLCConsentPopupController : public UIController<UIDLCConsentPopupView, UIDLCConsentPopupModel> {
public:
    static constexpr const char* ClassName = "UIDLCConsentPopupController";

private:
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnClickAcceptHandler();
    void OnClickCancelHandler();
    void OnToggleChangeHandler(bool value);
};

} // namespace Quarrow::Vexa
