/*
 * Feeds a scroll list through callbacks: it asks for the content and height of a row by index and
 * tells when a row has appeared, which may play a sound. Setup connects these callbacks, so it
 * comes before any rows.
 */
#include "ui/screens/rankings/LeaderboardController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Vexa {

const Registered<LeaderboardController> registeredLeaderboardController;

void LeaderboardController::Fields(FieldList& f) {
    using Self = LeaderboardController;
    f("emptyTournamentObject", &Self::emptyTournamentObject)("nextEventLabel", &Self::nextEventLabel);
    f("leaderboardItem", &Self::leaderboardItem)("infiniteScroll", &Self::infiniteScroll);
    f("playItemSpawnedSound", &Self::playItemSpawnedSound);
    f("itemShowedSoundDelaySeconds", &Self::itemShowedSoundDelaySeconds);
}

void LeaderboardController::Setup() {
    // A second pass would add the listener again and play the sound twice for a row.
    if (std::exchange(isSetUp, true))
        return;
    infiniteScroll->ends = ScrollView::Ends::Clamped;
    infiniteScroll->OnFill = std::bind_front(&LeaderboardController::OnFillHandler, this);
    infiniteScroll->OnHeight = std::bind_front(&LeaderboardController::OnHeightHandler, this);
    infiniteScroll->OnItemShown.Add(this, &LeaderboardController::OnItemShowedHandler);
    infiniteScroll->SetItemTemplate(leaderboardItem->Object());
}

void LeaderboardController::PutLeaderboardOnScreen(Rows rows, bool showLocation, float itemSpawnRate) {
    showLocations = showLocation;
    if (emptyTournamentObject)
        emptyTournamentObject->SetActive(rows.empty());
    // The check for emptiness above has to precede this move. Fill comes after it, because
    // OnFillHandler reads the rows from here.
    sortedPositions = std::move(rows);
    infiniteScroll->Fill(int(sortedPositions.size()), itemSpawnRate);
}

void LeaderboardController::ClearLeaderboard() {
    // A cleared board isn't an empty tournament, so the notice goes too. The stored rows stay
    // until the next ones replace them.
    if (emptyTournamentObject)
        emptyTournamentObject->SetActive(false);
    infiniteScroll->RecycleAll();
}

void LeaderboardController::ShowNextEventTimerLabel(bool shown) {
    if (nextEventLabel)
        nextEventLabel->SetActive(shown);
}

void LeaderboardController::OnFillHandler(int index, SceneObject& row) {
    const auto& info = sortedPositions.at(std::size_t(index));
    // Positions count from zero: the winner has 0 and is shown as 1.
    row.GetComponent<RankItemController>()->Setup(info, info.position + 1, showLocations);
}

void LeaderboardController::OnItemShowedHandler() {
    if (!playItemSpawnedSound)
        return;
    const auto play = [] { App().Audio()->PlaySound(App().Audio()->Constants().leaderboardItemShowed); };
    // The delayed sound is tied to this component. A delay of zero or less plays it at once.
    if (itemShowedSoundDelaySeconds > 0)
        Tween::Delay(itemShowedSoundDelaySeconds, play).OwnedBy(*this);
    else
        play();
}

} // namespace Quarrow::Vexa
