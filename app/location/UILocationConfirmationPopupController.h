// Offers to share the location, to a player who hasn't been asked yet. Its owner closes it.
#pragma once

#include "app/device/ILocation.h"
#include "app/views/popups/UIBasicPopupController.h"

namespace Quarrow::Vexa {

class UILocationConfirmModel : public UIModel {
public:
    using Callback = UIBasicPopupController::Callback;

    UILocationConfirmModel(std::string id, std::string title, std::string message, std::string acceptLabel,
                           std::string cancelLabel, Callback onClickAccept, Callback onClickCancel)
        : UIModel(std::move(id), false),
          Title(std::move(title)),
          Message(std::move(message)),
          AcceptLabel(std::move(acceptLabel)),
          CancelLabel(std::move(cancelLabel)),
          OnClickAccept(std::move(onClickAccept)),
          OnClickCancel(std::move(onClickCancel)) {}

    std::string Title, Message, AcceptLabel, CancelLabel;
    Callback OnClickAccept, OnClickCancel;
};

class UILocationConfirmationPopupController : public UIBasicPopupController {
public:
    using ModelType = UILocationConfirmModel;

    /// The callback runs when the system has an answer to a request for the permission. A later call replaces it.
    void SubscribeToPermissionChanged(Action callback) { OnPermissionChanged = std::move(callback); }

private:
    void OnShowStart() override;
    void OnShowEnd() override;
    void GetPermissionHandler(LocationAuthState state);

    Action OnPermissionChanged;
};

} // namespace Quarrow::Vexa
