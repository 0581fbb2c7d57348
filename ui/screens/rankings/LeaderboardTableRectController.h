// The board of a battle season: a list of any length, whose rows come from the server page by page as the player
// scrolls near them. It has a list for each view of the board, such as the one of the player's city, and shows one of
// them.
#pragma once

#include "app/pools/UIObjectPool.h"
#include "backend/GrowingPause.h"
#include "backend/UnlockUtils.h"
#include "protocol/protocol_leaderboard.h"
#include "ui/screens/rankings/TemplateVantorSeasonView.h"
#include "ui/screens/rankings/UILeaderboardModel.h"
#include "ui/widgets/lists/TableRect.h"

namespace Quarrow::Vexa {

class TemplateAssetLoader;

using Protocol::Leaderboard::LeaderboardFetchResponse;
using Protocol::Leaderboard::LeaderboardPositionInfo;

/// One view of the board. Each season has new ones, so that an answer for a season that is over finds its list gone.
struct LeaderboardData : Trackable {
    LeaderboardData(std::shared_ptr<const Config::Leaderboard> leaderboard, Config::LeaderboardViewType viewType)
        : leaderboard(std::move(leaderboard)), viewType(viewType) {}

    struct Page {
        int last, number; // the position of its last row, and what the server calls it
    };

    void AddPage(int number, const std::vector<LeaderboardPositionInfo>& rows);
    /// The number of the page that has this position, if it is missing. Pages may begin anywhere, so it is a guess,
    /// which gets better with each page that comes. None if the server has shown that it has no such page.
    std::optional<int> MissingPageWith(int position) const;

    const std::shared_ptr<const Config::Leaderboard> leaderboard;
    const Config::LeaderboardViewType viewType;
    std::set<int> responses;   // the numbers of the pages that have come
    std::map<int, Page> pages; // those of them that have rows, by the position of the first
    int pageSize = 0;          // how many rows a full page has, or 0 for a board without pages
    GrowingPause pause;        // after a page that couldn't be fetched
    std::map<int, LeaderboardPositionInfo> sortedPositions;
    std::optional<LeaderboardPositionInfo> playerInfo; // the player's own place
    int totalPositionsCount = 0;
    float normalizedScrollPosition = 1;
};

class LeaderboardTableRectController : public Component, public ITableDataSource {
public:
    using Rows = std::vector<LeaderboardPositionInfo>;

    static void Fields(FieldList& f);

    /// Makes a list for each of the first views of the model's board.
    void Setup(std::shared_ptr<TemplateAssetLoader> loader, std::shared_ptr<UILeaderboardModel> model,
               int numLeaderboards);
    void Reset();
    /// The callback runs when another season begins, or the season ends.
    void SetEventRefreshCallback(Action callback) { RefreshCallback = std::move(callback); }
    /// Begins anew for the model's season. No list is shown until the next SwitchToLeaderboard.
    void HandleEventRefresh();
    /// Whether the rows of the model's board can be shown. Their template is loaded before the screen opens.
    bool HasRowsOfSeason() const;

    /// Does nothing if there is no such list. A list that is left remembers where it was scrolled to.
    void SwitchToLeaderboard(int index);
    bool DoesExistLeaderboardData(int index) const;
    /// Null while no list is shown.
    Ref<LeaderboardData> ActiveLeaderboardData() const { return activeLeaderboardData; }

    // These work on the list that is shown.
    /// Shows the rows that it has, where they were left.
    void RefreshLeaderboard();
    void SetTotalPositions(int count);
    /// Notes which page the first rows are.
    void AddResponse(const LeaderboardFetchResponse& response);
    /// Puts the player's place in the middle of the view, or else shows the top.
    void PutLeaderboardOnScreen(const Rows& rows, const std::optional<LeaderboardPositionInfo>& thisPlayerInfo);
    void HideTableRectContent();
    /// Rows make no sound by themselves.
    void PlayItemSpawnSound();

    int NumberOfSections(TableRect&) override { return 1; }
    int NumberOfItems(TableRect&, int) override;
    Vector2 SizeForItem(TableRect&, int, int) override { return itemSize; }
    Ref<SceneObject> Item(TableRect&, int, int index) override;
    void RecycleItem(TableRect&, int, int, Ref<SceneObject> row) override { itemPool->PoolObject(row); }

private:
    enum class PageFetchMode { Idle, Fetching };

    void Update() override;
    void SetupRows();
    void SetupLists();
    void SetupSeasonHeader();

    static void UpdateSortedPositions(LeaderboardData& list, const Rows& rows);
    void FetchPageNearby();
    /// The page that is missing in the middle of the view, wherever the player has jumped to, or else near it.
    std::optional<int> CalculateNextPageIdToFetch() const;
    void NoticeChangeOfSeason();
    std::optional<EventInfo> SeasonWindow() const;

    /// Fills in the rows in view whose data has come, and returns whether there were any.
    bool RefreshLoadingRows();
    void SetupRow(SceneObject& row, int index);

    Ref<TemplateVantorSeasonView> vantorSeasonInfoHeader;
    Ref<TableRect> tableRect;
    Ref<SceneObject> poolContainer;

    PageFetchMode fetchMode = PageFetchMode::Idle;
    std::shared_ptr<TemplateAssetLoader> assetLoader;
    std::unique_ptr<UIObjectPool> itemPool;
    std::string rowAssetId; // of the pool's rows
    Vector2 itemSize;
    std::shared_ptr<UILeaderboardModel> uiLeaderboardModel;
    int numLeaderboards = 0;
    std::vector<std::unique_ptr<LeaderboardData>> leaderboardDatas;
    Ref<LeaderboardData> activeLeaderboardData;
    std::optional<EventInfo> currentEventInfo;
    Action RefreshCallback;
    float refreshTimer = 0; // seconds until waiting rows may be filled in again
};

} // namespace Quarrow::Vexa
