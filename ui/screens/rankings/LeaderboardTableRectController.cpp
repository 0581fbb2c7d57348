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

} // namespace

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
    activeLeaderboardData = nullptr;
    tableRect->ReloadData();
    leaderboardDatas.clear();
    uiLeaderboardModel = nullptr;
    assetLoader = nullptr;
    if (itemPool)
        itemPool->Purge();
}

void LeaderboardTableRectController::HandleEventRefresh() {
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
    if (next == activeLeaderboardData)
        return;
    if (activeLeaderboardData) {
        if (!activeLeaderboardData->sortedPositions.empty())
            activeLeaderboardData->normalizedScrollPosition = tableRect->NormalizedPosition(Vertical);
        tableRect->RecycleChildren(true);
    }
    activeLeaderboardData = next;
}

bool LeaderboardTableRectController::DoesExistLeaderboardData(int index) const {
    return index >= 0 && index < std::ssize(leaderboardDatas)
           && !leaderboardDatas[std::size_t(index)]->sortedPositions.empty();
}

void LeaderboardTableRectController::RefreshLeaderboard() {
    tableRect->content->SetActive(true);
    tableRect->ReloadData();
    tableRect->SetNormalizedPosition(Vertical, activeLeaderboardData->normalizedScrollPosition);
    tableRect->ReloadUI();
}

void LeaderboardTableRectController::SetTotalPositions(int count) {
    activeLeaderboardData->totalPositionsCount = std::clamp(count, 0, mostPositions);
}

void LeaderboardTableRectController::PutLeaderboardOnScreen(
    const Rows& rows, const std::optional<LeaderboardPositionInfo>& thisPlayerInfo) {
    tableRect->content->SetActive(true);
    if (rows.empty())
        return;
    UpdateSortedPositions(*activeLeaderboardData, rows);
    activeLeaderboardData->playerInfo = thisPlayerInfo;
    tableRect->ReloadData();
    const float position =
        thisPlayerInfo ? tableRect->GetVerticalNormalizedPositionToIndexPath({0, thisPlayerInfo->position},
                                                                             TableRect::TableRectScrollPosition::Middle)
                       : 1;
    tableRect->SetNormalizedPosition(Vertical, position);
    tableRect->ReloadUI();
}

void LeaderboardTableRectController::UpdateSortedPositions(LeaderboardData& list, const Rows& rows) {
    for (const LeaderboardPositionInfo& row : rows)
        list.sortedPositions.try_emplace(row.position, row);
}

void LeaderboardTableRectController::AddResponse(const LeaderboardFetchResponse& response) {
    int number = 0;
    if (const auto next = VEXA::NumberIn<int>(response.nextPageId))
        number = *next - 1;
    else if (const auto previous = VEXA::NumberIn<int>(response.prevPageId))
        number = *previous + 1;
    else
        return L::Class("Prev and Next page IDs are null");
    activeLeaderboardData->responses = {number};
    // The last page may not be full.
    activeLeaderboardData->pageSize =
        number > 0 ? response.positions.at(0).position / number : int(response.positions.size());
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
    if (info != known.end())
        view->SetLeaderboard(leaderboard);
    view->Setup(info != known.end() ? &info->second : nullptr, Ref<IAssetLoader>(assetLoader.get()),
                leaderboard->rowTemplateIds);
}

bool LeaderboardTableRectController::RefreshLoadingRows() {
    bool hasChanged = false;
    for (const TableRect::IndexPath path : tableRect->VisibleIndexPaths()) {
        const Ref<SceneObject> row = tableRect->ItemAt(path);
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
    NoticeChangeOfSeason();
    refreshTimer -= Time::Delta();
    if (refreshTimer < 0 && activeLeaderboardData && RefreshLoadingRows())
        refreshTimer = secondsBetweenRefreshes;
}

// The pages

std::optional<int> LeaderboardTableRectController::CalculateNextPageIdToFetch() const {
    const LeaderboardData& list = *activeLeaderboardData;
    const int center = tableRect->IndexPathForPointInTable(tableRect->Object().Size() / 2.0f, true).index;
    if (center < 0 || list.pageSize <= 0)
        return std::nullopt;
    for (const int position : {center, center - rowsAhead, center + rowsAhead}) {
        const int number = std::clamp(position, 0, list.totalPositionsCount - 1) / list.pageSize;
        if (!list.responses.contains(number))
            return number;
    }
    return std::nullopt;
}

void LeaderboardTableRectController::FetchPageNearby() {
    const std::optional<int> page = CalculateNextPageIdToFetch();
    if (!page)
        return;
    fetchMode = PageFetchMode::Fetching;
    App().ServerConnection()->RequestLeaderboardByPage(
        activeLeaderboardData->leaderboard->leaderboardId, activeLeaderboardData->viewType, std::to_string(*page),
        [self = Ref(this), list = activeLeaderboardData, page](const LeaderboardFetchResponse& response) {
            if (!self || !list)
                return;
            UpdateSortedPositions(*list, response.positions);
            list->responses.insert(*page);
            self->fetchMode = PageFetchMode::Idle;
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
    const bool isSame = window && currentEventInfo ? window->MatchesOtherEvent(*currentEventInfo)
                                                   : window.has_value() == currentEventInfo.has_value();
    if (isSame)
        return;
    currentEventInfo = window;
    if (const Action refresh = RefreshCallback)
        refresh();
}

} // namespace Quarrow::Vexa
