/*
 * Connects the banner, the back button and the prize buttons of a waiting room's template.
 * ShowPrizes looks up the event that can be entered now, fills both prize buttons and remembers
 * the id of its prize set, which the list popup needs when it is opened later. Both prize buttons
 * share one popup.
 */
#include "tournament/details/TemplateZtDetailsView.h"

#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "tournament/ZentideManager.h"
#include "tournament/prizes/UIPrizeDrawsListPopupController.h"

namespace Quarrow::Vexa {

const Registered<TemplateZtDetailsView> registeredTemplateZtDetailsView;

void TemplateZtDetailsView::Fields(FieldList& f) {
    using View = TemplateZtDetailsView;
    f("cancelButton", &View::cancelButton)("zentBanner", &View::zentBanner);
    f("prizeDrawButton1", &View::prizeDrawButton1)("prizeDrawButton2", &View::prizeDrawButton2);
}

void TemplateZtDetailsView::OnCreate() {
    // The parts are used without a null check here and below, so a template has to provide them
    // all.
    cancelButton->OnClick.Add(this, [this] { OnLobbyBack(); });
    zentBanner->InitializeBanner();
    for (const auto& button : {prizeDrawButton1, prizeDrawButton2})
        button->OnPrizeDrawButtonPressed.Add(this, &TemplateZtDetailsView::OpenPrizeDrawList);
}

void TemplateZtDetailsView::Setup(Ref<IAssetLoader> loader, const std::vector<std::string>& withTemplates,
                                  Ref<Component> sourceOverride, bool isTopView) {
    TemplateAssetView::Setup(loader, withTemplates, sourceOverride, isTopView);
    ShowPrizes();
}

void TemplateZtDetailsView::ShowZentEvent() {
    ShowPrizes();
    zentBanner->ShowZentEvent();
}

void TemplateZtDetailsView::ShowPrizes() {
    const std::optional<ZentEventInfo> zentEvent = App().ZentideManager()->EventToEnter();
    // Without an event, the buttons and prizeDrawSetId keep what they had before.
    if (!zentEvent)
        return;
    prizeDrawSetId = zentEvent->zentideEvent->prizeDrawSetId;
    const PrizeDrawBag prizes(ConfigManager::Active().prizeDrawSets.at(prizeDrawSetId));
    prizeDrawButton1->Setup(prizes);
    prizeDrawButton2->Setup(prizes);
}

void TemplateZtDetailsView::SubscribeEvents() {
    prizeDrawButton1->SubscribeEvents();
    prizeDrawButton2->SubscribeEvents();
}

void TemplateZtDetailsView::CleanUp() {
    prizeDrawButton1->UnsubscribeEvents();
    prizeDrawButton2->UnsubscribeEvents();
    ClosePrizeDrawList();
    zentBanner->CloseRemindersPopup();
}

void TemplateZtDetailsView::OpenPrizeDrawList() {
    // While a list is held, another press does nothing. The popup's callback may come after this
    // view is gone, so it checks its Ref first.
    if (!prizeDrawListPopup)
        prizeDrawListPopup = App().UIManager()->ShowPopup<UIPrizeDrawsListPopupController>(
            ViewModelID::UIPrizeDrawsListPopupView, prizeDrawSetId, [self = Ref(this)] {
                if (self)
                    self->ClosePrizeDrawList();
            });
}

void TemplateZtDetailsView::ClosePrizeDrawList() {
    // The field is emptied before Dismiss runs, so a nested call passes null instead of the same
    // popup again. CleanUp also comes here when no list is open.
    App().UIManager()->Dismiss(std::exchange(prizeDrawListPopup, nullptr));
}

} // namespace Quarrow::Vexa
