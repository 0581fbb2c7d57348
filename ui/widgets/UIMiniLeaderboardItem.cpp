/*
 * Fills one leaderboard row from a protocol record and a place that the caller supplies
 * separately. The place drives both the rank text and its colour. The rank and points texts must
 * exist in the template, because Setup writes to them without a check.
 */
#include "ui/widgets/UIMiniLeaderboardItem.h"

#include "protocol/protocol_leaderboard.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

const Registered<UIMiniLeaderboardItem> registeredUIMiniLeaderboardItem;

void UIMiniLeaderboardItem::Fields(FieldList& f) {
    using Self = UIMiniLeaderboardItem;
    f("rank", &Self::rank)("gamerName", &Self::gamerName)("points", &Self::points);
    f("avatar", &Self::avatar);
    f("scoreFormat", &Self::scoreFormat)("rankFormat", &Self::rankFormat);
    f("firstRankColor", &Self::firstRankColor)("secondRankColor", &Self::secondRankColor);
    f("thirdRankColor", &Self::thirdRankColor)("commonRankColor", &Self::commonRankColor);
}

void UIMiniLeaderboardItem::Setup(const Row& row, std::int64_t position) {
    rank->SetContent(Format(rankFormat, std::to_string(position)));
    rank->color = ColorOf(position);
    if (gamerName)
        gamerName->SetContent(row.player.value().name);
    if (avatar)
        avatar->ShowPlayerAvatar(*row.player, false);
    points->SetContent(Format(scoreFormat, row.score));
}

Color UIMiniLeaderboardItem::ColorOf(std::int64_t position) const {
    const std::array medals{firstRankColor, secondRankColor, thirdRankColor};
    // Positions 1 to 3 map to indexes 0 to 2, so position 2 gets secondRankColor, while 0,
    // negative numbers and 4 onwards get the common colour. The range test comes first because the
    // cast would turn a negative number into a huge index.
    return position >= 1 && position <= std::ssize(medals) ? medals[std::size_t(position - 1)] : commonRankColor;
}

} // namespace Quarrow::Vexa
