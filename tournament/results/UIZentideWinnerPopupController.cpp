/*
 * Presents the final boards on two tabs, with the top places as animated figures and the rest as a
 * list. The controller receives both boards through Setup, prepares the tabs in OnShowStart and
 * lists the local board once the view is in. A tab click lists the other board through the same
 * ShowLeaderboard, which clears the view and starts a new routine. The routine also notes where
 * the player's row is, and Update uses that to show a separate copy of the row while the real one
 * is out of sight.
 */
#include "tournament/results/UIZentideWinnerPopupController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/controls/Button.h"
#include "runtime/motion/Tween.h"
#include "tournament/ZentideManager.h"
#include "tournament/results/UIPrizeDrawsSummaryPopupController.h"
#include "ui/screens/rankings/PlaceNames.h"
#include "ui/screens/rankings/UILeaderboardController.h"
#include "ui/widgets/WinnersHighlightWidget.h"

namespace Quarrow::Vexa {

using enum LeaderboardRequestType;

namespace {

const Registered<UIZentideWinnerPopupView> registeredUIZentideWinnerPopupView;

constexpr int FirstTab = 0, SecondTab = 1; // the player's city, and everybody

} // namespace

// The view

void UIZentideWinnerPopupView::Fields(FieldList& f) {
    using View = UIZentideWinnerPopupView;
    f("leaderboardController", &View::leaderboardController)("continueButton", &View::continueButton);
    f("uiTab", &View::uiTab)("highlightWidget", &View::highlightWidget);
    f("playerPlace", &View::playerPlace)("playerLeaderboardItem", &View::playerLeaderboardItem);
    f("spawnComponentsRate", &View::spawnComponentsRate)("animationStartDelay", &View::animationStartDelay);
    f("playWinnersItemSpawnedSound", &View::playWinnersItemSpawnedSound);
    f("winnersItemShowedSoundDelaySeconds", &View::winnersItemShowedSoundDelaySeconds);
}

void UIZentideWinnerPopupView::Initialize() {
    Relay(continueButton, OnClickContinue);
    leaderboardController->Setup();
    uiTab->Setup([this](int index) { OnClickTab(index); }, FirstTab);
}

void UIZentideWinnerPopupView::Clear() {
    // The routine goes first: if it were still waiting, it would go on adding winners to the
    // cleared view.
    listing.Stop();
    // Drops the item sounds that PlayItemSound has scheduled but that haven't played yet.
    Tween::CancelAllOf(*highlightWidget);
    leaderboardController->ClearLeaderboard();
    for (int place = 0; place < highlightPositionCount; ++place)
        highlightWidget->GetWinner(place)->ResetPlayerPosition();
    highlightWidget->HideAllAvatars();
    // Without an index, the next Update hides the separate row of the player.
    ownIndex.reset();
}

void UIZentideWinnerPopupView::ShowLeaderboard(const Leaderboard& leaderboard, bool showLocation, float startDelay) {
    Clear();
    listing = StartRoutine(ListWinners(leaderboard, showLocation, startDelay));
}

// The board is taken by value because the routine outlives the call that starts it. A reference
// could dangle after the first wait.
Routine UIZentideWinnerPopupView::ListWinners(Leaderboard leaderboard, bool showLocation, float startDelay) {
    if (startDelay > 0)
        co_await Seconds(startDelay);
    const auto& winners = leaderboard.positions;
    // The minimum keeps the iterator in range for short boards. Five winners give three figures
    // and two rows; two winners give two figures and an empty list.
    const auto others = winners.begin() + std::min<std::ptrdiff_t>(highlightPositionCount, std::ssize(winners));
    // The list waits for the figures. At the default rate of 0.2 seconds, three of them take about
    // 0.6 seconds.
    co_await FillTopPlayers({winners.begin(), others}, showLocation);
    leaderboardController->PutLeaderboardOnScreen({others, winners.end()}, showLocation, spawnComponentsRate);
    FollowPlayer(leaderboard, showLocation);
}

Routine UIZentideWinnerPopupView::FillTopPlayers(std::vector<Row> topPlayers, bool showLocation) {
    // All figures are filled before the first one is animated, so the waits below affect just
    // their entrance.
    for (int place = 0; place < std::ssize(topPlayers); ++place)
        highlightWidget->ShowWinner(topPlayers[std::size_t(place)], place, showLocation, 0);
    for (int place = 0; place < std::ssize(topPlayers); ++place) {
        highlightWidget->GetWinner(place)->PlayShowAnimation();
        PlayItemSound();
        co_await Seconds(spawnComponentsRate);
    }
}

void UIZentideWinnerPopupView::PlayItemSound() {
    const auto play = [] { App().Audio()->PlaySound(App().Audio()->Constants().leaderboardZentideWinnersItemShowed); };
    // The widget owns the delay, which lets Clear cancel it together with the figures.
    if (playWinnersItemSpawnedSound)
        Tween::Delay(winnersItemShowedSoundDelaySeconds, play).OwnedBy(*highlightWidget);
}

void UIZentideWinnerPopupView::FollowPlayer(const Leaderboard& leaderboard, bool showLocation) {
    const std::optional<Row> own = UILeaderboardController::TryGetCurrentPlayerFromResponse(leaderboard);
    // Positions 0 to 2 are figures and have no row in the list, so there is nothing to follow.
    if (!own || own->position < highlightPositionCount)
        return;
    // Position 7, for example, is row 4 of the list and is labelled as place 8.
    ownIndex = own->position - highlightPositionCount;
    playerLeaderboardItem->Setup(*own, own->position + 1, showLocation);
}

void UIZentideWinnerPopupView::Update() {
    UIView::Update();
    playerPlace->SetActive(ownIndex && leaderboardController->IsOutOfSight(*ownIndex));
}

// The controller

void UIZentideWinnerPopupController::Setup(Leaderboard global, Leaderboard local) {
    globalLeaderboard = std::move(global);
    localLeaderboard = std::move(local);
}

void UIZentideWinnerPopupController::OnShowStart() {
    UIController::OnShowStart();
    View()->Clear();
    // Matches the local board, which OnShowEnd lists first.
    View()->Tabs()->TrySetTabButtonActive(FirstTab);
    View()->Tabs()->SetButtonText(FirstTab, CityOfPlayer());
    View()->Tabs()->SetButtonText(SecondTab, RegionOfPlayer());
}

void UIZentideWinnerPopupController::OnShowEnd() {
    Listen(View()->OnClickContinue, &UIZentideWinnerPopupController::ContinueHandler);
    Listen(View()->OnClickTab, &UIZentideWinnerPopupController::ClickTabHandler);
    ShowZentideLeaderboard(LocalZentideLeaderboard, View()->AnimationStartDelay());
}

void UIZentideWinnerPopupController::ShowZentideLeaderboard(LeaderboardRequestType requestType, float startDelay) {
    const bool isLocal = requestType == LocalZentideLeaderboard;
    // The location is shown just for the global board; the local one holds a single city.
    View()->ShowLeaderboard(isLocal ? localLeaderboard : globalLeaderboard, !isLocal, startDelay);
}

void UIZentideWinnerPopupController::ClickTabHandler(int index) {
    // Any index but the first means the global board. The start delay is left out, as the view is
    // already in.
    ShowZentideLeaderboard(index == FirstTab ? LocalZentideLeaderboard : GlobalZentideLeaderboard, 0);
}

void UIZentideWinnerPopupController::ContinueHandler() {
    Close();
    ShowPrizesAndEndVideo(App().ZentideManager()->PrizeDrawBag(), /*isWin*/ true);
}

} // namespace Quarrow::Vexa
