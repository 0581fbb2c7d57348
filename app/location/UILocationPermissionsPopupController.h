// Leads a player who has refused the location to the page of the system's settings that can allow it.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UILocationPermissionModel : public UIModel {
public:
    UILocationPermissionModel(std::string id, Action onFinish, Action onCancel)
        : UIModel(std::move(id), false), OnFinish(std::move(onFinish)), OnCancel(std::move(onCancel)) {}

    Action OnFinish, OnCancel;
};

class UILocationPermissionsPopupView : public UIView {
public:
    Event<> OnClickBack, OnClickGoToSettings;

    static void Fields(FieldList& f);

    void Setup(std::string_view cityName);

private:
    void Initialize() override;

    Ref<Button> backButton, goToSettingsButton;
    Ref<Text> instructionText; // with {0} for the city
    FormattedTMPText instruction;
    Ref<SceneObject> iosInstructions, androidInstructions; // optional
};

/// It finishes when the player returns to the game with the location allowed.
class UILocationPermissionsPopupController
    : public UIController<UILocationPermissionsPopupView, UILocationPermissionModel> {
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnApplicationFocusChange(bool hasFocus);
};

} // namespace Quarrow::Vexa
