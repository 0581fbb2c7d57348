// The view of the rankings: two boards, each with tabs of its own.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "app/views/UIView.h"
#include "ui/screens/rankings/LeaderboardController.h"
#include "ui/screens/rankings/LeaderboardTableRectController.h"
#include "ui/widgets/AsyncImage.h"
#include "ui/widgets/UITab.h"

namespace Quarrow::Vexa {

class UILeaderboardView : public UIView {
public:
    Event<> OnClickBack, OnClickRetry;
    /// These tell the index of the tab.
    Event<int> OnClickTab, OnClickZentideTab, OnClickVantorTab;

    static void Fields(FieldList& f);

    void FinishSetup(const Action& onFinish, std::shared_ptr<TemplateAssetLoader> loader,
                     std::shared_ptr<UILeaderboardModel> model);

    // Of the label for an empty board, the one for a board that couldn't be fetched, the mark for one that is on its
    // way, and the board itself, one is shown.
    void HideLabels();
    void ShowNoLocalWinnersLabel(const std::string& city);
    void ShowNoGlobalWinnersLabel() { noGlobalWinnersLabel->Object().SetActive(true); }
    void ShowNoVantorWinnersLabel() { noVantorWinnersLabel->Object().SetActive(true); }
    void ShowNoConnectionLabel() { noConnectionLabel->Object().SetActive(true); }
    void ShowWaiting(bool waits) { waitingMark->SetActive(waits); }

    void ShowPointsIcon(const std::string& currencyId);

    Ref<UITab> UiTab() const { return uiTab; }
    Ref<UITab> ZentUiTab() const { return zentUiTab; }
    Ref<UITab> VantorUiTab() const { return vantorUiTab; }
    Ref<RankItemController> PlayerLeaderboardItem() const { return playerLeaderboardItem; }
    Ref<LeaderboardController> ZentideLeaderboardController() const { return zentideLeaderboardController; }
    Ref<LeaderboardTableRectController> VantorLeaderboardController() const { return vantorLeaderboardController; }
    float ItemSpawnRate() const { return itemSpawnRate; }

private:
    void Initialize() override;

    Ref<Button> backButton, retryButton;
    Ref<UITab> uiTab, zentUiTab, vantorUiTab;
    Ref<RankItemController> playerLeaderboardItem;
    Ref<LeaderboardController> zentideLeaderboardController;
    Ref<LeaderboardTableRectController> vantorLeaderboardController;
    Ref<Text> noLocalWinnersLabel, noGlobalWinnersLabel, noVantorWinnersLabel, noConnectionLabel;
    Ref<AsyncImage> pointsIcon; // beside the player's own points
    Ref<SceneObject> waitingMark;
    float itemSpawnRate = 0.1f;
    FormattedTMPText noLocalWinnerFormat;
};

} // namespace Quarrow::Vexa
