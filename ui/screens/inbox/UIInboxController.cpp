/*
 * Runs the inbox screen. The view starts its setup when the screen begins to show and finishes it
 * once the screen is there, after the listeners are in place. A click on a preview opens the
 * details screen, and the bulk button starts a routine that asks the server to mark messages as
 * read and then refreshes the list.
 */
#include "ui/screens/inbox/UIInboxController.h"

#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/views/UIManager.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "app/views/loading/ViewAssets.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "runtime/core/Time.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/inbox/InboxDisplays.h"
#include "ui/screens/inbox/UIInboxMessageDetailsController.h"

namespace Quarrow::Vexa {

ViewAssets UIInboxController::GetRequestedAssets() {
    ViewAssets assets;
    // Previews of all configured displays are requested, whichever messages there are, so the
    // request doesn't depend on the list.
    for (const auto& [id, display] : ConfigManager::Active().inboxDisplays)
        AddPreviewAssets(display, assets);
    return assets;
}

void UIInboxController::OnShowStart() {
    UIController::OnShowStart();
    View()->StartSetup(TemplateAssetLoader().get());
}

void UIInboxController::OnShowEnd() {
    SubscribeToView(); // so that the player can leave while the content still comes in
    View()->FinishSetup();
}

void UIInboxController::SubscribeToView() {
    Listen(View()->OnClickBack, ShowHomeScreen);
    Listen(View()->OnClickMessagePreview, &UIInboxController::MessagePreviewClicked);
    Listen(View()->OnClickBulkRead, [this](const auto&) { View()->StartRoutine(ReadAll()); });
}

void UIInboxController::OnHideStart() {
    UIController::OnHideStart();
    // ReadAll may still be waiting when the screen is left, and its popup must not stay over the
    // next one.
    App().UIManager()->Dismiss(loadingPopup);
}

void UIInboxController::OnHideEnd() {
    UIController::OnHideEnd();
    View()->Teardown();
}

void UIInboxController::MessagePreviewClicked(const Profile::InboxMessage& inboxMessage) {
    App().UIManager()->ShowScreen<UIInboxMessageDetailsController>(
        std::make_shared<UIInboxMessageDetailsModel>(inboxMessage));
}

Routine UIInboxController::ReadAll() {
    loadingPopup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UILoadingPopupView);
    // Shared with the callback, because an answer may come after the time limit, when this routine
    // has ended. Empty means no answer yet; false means that the request failed.
    const auto answer = std::make_shared<std::optional<bool>>();
    // Without a list of ids, the server decides which messages are read.
    App().ServerConnection()->RequestBulkReadInboxMessages(std::nullopt,
                                                           [answer](bool isAnswered) { *answer = isAnswered; });
    constexpr double mostSeconds = 10;
    co_await Until([answer, end = Time::RealNow() + mostSeconds] { return *answer || Time::RealNow() >= end; });
    // A timeout and a failed request both count as not read, and lead to the same popup below.
    const bool isRead = answer->value_or(false);
    if (isRead)
        co_await View()->StartRoutine(View()->RefreshView()); // which may fail, and the popup has to go all the same
    App().UIManager()->Dismiss(loadingPopup);
    if (!isRead)
        App().ErrorManager()->ShowNoAnswerPopup();
}

} // namespace Quarrow::Vexa
