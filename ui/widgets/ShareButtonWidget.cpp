/*
 * Shares a configured text whose wording and inserted prize depend on where the button stands. An
 * Init function sets the placement. A click then starts ShowShareDialog, which opens the sheet,
 * waits for it and passes the result to the template's callbacks. In the lobby, Update also
 * watches the entered tournament and switches the button off before the start.
 */
#include "ui/widgets/ShareButtonWidget.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "app/device/ShareExternalManager.h"
#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "backend/Deployment.h"
#include "base/Enumeration.h"
#include "config/LocalizedText.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {

namespace {

const Registered<ShareButtonWidget> registeredShareButtonWidget;

const Config::ShareText& ShareTextFor(WidgetPlacement placement) {
    const Config::Data& data = ConfigManager::Active();
    const Config::ShareSheetSettings& keys = data.shareSheetSettings.value();
    // The configuration holds keys into the table of texts, and a key without an entry throws. Any
    // placement other than Inbox and Lobby gets the home screen's text.
    if (placement == WidgetPlacement::Inbox)
        return data.shareText.at(keys.shareWinnerInboxMessage);
    return data.shareText.at(placement == WidgetPlacement::Lobby ? keys.shareZentideLobby : keys.shareHomeScreen);
}

/// What can be won in the tournament that the player has entered, or in the current one. None when that can't be added
/// up.
std::optional<std::int32_t> CurrentPrizeAmount() {
    const ZentideManager& tournament = *App().ZentideManager();
    // The prizes of the entered tournament take precedence, and the event window is consulted only
    // without them.
    if (const std::shared_ptr<PrizeDrawBag>& prizes = tournament.PrizeDrawBag())
        return prizes->TotalAmount();
    std::optional<std::int32_t> amount;
    Guarded("adding up the prizes of a tournament", [&] {
        const auto& window = tournament.ZentEventInfo();
        // Having no window or no event counts as a prize of 0, which is still put into the text.
        // The amount stays empty only if the calculation fails.
        amount = window && window->zentideEvent ? window->CalculateTotalPrizeDrawsAmount() : 0;
    });
    return amount;
}

} // namespace

void ShareButtonWidget::Fields(FieldList& f) {
    using Self = ShareButtonWidget;
    f("shareButton", &Self::shareButton)("onCopied", &Self::onCopied)("onFailed", &Self::onFailed);
}

void ShareButtonWidget::OnCreate() {
    shareButton->OnClick.Add(this, &ShareButtonWidget::OnShareButtonClicked);
}

void ShareButtonWidget::InitWidgetOnLobby() {
    Place(WidgetPlacement::Lobby);
    disableLobbyButtonTime = float(ConfigManager::Active().shareSheetSettings.value().disableLobbyButtonTime);
}

void ShareButtonWidget::InitWidgetOnWinnerInbox(const Profile::InboxMessage& message) {
    // The widget keeps its own copy, because the message is read again at each click, when the
    // caller's may be gone.
    inboxMessage = std::make_shared<Profile::InboxMessage>(message);
    Place(WidgetPlacement::Inbox);
}

void ShareButtonWidget::Place(WidgetPlacement placement) {
    // A widget that is placed again becomes usable again, even if Update had disabled it for an
    // earlier game.
    shareButton->SetInteractable(true);
    widgetPlacement = placement;
}

void ShareButtonWidget::Update() {
    // Once the button is disabled, this check ends the watch until Place enables it again.
    if (widgetPlacement != WidgetPlacement::Lobby || !shareButton->Interactable())
        return;
    const auto& window = App().ZentideManager()->EnteredEvent();
    // With a limit of 45 seconds, 46 remaining seconds leave the button on, while 45 or fewer
    // disable it. A start that has already passed gives a negative time and disables it too.
    if (window && window->GameStartRemainingTime() <= std::chrono::duration<double>(disableLobbyButtonTime))
        DisableWidgetButton();
}

void ShareButtonWidget::OnShareButtonClicked() {
    // The routine belongs to the application's coroutine manager, so that it can go on while the
    // sheet is open even if the widget goes away.
    App().CoroutineManager()->Play(ShowShareDialog());
}

Routine ShareButtonWidget::ShowShareDialog() {
    if (widgetPlacement == WidgetPlacement::Unassigned) {
        L::Warning("Unassinged widget placement!");
        co_return;
    }
    const Ref self(this); // the routine may outlive the widget
    co_await OpenShareSheet();
    // After the wait, the widget has to be checked before any member is touched. The result is
    // also dropped if the widget exists but no longer runs.
    if (self && IsRunning())
        ShowOutcome(ShareExternalManager::Instance().AnalyticsResult());
}

RoutineHandle ShareButtonWidget::OpenShareSheet() const {
    const Config::ShareText& share = ShareTextFor(widgetPlacement);
    const std::string pattern = LocalizedValue(share.text);
    // If the prize is unknown, the text stays empty, so that no unfilled pattern is shared.
    std::string text;
    if (widgetPlacement == WidgetPlacement::Inbox)
        text = Format(pattern, std::string(inboxMessage->prizeDisplay));
    else if (const auto amount = CurrentPrizeAmount())
        text = Format(pattern, *amount);
    const std::string messageId = inboxMessage ? inboxMessage->inboxMessageId : "";
    // This is sent before the sheet opens, so it counts attempts, whatever their outcome.
    App().Analytics()->SendShare(NameOf(widgetPlacement), messageId);
    // Nobody else can open a link to the server inside the game.
    const std::string link = Deployment::Current().HasOwnServer() ? "" : share.androidUrl;
    return ShareExternalManager::Instance().ShareApp(LocalizedValue(share.title), text,
                                                     LocalizedValue(share.pickerTitleText), link);
}

// Any other outcome calls neither callback.
void ShareButtonWidget::ShowOutcome(std::string_view outcome) const {
    if (outcome == "Clipboard")
        onCopied();
    else if (outcome == "Fail")
        onFailed();
}

} // namespace Quarrow::Vexa
