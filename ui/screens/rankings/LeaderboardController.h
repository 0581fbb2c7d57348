// A short leaderboard that is shown whole, such as the winners of a tournament. Its rows appear one after another.
#pragma once

#include "protocol/protocol_leaderboard.h"
#include "ui/screens/rankings/RankItemController.h"
#include "ui/widgets/lists/InfiniteScroll.h"

namespace Quarrow::Vexa {

class LeaderboardController : public Component {
public:
    using Rows = std::vector<Protocol::Leaderboard::LeaderboardPositionInfo>;

    static void Fields(FieldList& f);

    /// Must be called before rows are shown. Another call changes nothing.
    void Setup();
    /// One row appears every `itemSpawnRate` seconds.
    void PutLeaderboardOnScreen(Rows rows, bool showLocation, float itemSpawnRate);
    void ClearLeaderboard();
    /// Whether all rows have appeared, and the one at this index isn't among those in sight. No row has the index -1.
    bool IsOutOfSight(int index) const { return infiniteScroll->HasAppeared() && !infiniteScroll->ItemAt(0, index); }
    void ShowNextEventTimerLabel(bool shown);

private:
    void OnFillHandler(int index, SceneObject& row);
    float OnHeightHandler(int) const { return leaderboardItem->Object().Size().y; }
    void OnItemShowedHandler();

    Ref<SceneObject> emptyTournamentObject, nextEventLabel; // optional
    Ref<RankItemController> leaderboardItem;                // the template of the rows
    Ref<InfiniteScroll> infiniteScroll;
    bool playItemSpawnedSound = false;
    float itemShowedSoundDelaySeconds = 0.3f;
    Rows sortedPositions;
    bool showLocations = false, isSetUp = false;
};

} // namespace Quarrow::Vexa
