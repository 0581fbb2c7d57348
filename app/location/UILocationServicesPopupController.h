// Asks the player to switch on the device's location service.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UILocationServicesModel : public UIModel {
public:
    UILocationServicesModel(std::string id, Action onFinish, Action onCancel)
        : UIModel(std::move(id), false), OnFinish(std::move(onFinish)), OnCancel(std::move(onCancel)) {}

    Action OnFinish, OnCancel;
};

class UILocationServicesPopupView : public UIView {
public:
    Event<> OnClickAccept, OnClickBack;

    static void Fields(FieldList& f);

    /// On a desktop, which has no page of settings to open, this shows what the player can do there instead.
    void Setup(std::string_view cityName);

private:
    void Initialize() override;

    Ref<Text> labelText; // with {0} for the city
    FormattedTMPText label;
    std::vector<Ref<Button>> backButtons;
    Ref<Button> acceptButton;
    std::vector<Ref<SceneObject>> iosInstructions, androidInstructions, desktopInstructions;
};

/// It finishes when the player returns to the game with the service switched on.
class UILocationServicesPopupController : public UIController<UILocationServicesPopupView, UILocationServicesModel> {
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnClickAcceptHandler();
    void OnClickBackHandler();
    void OnApplicationFocusChange(bool hasFocus);
    void OnResumeApplication();
};

} // namespace Quarrow::Vexa
