/*
 * Runs a screen with two boards behind tabs: the Zentide winners and the lists of the Vantor
 * season. A tab, the retry button or a change of season leads to RefreshLeaderboard, which picks
 * the board and shows season rows it already has or asks the server. Each request carries a Board,
 * its type and list, while shownBoard holds the one the player is looking at.
 * OnLeaderboardRequestFinish shows an answer only if the two still match. waitingForResponse lists
 * the requests under way, so that going to and fro between tabs doesn't repeat them.
 */
#include "ui/screens/rankings/UILeaderboardController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/media/AudioManager.h"
#include "app/profile/LocalizedButtonStrings.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "app/views/loading/ViewAssets.h"
#include "backend/requests/IServerConnection.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/rankings/PlaceNames.h"

namespace Quarrow::Vexa {

using enum LeaderboardRequestType;

namespace {

constexpr int vantorTab = 0, zentideTab = 1;
constexpr int localTab = 0, regionTab = 1;

std::string NameOfView(Config::LeaderboardViewType viewType) {
    using enum Config::LeaderboardViewType;
    switch (viewType) {
    case Global:
        return Config::LocalizedValue(LocalizedButtonStrings::GLOBAL);
    case Region:
        return RegionOfPlayer();
    case City:
        return CityOfPlayer();
    case State:
        return PlaceOfPlayer(&Profile::Location::state, "State");
    case Country:
        return PlaceOfPlayer(&Profile::Location::country, "Country");
    default:
        return "";
    }
}

// Called when an answer is about to be shown, so a season list that is reopened with rows it
// already has isn't reported here. The board behind the region tab has Global in its type but is
// reported as Region.
void SendAnalyticsForLeaderboardView(LeaderboardRequestType requestType) {
    const bool isLocal = requestType == LocalZentideLeaderboard, isRegional = requestType == GlobalZentideLeaderboard;
    const auto contentType = isLocal      ? AnalyticsContentType::Local
                             : isRegional ? AnalyticsContentType::Region
                                          : AnalyticsContentType::None;
    App().Analytics()->SendContentView(AnalyticsContentCategory::Leaderboard,
                                       isLocal || isRegional ? "Zentide" : "Vantor", AnalyticsContentTrigger::Manual,
                                       contentType);
}

} // namespace

// The server's own word on the player comes first. Otherwise the player is found only if these
// rows include them, and rows without a player are passed over.
std::optional<LeaderboardPositionInfo>
UILeaderboardController::TryGetCurrentPlayerFromResponse(const LeaderboardFetchResponse& response) {
    if (response.requestedPlayerInfo)
        return response.requestedPlayerInfo;
    const auto isOwn = [](const LeaderboardPositionInfo& row) {
        return row.player && row.player->gamerId == ProfileManager::Player()->basicInfo.value().gamerId;
    };
    const auto own = std::ranges::find_if(response.positions, isOwn);
    return own != response.positions.end() ? std::optional(*own) : std::nullopt;
}

// Names the row assets of the running season only, which is why OnEventRefresh may have to open
// the screen anew for the next one.
ViewAssets UILeaderboardController::GetRequestedAssets() {
    const auto& leaderboard = Model()->currentActiveVantorLeaderboard;
    return leaderboard ? ViewAssets{{leaderboard->rowAssetId}, leaderboard->rowTemplatePrefetch} : ViewAssets();
}

// Coming and going

void UILeaderboardController::OnShowStart() {
    HideAll();
    UIController::OnShowStart();
    View()->VantorLeaderboardController()->SetEventRefreshCallback([this] { OnEventRefresh(); });
    RefreshZentTabs();
    RefreshVantorTabs();
    View()->UiTab()->TrySetTabButtonActive(vantorTab);
    View()->VantorUiTab()->TrySetTabButtonActive(0);
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmHomeScreen, true, audio.DefaultBgMusicVolume(), false);
}

void UILeaderboardController::OnShowEnd() {
    UIController::OnShowEnd();
    if (Showing() != Progress::Shown)
        return;
    Listen(View()->OnClickBack, ShowHomeScreen); // the player can leave even if the boards can't be set up
    View()->FinishSetup([this] { OnFinishShowEnd(); }, TemplateAssetLoader(), Model());
}

void UILeaderboardController::OnFinishShowEnd() {
    // The handlers ignore the index they get, because RefreshLeaderboard reads the current tabs
    // itself. They pass false so that tapping again doesn't repeat a request under way.
    for (Event<int>* event : {&View()->OnClickTab, &View()->OnClickZentideTab, &View()->OnClickVantorTab})
        Listen(*event, [this](int) { RefreshLeaderboard(false); });
    Listen(View()->OnClickRetry, [this] { RefreshLeaderboard(false); });
    RefreshLeaderboard(true);
}

void UILeaderboardController::OnHideStart() {
    UIController::OnHideStart();
    // The callback captures this controller, so it is taken away as soon as the screen begins to
    // hide.
    View()->VantorLeaderboardController()->SetEventRefreshCallback({});
}

void UILeaderboardController::DestroyView() {
    View()->VantorLeaderboardController()->Reset();
    UIController::DestroyView();
}

void UILeaderboardController::OnEventRefresh() {
    const Ref<LeaderboardTableRectController> board = View()->VantorLeaderboardController();
    if (Model()->currentActiveVantorLeaderboard && !board->HasRowsOfSeason()) {
        // The template of the new season's rows has to be loaded first.
        const auto model = std::make_shared<UILeaderboardModel>();
        model->ReplacesSameScreen = true;
        App().UIManager()->ShowScreen<UILeaderboardController>(model);
        return;
    }
    // The board starts anew first, then the tabs are fitted to the new views, and only then is a
    // list picked by its tab index. The forced reload doesn't let a request that is still waiting
    // stand in for a new one.
    board->HandleEventRefresh();
    RefreshVantorTabs();
    RefreshLeaderboard(true);
}

// The tabs

void UILeaderboardController::RefreshZentTabs() {
    View()->ZentUiTab()->SetButtonText(localTab, CityOfPlayer());
    View()->ZentUiTab()->SetButtonText(regionTab, RegionOfPlayer());
}

void UILeaderboardController::RefreshVantorTabs() {
    const auto& leaderboard = Model()->currentActiveVantorLeaderboard;
    const auto viewTypes =
        leaderboard ? leaderboard->leaderboardViewTypes : decltype(Config::Leaderboard::leaderboardViewTypes)();
    View()->VantorUiTab()->ShowButtons(int(viewTypes.size()));
    for (int index = 0; index < std::ssize(viewTypes); ++index)
        View()->VantorUiTab()->SetButtonText(index, NameOfView(viewTypes[std::size_t(index)]));
    // A new season may have fewer views. With 2 views, a selected index of 2 is past the end and
    // goes back to 0, while 1 stays.
    if (View()->VantorUiTab()->CurrentTabIndex() >= std::ssize(viewTypes))
        View()->VantorUiTab()->TrySetTabButtonActive(0);
}

LeaderboardRequestType UILeaderboardController::GetZentideLeaderboardRequestType() const {
    return View()->ZentUiTab()->CurrentTabIndex() == localTab ? LocalZentideLeaderboard : GlobalZentideLeaderboard;
}

// The boards

void UILeaderboardController::RefreshLeaderboard(bool forceReload) {
    if (View()->UiTab()->CurrentTabIndex() == zentideTab)
        RefreshZentideLeaderboard(forceReload);
    else
        RefreshVantorLeaderboard(forceReload);
}

void UILeaderboardController::RefreshZentideLeaderboard(bool forceReload) {
    const Board board{GetZentideLeaderboardRequestType(), nullptr};
    // This also hides the waiting sign, so BeginWaiting has to come after it.
    ShowZentideLeaderboard();
    View()->ZentideLeaderboardController()->ClearLeaderboard();
    if (BeginWaiting(board, forceReload))
        App().ServerConnection()->RequestZentWinnersLeaderboard(board.requestType, AnswerFor(board));
}

void UILeaderboardController::RefreshVantorLeaderboard(bool forceReload) {
    ShowVantorLeaderboard();
    const int index = View()->VantorUiTab()->CurrentTabIndex();
    LeaderboardTableRectController& boards = *View()->VantorLeaderboardController();
    boards.SwitchToLeaderboard(index);
    const Board board{CurrentVantorLeaderboard, boards.ActiveLeaderboardData()};
    if (!board.list) { // no season is running
        shownBoard = board;
        boards.HideTableRectContent();
        View()->PlayerLeaderboardItem()->Object().SetActive(false);
        View()->ShowNoVantorWinnersLabel();
    } else if (boards.DoesExistLeaderboardData(index)) {
        // A list that has its rows needs no request. Setting shownBoard still matters, because it
        // makes a late answer for the previous board be discarded.
        shownBoard = board;
        boards.RefreshLeaderboard();
        ShowPlayerItem();
    } else {
        // The player's item loses its place and points at once, so that those of another list
        // don't stand beside this one while it loads.
        boards.HideTableRectContent();
        View()->PlayerLeaderboardItem()->SetupWaiting();
        View()->ShowPointsIcon({});
        if (BeginWaiting(board, forceReload))
            App().ServerConnection()->RequestLeaderboardByGamer(board.list->leaderboard->leaderboardId,
                                                                board.list->viewType, AnswerFor(board));
    }
}

// Tells whether the caller has to send a request. Going from city to region and back while the
// first answer is due returns false the third time: the request under way will fill the board,
// since shownBoard names it again. A forced reload adds a second equal entry, and each answer
// removes one.
bool UILeaderboardController::BeginWaiting(const Board& board, bool forceReload) {
    shownBoard = board;
    View()->ShowWaiting(true);
    if (!forceReload && std::ranges::count(waitingForResponse, board) > 0)
        return false;
    waitingForResponse.push_back(board);
    return true;
}

std::function<void(const LeaderboardFetchResponse*)> UILeaderboardController::AnswerFor(const Board& board) {
    // The callback may outlive the screen, so it checks the reference before it uses the
    // controller.
    return [self = Ref(this), board](const LeaderboardFetchResponse* response) {
        if (self)
            self->OnLeaderboardRequestFinish(board, response);
    };
}

void UILeaderboardController::OnLeaderboardRequestFinish(const Board& board, const LeaderboardFetchResponse* response) {
    // Comes before the early returns, because a board left in the list would not be asked for
    // again without force. It relies on BeginWaiting having added the board before the request
    // went out.
    waitingForResponse.erase(std::ranges::find(waitingForResponse, board));
    if (board != shownBoard)
        return L::Class("Leaderboard request discarded.");
    if (View()->State() != ViewState::Active)
        return;
    View()->ShowWaiting(false);
    // Null stands for a failed request. An answer without rows is another case, with labels of its
    // own.
    if (!response)
        return ShowNoConnection();
    SendAnalyticsForLeaderboardView(board.requestType);
    if (board.requestType == CurrentVantorLeaderboard)
        ShowVantorRows(*response);
    else
        ShowZentideRows(board.requestType, *response);
}

void UILeaderboardController::ShowNoConnection() {
    View()->PlayerLeaderboardItem()->Object().SetActive(false);
    View()->ShowNoConnectionLabel();
}

void UILeaderboardController::ShowZentideRows(LeaderboardRequestType requestType,
                                              const LeaderboardFetchResponse& response) {
    const bool isGlobal = requestType == GlobalZentideLeaderboard;
    if (!response.positions.empty())
        View()->ZentideLeaderboardController()->PutLeaderboardOnScreen(response.positions, isGlobal,
                                                                       View()->ItemSpawnRate());
    else if (isGlobal)
        View()->ShowNoGlobalWinnersLabel();
    else
        View()->ShowNoLocalWinnersLabel(CityOfPlayer("your city"));
}

void UILeaderboardController::ShowVantorRows(const LeaderboardFetchResponse& response) {
    LeaderboardTableRectController& board = *View()->VantorLeaderboardController();
    if (!response.positions.empty()) {
        board.SetTotalPositions(response.totalPlayers);
        board.AddResponse(response);
        board.PutLeaderboardOnScreen(response.positions, TryGetCurrentPlayerFromResponse(response));
    } else {
        board.HideTableRectContent();
        View()->ShowNoVantorWinnersLabel();
    }
    ShowPlayerItem();
}

void UILeaderboardController::ShowZentideLeaderboard() {
    HideAll(View()->ZentideLeaderboardController().Get());
}

void UILeaderboardController::ShowVantorLeaderboard() {
    HideAll(View()->VantorLeaderboardController().Get());
}

// Hides both boards except the one whose address is given; null hides both. The player's item
// belongs to the season board and is hidden along with it.
void UILeaderboardController::HideAll(const Component* except) {
    View()->HideLabels();
    View()->ShowWaiting(false);
    const Component &winners = *View()->ZentideLeaderboardController(),
                    &season = *View()->VantorLeaderboardController();
    winners.Object().SetActive(&winners == except);
    season.Object().SetActive(&season == except);
    if (&season != except)
        View()->PlayerLeaderboardItem()->Object().SetActive(false);
}

// Needs shownBoard to have a list, so the branch for no season hides the item instead of calling
// this.
void UILeaderboardController::ShowPlayerItem() {
    const Config::Leaderboard& leaderboard = *shownBoard.list->leaderboard;
    RankItemController& item = *View()->PlayerLeaderboardItem();
    item.Object().SetActive(true);
    if (const auto& info = shownBoard.list->playerInfo) {
        // Positions count from 0 and Setup from 1, so position 0 is shown as place 1. The false
        // leaves out location and prize.
        item.Setup(*info, info->position + 1, false);
        View()->ShowPointsIcon(leaderboard.pointCurrencyId);
    } else {
        if (leaderboard.joinText)
            item.SetEmptyText(Config::LocalizedValue(*leaderboard.joinText));
        item.SetupEmpty();
    }
}

} // namespace Quarrow::Vexa
