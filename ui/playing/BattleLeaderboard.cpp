/*
 * Shows the players of a battle in a fixed set of rows that are reused on each update.
 * ShowLeaderboard hides all rows, then takes one for each player through RowFor and moves it to
 * the end, so the order on screen follows the order of the input. Whether a row is active doubles
 * as the record of whether it is taken, which is why clearing has to come first.
 */
#include "ui/playing/BattleLeaderboard.h"

#include "app/profile/ProfileManager.h"
#include "realtime/RealTimePlayer.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

const Registered<BattleLeaderboardPosition> registeredBattleLeaderboardPosition;
const Registered<BattleLeaderboard> registeredBattleLeaderboard;

void BattleLeaderboardPosition::Fields(FieldList& f) {
    using Self = BattleLeaderboardPosition;
    f("placeLabel", &Self::placeLabel)("scoreLabel", &Self::scoreLabel)("avatarWidget", &Self::avatarWidget);
    f("scoreLabelFormat", &Self::scoreLabelFormat)("leaderMark", &Self::leaderMark);
}

void BattleLeaderboardPosition::SetInformation(const Protocol::RealTime::RealTimePlayer& player) {
    placeLabel->SetContent(std::to_string(player.rank.value_or(0)));
    // A player without a rank gets the label 0 and no mark.
    if (leaderMark)
        leaderMark->SetActive(player.rank == 1);
    scoreLabel->SetContent(Format(scoreLabelFormat, player.score.value_or(0)));
    avatarWidget->ShowPlayer(player);
}

void BattleLeaderboard::Fields(FieldList& f) {
    using Self = BattleLeaderboard;
    f("playerPosition", &Self::playerPosition)("positions", &Self::positions)("emptyPlaces", &Self::emptyPlaces);
    f("gapMark", &Self::gapMark)("leaderboardObject", &Self::leaderboardObject)("vantorObject", &Self::vantorObject);
}

void BattleLeaderboard::Setup() {
    ClearPositions();
    SetVantorVisibility(false);
    SetLeaderboardVisibility(true);
}

void BattleLeaderboard::ClearPositions() {
    playerPosition->Object().SetActive(false);
    for (const Ref<BattleLeaderboardPosition>& row : positions)
        row->Object().SetActive(false);
    for (const Ref<SceneObject>& place : emptyPlaces)
        place->SetActive(true);
    if (gapMark)
        gapMark->SetActive(false);
}

void BattleLeaderboard::ShowLeaderboard(std::span<const Protocol::RealTime::RealTimePlayer> players) {
    ClearPositions();
    // The wide type keeps the addition below from overflowing at the largest int rank.
    std::int64_t placeAbove = 0;
    auto emptyPlace = emptyPlaces.begin();
    for (const Protocol::RealTime::RealTimePlayer& player : players)
        if (const Ref<BattleLeaderboardPosition> row = RowFor(player)) {
            const int place = player.rank.value_or(0);
            // Ranks 1, 2, 7 put the mark before 7, and a list that starts at rank 3 has it on top.
            // There is one mark, so with several gaps it ends up at the last.
            if (gapMark && place > placeAbove + 1) {
                gapMark->SetActive(true);
                gapMark->MoveToLast();
            }
            placeAbove = place;
            row->Object().SetActive(true);
            row->Object().MoveToLast();
            row->SetInformation(player);
            // One placeholder goes for each row shown, until none are left.
            if (emptyPlace != emptyPlaces.end())
                (*emptyPlace++)->SetActive(false);
        }
}

Ref<BattleLeaderboardPosition> BattleLeaderboard::RowFor(const Protocol::RealTime::RealTimePlayer& player) const {
    // Without a loaded profile nobody counts as local, and the player takes an ordinary row.
    if (const Profile::Player* profile = ProfileManager::Player(); profile && IsLocalPlayer(player, *profile))
        return playerPosition;
    const auto free = std::ranges::find_if(positions, [](const auto& row) { return !row->Object().ActiveSelf(); });
    return free == positions.end() ? nullptr : *free;
}

} // namespace Quarrow::Vexa
