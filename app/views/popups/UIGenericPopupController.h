// The message box of the whole game: a title, a message and one button.
#pragma once

#include "app/views/popups/MessagePopup.h"

namespace Quarrow::Vexa {

class UIGenericPopupModel : public UIModel {
public:
    /// The texts may contain markup, and may be of any length.
    UIGenericPopupModel(std::string id, std::string title, std::string message, std::string acceptLabel,
                        Action onClickButton = {});

    std::string Title, Message, AcceptLabel;
    Action OnClickButton;
};

class UIGenericPopupView : public MessagePopupView {
public:
    static void Fields(FieldList& f);

    void Setup(std::string_view title, std::string_view message, std::string_view buttonText);

private:
    Ref<BoundedLabel> buttonLabel;
};

class UIGenericPopupController
    : public MessagePopupController<UIGenericPopupView, UIGenericPopupModel, &UIGenericPopupModel::OnClickButton> {
    void OnShowStart() override;
};

} // namespace Quarrow::Vexa
