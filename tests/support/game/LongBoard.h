// A season's board with any number of players, who exist only as its rows.
#pragma once

#include "protocol/Encodings.h"
#include "protocol/NumberIn.h"
#include "protocol/profile.h"
#include "protocol/protocol_leaderboard.h"
#include "server/LocalServer.h"

namespace Quarrow::Testing {

/// The server answers with its pages from now on, in every view. It is "Player 1" who has the most points, and each
/// player has one point more than the next.
class LongBoard {
public:
    static constexpr int pageSize = 50;

    /// The player who asks has the row `viewersPosition`, which counts from 0, or none. The first page lacks `missing`
    /// of its rows, and all others begin earlier by as many.
    LongBoard(Local::LocalServer& server, int players, std::optional<int> viewersPosition, int missing = 0)
        : players(players),
          missing(missing),
          viewersPosition(viewersPosition),
          viewer(server.Player().basicInfo->gamerId) {
        using namespace VEXA::Protocol::Leaderboard;
        const int first = (viewersPosition.value_or(0) + missing) / pageSize;
        server.Inject(Local::Fault::Answer([board = *this, first](auto&&) { return board.Page(first); }),
                      {Protocol_LeaderboardConstants::LeaderboardFetchGamerUrl});
        server.Inject(Local::Fault::Answer([board = *this](const Local::Request& request) {
                          const auto asked =
                              VEXA::Decode<LeaderboardFetchByPageRequest>(VEXA::Encoding::Tiny, request.body);
                          return board.Page(VEXA::NumberIn<int>(asked.pageId).value());
                      }),
                      {Protocol_LeaderboardConstants::LeaderboardFetchPageUrl});
    }

private:
    VEXA::Protocol::Leaderboard::LeaderboardPositionInfo Row(int position) const {
        const bool isViewer = position == viewersPosition;
        const std::string name = "Player " + std::to_string(position + 1);
        const char* const avatars[] = {"owl", "robot", "rabbit", "frog", "penguin", "koala", "bear", "cat"};
        return {position,
                VEXA::Profile::SocialBasicInfo(isViewer ? viewer : name, name, VEXA::Config::DateTimeUTC(),
                                               avatars[position % std::ssize(avatars)], "Auckland"),
                players - position};
    }
    std::string Page(int number) const {
        VEXA::Protocol::Leaderboard::LeaderboardFetchResponse page(
            players, {}, VEXA::Protocol::Leaderboard::LeaderboardStatus::Open, "season");
        const int end = std::min(players, (number + 1) * pageSize - missing);
        for (int position = std::max(number * pageSize - missing, 0); position < end; ++position)
            page.positions.push_back(Row(position));
        if (viewersPosition)
            page.requestedPlayerInfo = Row(*viewersPosition);
        if (number > 0)
            page.prevPageId = std::to_string(number - 1);
        if (end < players)
            page.nextPageId = std::to_string(number + 1);
        return VEXA::Encode(VEXA::Encoding::Tiny, page, VEXA::Profile::Player());
    }

    int players, missing;
    std::optional<int> viewersPosition;
    std::string viewer;
};

} // namespace Quarrow::Testing
