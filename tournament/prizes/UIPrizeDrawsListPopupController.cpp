/*
 * Lists a configured set of prizes in a popup, with their total on top. OnSetupController builds
 * the bag, which GetRequestedAssets and OnShowStart dereference unchecked, so it has to run before
 * them. The back button is heard only from OnShowEnd on, and runs the model's OnClose.
 */
#include "tournament/prizes/UIPrizeDrawsListPopupController.h"

#include "app/views/loading/TemplateAssetLoader.h"
#include "backend/ConfigManager.h"
#include "tournament/prizes/PrizeMoney.h"

namespace Quarrow::Vexa {

const Registered<UIPrizeDrawsListPopupView> registeredUIPrizeDrawsListPopupView;

void UIPrizeDrawsListPopupView::Fields(FieldList& f) {
    using View = UIPrizeDrawsListPopupView;
    f("backButton", &View::backButton)("amountLabel", &View::amountLabel)("itemsRoot", &View::itemsRoot);
    f("itemSpawnRate", &View::itemSpawnRate);
}

void UIPrizeDrawsListPopupView::Initialize() {
    Relay(backButton, OnClickBack);
    amount = FormattedTMPText(amountLabel, {"prizedraw.totalamount"});
}

void UIPrizeDrawsListPopupView::Setup(const PrizeDrawBag& prizes, Ref<IAssetLoader> loader) {
    ShowTotalPrizeMoney(prizes, amount);
    itemsRoot->Show(prizes.AllPrizeDraws(), prizes.CurrencyFormat(), PrizePlace::list, loader, itemSpawnRate);
}

void UIPrizeDrawsListPopupController::OnSetupController() {
    prizes.emplace(ConfigManager::Active().prizeDrawSets.at(Model()->PrizeDrawId));
}

ViewAssets UIPrizeDrawsListPopupController::GetRequestedAssets() {
    ViewAssets assets;
    PrizePlace::list.AddAssets(prizes->AllPrizeDraws(), assets);
    return assets;
}

void UIPrizeDrawsListPopupController::OnShowStart() {
    UIController::OnShowStart();
    View()->Setup(*prizes, TemplateAssetLoader().get());
}

void UIPrizeDrawsListPopupController::OnShowEnd() {
    Listen(View()->OnClickBack, [this] { Run(Model()->OnClose); });
}

void UIPrizeDrawsListPopupController::OnHideEnd() {
    // Clearing also stops the spawning if the popup was hidden before the last card appeared. It
    // waits for the end of hiding, so the cards don't vanish while the popup is still on its way
    // out.
    View()->Clear();
    UIController::OnHideEnd();
}

} // namespace Quarrow::Vexa
