// The screen with the rankings: the board of the running season, in several views, and the winners of the last cup.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/rankings/UILeaderboardView.h"

namespace Quarrow::Vexa {

using Protocol::Leaderboard::LeaderboardRequestType;

class UILeaderboardController : public UIController<UILeaderboardView, UILeaderboardModel> {
public:
    /// The player's place on the board, if the answer has it.
    static std::optional<LeaderboardPositionInfo>
    TryGetCurrentPlayerFromResponse(const LeaderboardFetchResponse& response);
    /// Makes answers for other boards come too late.
    void SetRequestType(LeaderboardRequestType type) { shownBoard.requestType = type; }

private:
    /// A board that can be chosen. The list is null for the winners of a cup. Each season has lists of its own, so that
    /// the answer for an earlier season belongs to another board.
    struct Board {
        LeaderboardRequestType requestType = LeaderboardRequestType::CurrentVantorLeaderboard;
        Ref<LeaderboardData> list;
        bool operator==(const Board&) const = default;
    };

    ViewAssets GetRequestedAssets() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;
    void DestroyView() override;
    void OnFinishShowEnd();

    void RefreshZentTabs();
    void RefreshVantorTabs();
    void OnEventRefresh();

    /// Shows the board that the tabs say. It is fetched unless it is already there or on its way.
    void RefreshLeaderboard(bool forceReload);
    void RefreshZentideLeaderboard(bool forceReload);
    void RefreshVantorLeaderboard(bool forceReload);
    LeaderboardRequestType GetZentideLeaderboardRequestType() const;
    /// Returns whether the board has to be requested now.
    bool BeginWaiting(const Board& board, bool forceReload);
    /// What to do with the answer to a request for the board.
    std::function<void(const LeaderboardFetchResponse*)> AnswerFor(const Board& board);
    /// The response is null if the server hasn't answered.
    void OnLeaderboardRequestFinish(const Board& board, const LeaderboardFetchResponse* response);
    void ShowNoConnection();
    void ShowZentideRows(LeaderboardRequestType requestType, const LeaderboardFetchResponse& response);
    void ShowVantorRows(const LeaderboardFetchResponse& response);

    void ShowZentideLeaderboard();
    void ShowVantorLeaderboard();
    /// Hides both lists except this one, and what doesn't belong to it.
    void HideAll(const Component* except = nullptr);
    void ShowPlayerItem();

    Board shownBoard; // or the one that is waited for
    std::vector<Board> waitingForResponse;
};

} // namespace Quarrow::Vexa
