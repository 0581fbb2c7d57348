// A row of the home screen's small leaderboard: place, name and score.
#pragma once

#include "app/Names.h"
#include "runtime/text/Text.h"

namespace VEXA::Protocol::Leaderboard {
struct LeaderboardPositionInfo;
}

namespace Quarrow::Vexa {

class UIMiniLeaderboardItem : public Component {
public:
    using Row = Protocol::Leaderboard::LeaderboardPositionInfo;

    static void Fields(FieldList& f);

    /// The first place is position 1.
    void Setup(const Row& row, std::int64_t position);

private:
    Color ColorOf(std::int64_t position) const;

    Ref<Text> rank, gamerName, points;
    std::string scoreFormat = "{0:N0}", rankFormat = "#{0}";
    Color firstRankColor, secondRankColor, thirdRankColor, commonRankColor;
};

} // namespace Quarrow::Vexa
