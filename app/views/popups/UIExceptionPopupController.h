// Shows developers an exception with its trace and the facts of the build. Its asset id is "UIExceptionPopupView".
#pragma once

#include "app/views/popups/MessagePopup.h"

namespace Quarrow::Vexa {

class UIExceptionModel : public UIModel {
public:
    /// Markup in the texts is shown as it is written.
    UIExceptionModel(std::string id, std::string exceptionType, std::string stacktrace, Action onClose = {});

    std::string ExceptionType, Stacktrace;
    Action OnClose;
};

class UIExceptionPopupView : public MessagePopupView {
public:
    static void Fields(FieldList& f);

private:
    void Initialize() override;
    void ShowTheme();

    Ref<Text> environmentLabel, buildNumberLabel, themeLabel;
};

class UIExceptionPopupController
    : public MessagePopupController<UIExceptionPopupView, UIExceptionModel, &UIExceptionModel::OnClose> {
    void OnShowStart() override;
};

} // namespace Quarrow::Vexa
