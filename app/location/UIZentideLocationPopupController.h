// Asks a player who enters a tournament whether the game may know where they are. Its owner closes it.
#pragma once

#include "app/device/ILocation.h"
#include "app/views/UIController.h"
#include "app/views/popups/BoundedLabel.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class UIZentideLocationPopupController;

class UIZentideLocationModel : public UIModel {
public:
    using Callback = std::function<void(Ref<UIZentideLocationPopupController>)>;

    UIZentideLocationModel(std::string id, std::string popupContent, std::string url, std::string urlDisplayName,
                           Callback onClickAccept, Callback onClickCancel)
        : UIModel(std::move(id), false),
          PopupContent(std::move(popupContent)),
          Url(std::move(url)),
          UrlDisplayName(std::move(urlDisplayName)),
          OnClickAccept(std::move(onClickAccept)),
          OnClickCancel(std::move(onClickCancel)) {}

    std::string PopupContent, Url, UrlDisplayName;
    Callback OnClickAccept, OnClickCancel;
};

class UIZentideLocationPopupView : public UIView {
public:
    Event<> OnClickAccept, OnClickBack, OnClickDontAskAgain;

    static void Fields(FieldList& f);

    /// The link shows its address if it has no name. Without an address there is no link.
    void Setup(const std::string& content, const std::string& url, const std::string& urlDisplayName);
    void ShowSheet(bool shown) { sheet->SetActive(shown); }

private:
    void Initialize() override;

    Ref<BoundedLabel> popupContentText;
    Ref<SceneObject> sheet;
    Ref<Text> urlText;                                          // optional
    Ref<Button> acceptButton, cancelButton, dontAskAgainButton; // optional
};

class UIZentideLocationPopupController : public UIController<UIZentideLocationPopupView, UIZentideLocationModel> {
public:
    static constexpr const char* DontShowAgainKey = "LocationBannerDontShowAgain";

    /// The callback runs when the system has an answer to a request for the permission. A later call replaces it.
    void SubscribeToPermissionChanged(Action callback) { onPermissionChanged = std::move(callback); }

private:
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnClickDontAskAgain();
    void OnGetPermission(LocationAuthState state);

    Action onPermissionChanged;
};

} // namespace Quarrow::Vexa
