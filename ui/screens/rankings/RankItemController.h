// A row of a short leaderboard: the winners of a tournament, or the player's own place at the foot of a season's board.
#pragma once

#include "app/util/IntRange.h"
#include "runtime/canvas/Image.h"
#include "runtime/text/Text.h"

namespace VEXA::Protocol::Leaderboard {
struct LeaderboardPositionInfo;
}

namespace Quarrow::Vexa {

/// A template may leave out any part except the rank, the name, the points and the avatar.
class RankItemController : public Component {
public:
    using Row = Protocol::Leaderboard::LeaderboardPositionInfo;

    /// How the row looks at some of the places.
    struct SpriteByRank {
        IntRange rankRange;
        std::shared_ptr<Sprite> rankSprite, rankCellSprite;

        static void Fields(FieldList& f);
    };

    static void Fields(FieldList& f);

    /// The first place is position 1. Only a board of all locations shows them, and the prizes, which go by its places.
    void Setup(const Row& row, int position, bool showLocation);
    /// Keeps the player, but shows no place until the next Setup.
    void SetupWaiting();
    /// Shows a text instead of a player.
    void SetupEmpty();
    void SetEmptyText(std::string value) { emptyText = std::move(value); }

    void SetDivisor(bool shown) { ShowPart(divisor, shown); }
    // Templates may call these by name.
    void ShowToolTip() { ShowPart(toolTipContainer, true); }
    void HideToolTip() { ShowPart(toolTipContainer, false); }

private:
    static void ShowPart(const Ref<SceneObject>& part, bool shown);
    void ShowPlace(int position);

    Ref<Text> rank, gamerName, points, prize, locationText, emptySlotText;
    Ref<Image> rankBackground, rankCellBackground, avatar;
    Ref<SceneObject> locationContainer, toolTipContainer, nonEligiblePrizeIcon;
    Ref<SceneObject> currentPlayerBadge, divisor, emptySlot;
    std::vector<SpriteByRank> spritesByRank; // the first range with the place counts
    std::string emptyText = "Empty Slot";
};

} // namespace Quarrow::Vexa
