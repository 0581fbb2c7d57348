/*
 * Passes the clicks and tab changes of the rankings on as events, and switches the labels, the
 * waiting mark and the points icon on request. Initialize wires the controls, and FinishSetup then
 * prepares the two boards, which need the loader and the model. The view doesn't decide which
 * board or label is right; its caller does, and has to hide what was shown before.
 */
#include "ui/screens/rankings/UILeaderboardView.h"

#include "backend/ConfigManager.h"
#include "runtime/controls/Button.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

const Registered<UILeaderboardView> registeredUILeaderboardView;

void UILeaderboardView::Fields(FieldList& f) {
    using View = UILeaderboardView;
    f("backButton", &View::backButton)("uiTab", &View::uiTab)("playerLeaderboardItem", &View::playerLeaderboardItem);
    f("zentUiTab", &View::zentUiTab)("vantorUiTab", &View::vantorUiTab);
    f("zentideLeaderboardController", &View::zentideLeaderboardController);
    f("vantorLeaderboardController", &View::vantorLeaderboardController);
    f("noLocalWinnersLabel", &View::noLocalWinnersLabel)("noGlobalWinnersLabel", &View::noGlobalWinnersLabel);
    f("noVantorWinnersLabel", &View::noVantorWinnersLabel)("noConnectionLabel", &View::noConnectionLabel);
    f("retryButton", &View::retryButton)("waitingMark", &View::waitingMark);
    f("pointsIcon", &View::pointsIcon);
    f("itemSpawnRate", &View::itemSpawnRate);
}

void UILeaderboardView::Initialize() {
    Relay(backButton, OnClickBack);
    Relay(retryButton, OnClickRetry);
    uiTab->Setup([this](int index) { OnClickTab(index); }, 0);
    zentUiTab->Setup([this](int index) { OnClickZentideTab(index); }, 0);
    vantorUiTab->Setup([this](int index) { OnClickVantorTab(index); }, 0);
    // The format is made once here, and ShowNoLocalWinnersLabel then fills in a city each time.
    noLocalWinnerFormat = FormattedTMPText(noLocalWinnersLabel);
    HideLabels();
}

void UILeaderboardView::FinishSetup(const Action& onFinish, std::shared_ptr<TemplateAssetLoader> loader,
                                    std::shared_ptr<UILeaderboardModel> model) {
    // Its rows come from the configuration. If they can't be made, the other boards are shown all the same.
    Guarded("the boards of the season",
            [&] { vantorLeaderboardController->Setup(std::move(loader), std::move(model), vantorUiTab->numTabs()); });
    // The loader and the model have been moved away by now, so nothing below may use them. The
    // callback comes last, when the setup of both boards has been tried.
    zentideLeaderboardController->Setup();
    onFinish();
}

// The waiting mark isn't among these. ShowWaiting switches it, so a change from waiting to a label
// takes both calls.
void UILeaderboardView::HideLabels() {
    for (const Ref<Text>& label : {noLocalWinnersLabel, noGlobalWinnersLabel, noVantorWinnersLabel, noConnectionLabel})
        label->Object().SetActive(false);
}

void UILeaderboardView::ShowNoLocalWinnersLabel(const std::string& city) {
    noLocalWinnerFormat.SetText(city);
    noLocalWinnersLabel->Object().SetActive(true);
}

void UILeaderboardView::ShowPointsIcon(const std::string& currencyId) {
    const Config::Data& config = ConfigManager::Active();
    const Config::Currency* currency = config.currencies.Find(currencyId);
    // A currency that the configuration doesn't have gives a null asset here, not an exception.
    pointsIcon->Setup(currency ? config.assets.Find(currency->smallAssetId) : nullptr);
}

} // namespace Quarrow::Vexa
