// The list of the leading players beside the board of a battle, and its rows.
#pragma once

#include "ui/widgets/VantorAvatarWidget.h"

namespace Quarrow::Vexa {

class BattleLeaderboardPosition : public Component {
public:
    static void Fields(FieldList& f);

    void SetInformation(const Protocol::RealTime::RealTimePlayer& player);

private:
    Ref<Text> placeLabel, scoreLabel;
    Ref<SceneObject> leaderMark; // shown for the first place; may be null
    Ref<VantorAvatarWidget> avatarWidget;
    std::string scoreLabelFormat = "{0}";
};

class BattleLeaderboard : public Component {
public:
    static void Fields(FieldList& f);

    void Setup();
    void ClearPositions();
    /// Shows the players in this order. The local player has a row of their own. Others for whom no row is left aren't
    /// shown.
    void ShowLeaderboard(std::span<const Protocol::RealTime::RealTimePlayer> players);
    void SetLeaderboardVisibility(bool visibility) { leaderboardObject->SetActive(visibility); }
    /// Shows or hides the panel that replaces the list in the battle's last phase.
    void SetVantorVisibility(bool visibility) { vantorObject->SetActive(visibility); }

private:
    Ref<BattleLeaderboardPosition> RowFor(const Protocol::RealTime::RealTimePlayer& player) const;

    Ref<BattleLeaderboardPosition> playerPosition;
    std::vector<Ref<BattleLeaderboardPosition>> positions;
    std::vector<Ref<SceneObject>> emptyPlaces; // each is shown while the list has no such row
    Ref<SceneObject> gapMark; // stands before a player whose place doesn't follow the one above; may be null
    Ref<SceneObject> leaderboardObject, vantorObject;
};

} // namespace Quarrow::Vexa
