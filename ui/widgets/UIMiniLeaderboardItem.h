// A row of the home screen's small leaderboard: place, portrait, name and score.
#pragma once

#include "app/Names.h"
#include "ui/widgets/AvatarWidget.h"

namespace VEXA::Protocol::Leaderboard {
struct LeaderboardPositionInfo;
}

namespace Quarrow::Vexa {

/// A template may leave out the portrait and the name.
class UIMiniLeaderboardItem : public Component {
public:
    using Row = Protocol::Leaderboard::LeaderboardPositionInfo;

    static void Fields(FieldList& f);

    /// The first place is position 1.
    void Setup(const Row& row, std::int64_t position);

private:
    Color ColorOf(std::int64_t position) const;

    Ref<Text> rank, gamerName, points;
    Ref<AvatarWidget> avatar;
    std::string scoreFormat = "{0:N0}", rankFormat = "#{0}";
    Color firstRankColor, secondRankColor, thirdRankColor, commonRankColor;
};

} // namespace Quarrow::Vexa
