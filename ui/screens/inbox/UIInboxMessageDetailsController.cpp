/*
 * Shows one message in full and tells the server that it has been read. The controller passes the
 * message and the asset loader to the view as the screen begins to show; the view builds the
 * content once the screen is there, and destroys it after hiding. Going back waits a limited time
 * for the server's answer, so that the inbox doesn't open with the message still unread if that
 * can be avoided.
 */
#include "ui/screens/inbox/UIInboxMessageDetailsController.h"

#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "app/views/loading/ViewAssets.h"
#include "app/views/transitions/UIBaseTransition.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "runtime/core/Time.h"
#include "ui/screens/inbox/InboxDisplays.h"
#include "ui/screens/inbox/TemplateInboxMessageView.h"
#include "ui/screens/inbox/UIInboxController.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UIInboxMessageDetailsView> registeredUIInboxMessageDetailsView;

void ShowInbox() {
    App().UIManager()->ShowScreen<UIInboxController>(ViewModelID::UIInboxView);
}

} // namespace

void UIInboxMessageDetailsView::Fields(FieldList& f) {
    using View = UIInboxMessageDetailsView;
    f("backButton", &View::backButton)("detailsContainer", &View::detailsContainer);
    f("detailsTransition", &View::detailsTransition);
}

void UIInboxMessageDetailsView::Initialize() {
    Relay(backButton, OnClickBack);
    detailsTransition->Initialize();
}

// Only stores what SetupContent needs later, so this has to run before FinishSetup.
void UIInboxMessageDetailsView::StartSetup(const Profile::InboxMessage& targetMessage, Ref<IAssetLoader> loader) {
    inboxMessage = targetMessage;
    assetLoader = loader;
}

void UIInboxMessageDetailsView::FinishSetup() {
    // Whatever happens, the player must be able to leave.
    Guarded("an inbox message", [this] { SetupContent(); });
    // This stands outside the guarded part, so the transition also plays when the message has no
    // display and the container stays empty.
    detailsTransition->PlayTransition(TransitionType::In, {});
}

void UIInboxMessageDetailsView::SetupContent() {
    const Config::InboxDisplay* display = DisplayOf(inboxMessage);
    if (!display)
        return;
    // An asset id that isn't configured makes this lookup fail, which is left to the guard in
    // FinishSetup.
    const Config::Asset& asset = ConfigManager::Active().assets.at(display->fullAssetId);
    messageDetailsObject = assetLoader->GetAsset<SceneObject>(asset)->Instantiate(detailsContainer);
    messageDetailsObject->StretchToFill();
    if (const auto view = Object().GetComponent<TemplateInboxMessageView>())
        view->Setup(&inboxMessage, assetLoader, display->fullTemplateIds);
}

void UIInboxMessageDetailsView::Teardown() {
    // The member is cleared before the object is destroyed, so a second call does nothing, nor
    // does one after a setup that built no content.
    if (const auto details = std::exchange(messageDetailsObject, nullptr))
        details->Destroy();
}

ViewAssets UIInboxMessageDetailsController::GetRequestedAssets() {
    ViewAssets assets;
    // With an unknown display nothing is requested. The screen still opens, and SetupContent makes
    // the same test before it uses an asset.
    if (const Config::InboxDisplay* display = DisplayOf(Model()->InboxMessage)) {
        AddPreviewAssets(*display, assets);
        AddFullAssets(*display, assets);
    }
    return assets;
}

void UIInboxMessageDetailsController::OnShowStart() {
    UIController::OnShowStart();
    const Profile::InboxMessage& message = Model()->InboxMessage;
    View()->StartSetup(message, TemplateAssetLoader().get());
    // Set before the request goes out: if the callback ran at once, a later assignment would
    // overwrite its false, and going back would wait for nothing. A message that was read before
    // needs no wait.
    waitForReadResponse = message.unread;
    if (message.unread)
        App().ServerConnection()->RequestReadInboxMessage(message.inboxMessageId, [self = Ref(this)] {
            // The answer may come when this controller is already gone, hence the test.
            if (self)
                self->waitForReadResponse = false;
        });
}

void UIInboxMessageDetailsController::OnShowEnd() {
    SubscribeToView(); // so that the player can leave while the content still comes in
    View()->FinishSetup();
}

void UIInboxMessageDetailsController::SubscribeToView() {
    Listen(View()->OnClickBack, &UIInboxMessageDetailsController::GoBackClicked);
}

void UIInboxMessageDetailsController::OnHideStart() {
    UIController::OnHideStart();
    App().UIManager()->Dismiss(loadingPopup);
}

void UIInboxMessageDetailsController::OnHideEnd() {
    UIController::OnHideEnd();
    View()->Teardown();
}

// Leaves at once if no answer is outstanding. Otherwise the first click starts the wait, and
// further clicks do nothing while its popup is up, so only one wait runs at a time.
void UIInboxMessageDetailsController::GoBackClicked() {
    if (!waitForReadResponse)
        ShowInbox();
    else if (!loadingPopup)
        View()->StartRoutine(WaitForReadResponse());
}

Routine UIInboxMessageDetailsController::WaitForReadResponse() {
    loadingPopup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UILoadingPopupView);
    constexpr double mostSeconds = 5;
    // The limit counts from the click, not from the request. Who goes back 3 seconds after opening
    // the message leaves at 8 seconds at the latest.
    co_await Until([this, end = Time::RealNow() + mostSeconds] {
        return !waitForReadResponse || Time::RealNow() >= end; // the message is read, even if the list doesn't say so
    });
    ShowInbox(); // which also ends the popup
}

} // namespace Quarrow::Vexa
