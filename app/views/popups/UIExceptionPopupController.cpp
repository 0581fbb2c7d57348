#include "app/views/popups/UIExceptionPopupController.h"

#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "config/LocalizedText.h"

namespace Quarrow::Vexa {

const Registered<UIExceptionPopupView> registeredUIExceptionPopupController;

UIExceptionModel::UIExceptionModel(std::string id, std::string exceptionType, std::string stacktrace, Action onClose)
    : UIModel(std::move(id), false),
      ExceptionType(std::move(exceptionType)),
      Stacktrace(std::move(stacktrace)),
      OnClose(std::move(onClose)) {}

void UIExceptionPopupView::Fields(FieldList& f) {
    f("titleLabel", &UIExceptionPopupView::titleLabel)("environmentLabel", &UIExceptionPopupView::environmentLabel);
    f("buildNumberLabel", &UIExceptionPopupView::buildNumberLabel)("themeLabel", &UIExceptionPopupView::themeLabel);
    f("messageLabel", &UIExceptionPopupView::messageLabel)("button", &UIExceptionPopupView::button);
}

void UIExceptionPopupView::Initialize() {
    environmentLabel->SetContent("Environment: Production");
    buildNumberLabel->SetContent("BuildNumber: " + AppInfo::BuildNumber());
    ShowTheme();
    button->OnClick.Add(this, [this] { OnClickButton(); });
}

void UIExceptionPopupView::ShowTheme() {
    const Config::Data* data = ConfigManager::Data();
    const Profile::Player* player = ProfileManager::Player();
    if (!data || !player || !player->playerPreferences)
        return;
    const std::string& id = player->playerPreferences->selectedTheme;
    if (const Config::Theme* theme = data->themes.Find(id))
        themeLabel->SetContent("Theme: " + Config::LocalizedValue(theme->name) + " (" + id + ")");
}

void UIExceptionPopupView::Setup(std::string_view title, std::string_view message) {
    titleLabel->Show(title);
    messageLabel->Show(message);
}

void UIExceptionPopupController::OnShowStart() {
    UIController::OnShowStart();
    View()->Setup(Model()->ExceptionType, Model()->Stacktrace);
    SetButtonInteractable(true);
}

void UIExceptionPopupController::OnShowEnd() {
    Listen(View()->OnClickButton, &UIExceptionPopupController::OnClickButton);
}

void UIExceptionPopupController::OnClickButton() {
    Run(Model()->OnClose);
    App().UIManager()->ClosePopup(this);
}

} // namespace Quarrow::Vexa
