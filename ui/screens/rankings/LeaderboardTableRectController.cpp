/*
 * Shows a long leaderboard in a table that has room for all positions from the start, while the
 * rows arrive page by page. Setup makes the pool of rows and an empty list for each view type, and
 * SwitchToLeaderboard picks the list that the table reads. Update looks for a missing page near
 * the middle of the view, requests it and later fills the rows that were waiting. It also watches
 * for a change of season, which it leaves to RefreshCallback.
 */
#include "ui/screens/rankings/LeaderboardTableRectController.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/media/AudioManager.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "backend/requests/IServerConnection.h"
#include "protocol/NumberIn.h"
#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"
#include "ui/screens/rankings/LeaderboardPositionInfoView.h"
#include "ui/widgets/lists/SpawnRow.h"

#include <climits>
#include <ranges>

namespace Quarrow::Vexa {

const Registered<LeaderboardTableRectController> registeredLeaderboardTableRectController;

namespace {

constexpr int rowsMadeAtOnce = 20;
/// A page is fetched when the middle of the view is so near to it.
constexpr int rowsAhead = 10;
/// The table lays out every row, so the server can't make it as long as it likes.
constexpr int mostPositions = 1'000'000;
constexpr float secondsBetweenRefreshes = 1;

/// None for a board without pages.
std::optional<int> NumberOfPage(const LeaderboardFetchResponse& response) {
    // A response names only its neighbours: a next page of 5 makes this one 4, and so does a
    // previous page of 3. The limits keep the result from being negative and the addition from
    // overflowing.
    const auto next = VEXA::NumberIn<int>(response.nextPageId), previous = VEXA::NumberIn<int>(response.prevPageId);
    if (next && *next > 0 && *next <= mostPositions)
        return *next - 1;
    if (previous && *previous >= 0 && *previous < mostPositions)
        return *previous + 1;
    return std::nullopt;
}

} // namespace

void LeaderboardData::AddPage(int number, const std::vector<LeaderboardPositionInfo>& rows) {
    // Noted even for an empty page, or it would be requested again and again.
    responses.insert(number);
    if (rows.empty())
        return;
    // The rows may come in any order, and the page counts as covering everything from its lowest
    // to its highest position.
    const auto [first, last] = std::ranges::minmax(rows, {}, &LeaderboardPositionInfo::position);
    pages.try_emplace(first.position, last.position, number); // a server may give the same page for several numbers
    // Only grows here: a last page with 12 rows leaves a size of 50 as it is.
    pageSize = std::max(pageSize, int(rows.size()));
}

std::optional<int> LeaderboardData::MissingPageWith(int position) const {
    if (pages.empty())
        return std::nullopt;
    // Finds the known pages on both sides, as the map is sorted by first position. Say page 0
    // holds 0 to 49 and page 10 holds 500 to 549. Position 120 is 71 rows past page 0, which is
    // two pages of 50, so the guess is page 2. Position 470 is 30 rows before page 10, so the
    // guess is page 9.
    const auto after = pages.upper_bound(position), before = after == pages.begin() ? pages.end() : std::prev(after);
    const bool hasBefore = before != pages.end(), hasAfter = after != pages.end();
    const int fromBefore = hasBefore ? position - before->second.last : mostPositions;
    const int toAfter = hasAfter ? after->first - position : mostPositions;
    // The page has to lie between its neighbours. If these are 3 and 4, first is 4 and last is 3:
    // a gap in the positions that no page can fill.
    const int first = hasBefore ? before->second.number + 1 : 0, last = hasAfter ? after->second.number - 1 : INT_MAX;
    // At zero or below, the position lies in the page before and is known.
    if (fromBefore <= 0 || first > last)
        return std::nullopt;
    // Rounds up: with 50 rows a page, 50 rows make one page and 51 make two.
    const auto pagesIn = [this](int rows) { return (rows - 1) / pageSize + 1; };
    // Counts from the nearer page, where a wrong page size does the least harm.
    const int guess = hasBefore && fromBefore <= toAfter ? before->second.number + pagesIn(fromBefore)
                                                         : after->second.number - pagesIn(toAfter);
    const int number = std::clamp(guess, first, last);
    // A page that was answered once isn't requested again, even if it didn't hold this position.
    return responses.contains(number) ? std::nullopt : std::optional(number);
}

void LeaderboardTableRectController::Fields(FieldList& f) {
    using Self = LeaderboardTableRectController;
    f("vantorSeasonInfoHeader", &Self::vantorSeasonInfoHeader)("tableRect", &Self::tableRect);
    f("poolContainer", &Self::poolContainer);
}

void LeaderboardTableRectController::Setup(std::shared_ptr<TemplateAssetLoader> loader,
                                           std::shared_ptr<UILeaderboardModel> model, int count) {
    assetLoader = std::move(loader);
    uiLeaderboardModel = std::move(model);
    numLeaderboards = count;
    tableRect->dataSource = {this, *this};
    // The starting point for NoticeChangeOfSeason, which would otherwise take a running season for
    // a change. It reads the model, so it comes after that is set.
    currentEventInfo = SeasonWindow();
    SetupRows();
    SetupLists();
    SetupSeasonHeader();
}

void LeaderboardTableRectController::SetupRows() {
    const auto& leaderboard = uiLeaderboardModel->currentActiveVantorLeaderboard;
    if (!leaderboard)
        return;
    rowAssetId = leaderboard->rowAssetId;
    const Ref<SceneObject> row = assetLoader->GetAssetById<SceneObject>(leaderboard->rowAssetId);
    itemSize = row->Size();
    if (const auto guide = Object().GetComponentInChildren<TableRectMarginsGuide>(Inactive::Include))
        tableRect->SetFromMarginsGuide(*guide);
    // Comes after the guide, since its margins replace those of the guide. Only the width changes,
    // and the height stays that of the template.
    if (const auto adapter = Object().GetComponentInChildren<TableRectItemWidthAdapter>(Inactive::Include)) {
        const auto [width, left, right] = adapter->GetAdaptedWidth();
        itemSize.x = width;
        tableRect->leftMargin = left;
        tableRect->rightMargin = right;
    }
    itemPool = std::make_unique<UIObjectPool>(row, rowsMadeAtOnce, poolContainer, Object(), true);
}

void LeaderboardTableRectController::SetupLists() {
    activeLeaderboardData = nullptr;
    leaderboardDatas.clear();
    // The answer to a request under way finds its list gone and returns before it touches the
    // mode. Without this line no page would be fetched any more.
    fetchMode = PageFetchMode::Idle;
    if (const auto& leaderboard = uiLeaderboardModel->currentActiveVantorLeaderboard)
        for (const auto viewType : leaderboard->leaderboardViewTypes | std::views::take(numLeaderboards))
            leaderboardDatas.push_back(std::make_unique<LeaderboardData>(leaderboard, viewType));
}

void LeaderboardTableRectController::SetupSeasonHeader() {
    const Config::VantorSeason* season = uiLeaderboardModel->currentActiveVantorSeason.get();
    vantorSeasonInfoHeader->Object().SetActive(season);
    vantorSeasonInfoHeader->Setup(season, Ref<IAssetLoader>(assetLoader.get()), {});
}

void LeaderboardTableRectController::Reset() {
    // With no active list the reload finds zero items, so the table lets go of its rows before the
    // pool is purged. Dropping the model makes Update do nothing.
    activeLeaderboardData = nullptr;
    tableRect->ReloadData();
    leaderboardDatas.clear();
    uiLeaderboardModel = nullptr;
    assetLoader = nullptr;
    if (itemPool)
        itemPool->Purge();
}

void LeaderboardTableRectController::HandleEventRefresh() {
    // The pool stays, so this suits only a season with the same row asset, which HasRowsOfSeason
    // tells. No list is active afterwards until SwitchToLeaderboard is called.
    SetupLists();
    tableRect->ReloadData();
    SetupSeasonHeader();
}

bool LeaderboardTableRectController::HasRowsOfSeason() const {
    const auto& leaderboard = uiLeaderboardModel->currentActiveVantorLeaderboard;
    return leaderboard && itemPool && leaderboard->rowAssetId == rowAssetId;
}

// The lists

void LeaderboardTableRectController::SwitchToLeaderboard(int index) {
    if (index < 0 || index >= std::ssize(leaderboardDatas))
        return;
    const Ref<LeaderboardData> next = *leaderboardDatas[std::size_t(index)];
    // Stored before the check for the same list, because RefreshLeaderboard goes back to this
    // place even if the list hasn't changed.
    if (activeLeaderboardData && !activeLeaderboardData->sortedPositions.empty())
        activeLeaderboardData->normalizedScrollPosition = tableRect->NormalizedPosition(Vertical);
    if (next == activeLeaderboardData)
        return;
    if (activeLeaderboardData)
        tableRect->RecycleChildren(true);
    activeLeaderboardData = next;
}

bool LeaderboardTableRectController::DoesExistLeaderboardData(int index) const {
    return index >= 0 && index < std::ssize(leaderboardDatas)
           && !leaderboardDatas[std::size_t(index)]->sortedPositions.empty();
}

void LeaderboardTableRectController::RefreshLeaderboard() {
    tableRect->content->SetActive(true);
    tableRect->ReloadData();
    // Needs an active list, and comes after the reload, so that it applies to the rows of this
    // list.
    tableRect->SetNormalizedPosition(Vertical, activeLeaderboardData->normalizedScrollPosition);
    tableRect->ReloadUI();
}

void LeaderboardTableRectController::SetTotalPositions(int count) {
    // A count of 3,000,000 becomes 1,000,000, and -5 becomes 0.
    activeLeaderboardData->totalPositionsCount = std::clamp(count, 0, mostPositions);
}

void LeaderboardTableRectController::PutLeaderboardOnScreen(
    const Rows& rows, const std::optional<LeaderboardPositionInfo>& thisPlayerInfo) {
    tableRect->content->SetActive(true);
    if (rows.empty())
        return;
    UpdateSortedPositions(*activeLeaderboardData, rows);
    activeLeaderboardData->playerInfo = thisPlayerInfo;
    // The length of the table is the total count, not the number of rows given, so
    // SetTotalPositions belongs before this. The player's own place is then brought to the middle.
    // Without one the list opens at the top.
    tableRect->ReloadData();
    const float position =
        thisPlayerInfo ? tableRect->GetVerticalNormalizedPositionToIndexPath({0, thisPlayerInfo->position},
                                                                             TableRect::TableRectScrollPosition::Middle)
                       : 1;
    tableRect->SetNormalizedPosition(Vertical, position);
    tableRect->ReloadUI();
}

void LeaderboardTableRectController::UpdateSortedPositions(LeaderboardData& list, const Rows& rows) {
    // A position that is known already keeps its first row.
    for (const LeaderboardPositionInfo& row : rows)
        list.sortedPositions.try_emplace(row.position, row);
}

void LeaderboardTableRectController::AddResponse(const LeaderboardFetchResponse& response) {
    const std::optional<int> number = NumberOfPage(response);
    if (!number)
        return L::Class("Prev and Next page IDs are null");
    // The size follows from where the page starts: a first row at position 100 on page 2 means 50
    // rows a page. Page 0 tells nothing this way and would divide by zero. The response needs at
    // least one row, as at throws without it.
    if (*number > 0) // the last page may not be full
        activeLeaderboardData->pageSize = response.positions.at(0).position / *number;
    activeLeaderboardData->AddPage(*number, response.positions);
}

void LeaderboardTableRectController::HideTableRectContent() {
    tableRect->content->SetActive(false);
    tableRect->ReloadData();
}

void LeaderboardTableRectController::PlayItemSpawnSound() {
    App().Audio()->PlaySound(App().Audio()->Constants().leaderboardItemShowed);
}

// The rows

int LeaderboardTableRectController::NumberOfItems(TableRect&, int) {
    return activeLeaderboardData ? activeLeaderboardData->totalPositionsCount : 0;
}

Ref<SceneObject> LeaderboardTableRectController::Item(TableRect&, int, int index) {
    return SpawnRow(*itemPool, [&](SceneObject& row) { SetupRow(row, index); });
}

void LeaderboardTableRectController::SetupRow(SceneObject& row, int index) {
    const auto& leaderboard = activeLeaderboardData->leaderboard;
    const auto view = row.GetComponent<LeaderboardPositionInfoView>();
    const auto& known = activeLeaderboardData->sortedPositions;
    const auto info = known.find(index);
    // Set before Setup, which reads it for the icon of the points. A waiting row gets a null place
    // and keeps the board of its last use.
    if (info != known.end())
        view->SetLeaderboard(leaderboard);
    view->Setup(info != known.end() ? &info->second : nullptr, Ref<IAssetLoader>(assetLoader.get()),
                leaderboard->rowTemplateIds);
}

bool LeaderboardTableRectController::RefreshLoadingRows() {
    bool hasChanged = false;
    for (const TableRect::IndexPath path : tableRect->VisibleIndexPaths()) {
        const Ref<SceneObject> row = tableRect->ItemAt(path);
        // Leaves alone the rows that are complete and those whose data hasn't come yet.
        if (!row->GetComponent<LeaderboardPositionInfoView>()->IsLoading()
            || !activeLeaderboardData->sortedPositions.contains(path.index))
            continue;
        Guarded("a row of the leaderboard", [&] { SetupRow(*row, path.index); });
        hasChanged = true;
    }
    if (hasChanged)
        tableRect->ReloadUI();
    return hasChanged;
}

void LeaderboardTableRectController::Update() {
    if (!uiLeaderboardModel)
        return;
    const bool hasRows = activeLeaderboardData && !activeLeaderboardData->sortedPositions.empty();
    if (hasRows && fetchMode == PageFetchMode::Idle)
        FetchPageNearby();
    // The callback in here may drop the active list or the model, so the list is checked again
    // below.
    NoticeChangeOfSeason();
    refreshTimer -= Time::Delta();
    // The timer starts again only if a row was filled. Until then each frame looks, so the first
    // rows appear without delay and later ones at most once a second.
    if (refreshTimer < 0 && activeLeaderboardData && RefreshLoadingRows())
        refreshTimer = secondsBetweenRefreshes;
}

// The pages

std::optional<int> LeaderboardTableRectController::CalculateNextPageIdToFetch() const {
    const LeaderboardData& list = *activeLeaderboardData;
    const int center = tableRect->IndexPathForPointInTable(tableRect->Object().Size() / 2.0f, true).index;
    if (center < 0 || list.pageSize <= 0)
        return std::nullopt;
    // The middle comes first, then ten rows before and after it. With positions 0 to 49 known and
    // 45 in the middle, 45 and 35 need nothing and 55 asks for page 1. Near the ends the clamp
    // holds: 3 - 10 becomes 0.
    for (const int position : {center, center - rowsAhead, center + rowsAhead})
        if (const auto number = list.MissingPageWith(std::clamp(position, 0, list.totalPositionsCount - 1)))
            return number;
    return std::nullopt;
}

void LeaderboardTableRectController::FetchPageNearby() {
    const std::optional<int> page = CalculateNextPageIdToFetch();
    // After a failed request the list rests for a while, so that a server in trouble isn't asked
    // every frame.
    if (!page || !activeLeaderboardData->pause.IsOver())
        return;
    // Set before the request, so that an answer that comes at once isn't overwritten. While it
    // holds, Update starts no other request.
    fetchMode = PageFetchMode::Fetching;
    App().ServerConnection()->RequestLeaderboardByPage(
        activeLeaderboardData->leaderboard->leaderboardId, activeLeaderboardData->viewType, std::to_string(*page),
        [self = Ref(this), list = activeLeaderboardData, page](const LeaderboardFetchResponse* response) {
            if (!self || !list)
                return;
            self->fetchMode = PageFetchMode::Idle;
            if (!response)
                return list->pause.Begin();
            list->pause.End();
            // Only stores the rows. Those on screen are filled by RefreshLoadingRows from Update.
            UpdateSortedPositions(*list, response->positions);
            list->responses.insert(*page); // even if the server has given another one
            // A response that doesn't tell its number counts as the page that was requested.
            list->AddPage(NumberOfPage(*response).value_or(*page), response->positions);
        });
}

// The season

std::optional<EventInfo> LeaderboardTableRectController::SeasonWindow() const {
    const auto& season = uiLeaderboardModel->currentActiveVantorSeason;
    return season ? UnlockUtils::GetConfigEventInfo({season->eventId}, EventPhases::Main, false) : std::nullopt;
}

void LeaderboardTableRectController::NoticeChangeOfSeason() {
    uiLeaderboardModel->RefreshActiveVantorSeason();
    const std::optional<EventInfo> window = SeasonWindow();
    // If only one of the two exists, a season has begun or ended, which is a change. Two missing
    // ones are the same.
    const bool isSame = window && currentEventInfo ? window->MatchesOtherEvent(*currentEventInfo)
                                                   : window.has_value() == currentEventInfo.has_value();
    if (isSame)
        return;
    // Noted before the callback, or each frame would report the same change.
    currentEventInfo = window;
    // Calls a copy, so that the callback may replace or clear RefreshCallback while it runs.
    if (const Action refresh = RefreshCallback)
        refresh();
}

} // namespace Quarrow::Vexa
