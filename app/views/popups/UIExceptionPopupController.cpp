/*
 * Fills the exception popup in two stages. Initialize writes the facts that don't depend on the
 * exception, namely environment, build number and theme, and the controller copies the exception
 * type and stacktrace from the model when a show starts.
 */
#include "app/views/popups/UIExceptionPopupController.h"

#include "app/profile/ProfileManager.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "protocol/config.h"

namespace Quarrow::Vexa {

const Registered<UIExceptionPopupView> registeredUIExceptionPopupController;

UIExceptionModel::UIExceptionModel(std::string id, std::string exceptionType, std::string stacktrace, Action onClose)
    : UIModel(std::move(id), false),
      ExceptionType(std::move(exceptionType)),
      Stacktrace(std::move(stacktrace)),
      OnClose(std::move(onClose)) {}

void UIExceptionPopupView::Fields(FieldList& f) {
    MessagePopupView::Fields(f);
    f("environmentLabel", &UIExceptionPopupView::environmentLabel)("themeLabel", &UIExceptionPopupView::themeLabel);
    f("buildNumberLabel", &UIExceptionPopupView::buildNumberLabel);
}

void UIExceptionPopupView::Initialize() {
    MessagePopupView::Initialize();
    environmentLabel->SetContent("Environment: Production");
    buildNumberLabel->SetContent("BuildNumber: " + AppInfo::BuildNumber());
    ShowTheme();
}

void UIExceptionPopupView::ShowTheme() {
    const Config::Data* data = ConfigManager::Data();
    const Profile::Player* player = ProfileManager::Player();
    // Each of these can be null, for example when the exception comes before the first
    // configuration load. The theme label then keeps the content it had.
    if (!data || !player || !player->playerPreferences)
        return;
    const std::string& id = player->playerPreferences->selectedTheme;
    // An id that the configuration doesn't list, or a theme without a name, also leaves the label
    // alone. A theme "Dusk" with the id "t1" gives "Theme: Dusk (t1)".
    if (const Config::Theme* theme = data->themes.Find(id); theme && theme->name)
        themeLabel->SetContent("Theme: " + theme->name->value + " (" + id + ")"); // untranslated, for developers
}

void UIExceptionPopupController::OnShowStart() {
    MessagePopupController::OnShowStart();
    View()->Setup(Model()->ExceptionType, Model()->Stacktrace);
}

} // namespace Quarrow::Vexa
