/*
 * Runs the home screen: each showing connects the view's events, starts music and videos, and asks
 * for the small leaderboard, while a refresh fills in the player's name, picture and inbox badge.
 * The buttons open other screens or lead into a game. A search for a match silences the feed,
 * changes the music's volume and holds back the rating popup, and MatchSearchEndedHandler undoes
 * all three if no match comes of it. Leaderboard answers arrive later, through a callback that
 * checks whether the controller still exists.
 */
#include "ui/screens/home/UIGameSelectionController.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsUtils.h"
#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/media/AudioManager.h"
#include "app/media/AvatarManager.h"
#include "app/polling/PollingManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/auth/AuthManager.h"
#include "backend/requests/IServerConnection.h"
#include "config/DateTimes.h"
#include "config/Labels.h"
#include "config/VantorSeasons.h"
#include "game/session/MinigameManager.h"
#include "protocol/analytics_events.h"
#include "protocol/protocol_leaderboard.h"
#include "realtime/match/MultiplayerManager.h"
#include "tournament/ZentideManager.h"
#include "tournament/banner/UIZentBanner.h"
#include "ui/screens/battle/UILobbyController.h"
#include "ui/screens/home/UIRateUsPopupController.h"
#include "ui/screens/home/UIThemeSelectionController.h"
#include "ui/screens/inbox/InboxDisplays.h"
#include "ui/screens/inbox/UIInboxController.h"
#include "ui/screens/profile/UIProfileController.h"
#include "ui/screens/rankings/UILeaderboardController.h"
#include "ui/screens/settings/UISettingsController.h"
#include "ui/video/VideoBehaviour.h"
#include "ui/widgets/PlayerName.h"
#include "ui/widgets/ShareButtonWidget.h"

namespace Quarrow::Vexa {

using Protocol::Leaderboard::LeaderboardFetchResponse;
using Server::MatchMakingError;

namespace {

// Both conditions are needed: a fresh install whose player has already finished the introduction
// gets the normal feed.
bool IsFirstTimeVideoDue() {
    return App().AuthManager()->IsFreshInstall() && !ProfileManager::Player()->FtueFinished;
}

/// The server counts from 0.
std::int64_t PlaceOf(const UIMiniLeaderboardItem::Row& row) {
    // The cast comes before the addition, so the sum is formed in 64 bits. Position 0 gives place
    // 1, and position 41 gives place 42.
    return std::int64_t(row.position) + 1;
}

bool IsOwnRow(const UIMiniLeaderboardItem::Row& row) {
    return row.player.value().gamerId == ProfileManager::Player()->basicInfo.value().gamerId;
}

VantorSeasonAnalyticsInfo SeasonForAnalytics() {
    // The season is chosen by the server's time, so a wrong device clock doesn't change what is
    // reported.
    return VantorSeasonAnalyticsInfo(GetFirstActiveVantorSeason(ConfigManager::Active(), ServerTimeManager::GetUTC()));
}

} // namespace

void UIGameSelectionController::OnShowStart() {
    UIController::OnShowStart();
    // The listeners come first, so that an event raised by one of the steps below, such as a
    // change of the tournament, isn't missed.
    SubscribeToView();
    // Whoever is at home is in no match, whichever way they came. A game that still runs hangs up itself.
    if (!App().MinigameManager()->MainPlayerHub())
        App().MultiplayerManager()->TearDown();
    App().ZentideManager()->ExitZentide();
    PlayHomeMusic();
    View()->ZentBanner()->ShowZentEvent();
    App().PollingManager()->ForcePollAll();
    PlayVideos();
    View()->ShareButtonWidget()->InitWidgetOnHomeScreen();
    ShowLeaderBoard();
}

void UIGameSelectionController::OnRefresh() {
    const Profile::Player& player = *ProfileManager::Player();
    View()->SetPlayerName(VisibleName(player.basicInfo.value().name));
    View()->SetPlayerAvatar(App().AvatarManager()->GetSpriteFromId(player.playerPreferences.value().selectedAvatar));
    SetInboxBadge();
}

// Hiding the screen only pauses the feed, whereas a solo game or a Vantor search stops it. In
// either case the next showing chooses and starts a feed again through PlayVideos.
void UIGameSelectionController::OnHideStart() {
    UIController::OnHideStart();
    PauseVideo();
}

void UIGameSelectionController::SubscribeToView() {
    using Self = UIGameSelectionController;
    UIGameSelectionView& view = *View();
    Listen(view.OnClickSinglePlayer, &Self::OnClickSinglePlayer);
    Listen(view.OnClickVantor, &Self::OnClickVantor);
    Listen(view.OnClickTheme, &Self::OnClickTheme);
    Listen(view.OnClickLeaderboard, &Self::OnClickLeaderBoard);
    Listen(view.OnClickInbox, &Self::OnClickInbox);
    Listen(view.OnClickProfile, &Self::ClickProfileHandler);
    Listen(view.OnClickSettings, &Self::GoToSettings);
    Listen(view.ZentBanner()->OnBannerClicked, &Self::ClickZentBannerHandler);
    Listen(view.ZentBanner()->OnZtSubscribeClicked,
           [this](bool subscribe) { View()->ZentBanner()->SwitchReminders(subscribe); });
    Listen(App().ZentideManager()->OnZentEventChange, [this](auto&&) { View()->ZentBanner()->ShowZentEvent(); });
    Listen(view.OnEndCountdown, &Self::EndCountdownHandler);
    // The event fires for videos of the normal feed as well. The handler sorts those out, so the
    // arguments aren't needed.
    Listen(view.VideoBehaviour()->OnVideoFinished, [this](auto&&...) { OnHomeVideoFinishedHandler(); });
    Listen(ProfileManager::Instance().OnPlayerUpdated, &Self::OnPlayerUpdated);
    Listen(App().OnPauseApplication, &Self::PauseApplicationHandler);
    Listen(matchSearch.OnEnded, &Self::MatchSearchEndedHandler);
}

// Also called after a search without a match, because the search plays the same track at the
// default volume instead of the configured one.
void UIGameSelectionController::PlayHomeMusic() {
    AudioManager& audio = *App().Audio();
    const auto volume = float(ConfigManager::Active().settings->homescreenMusicVolume);
    audio.PlayMusic(audio.Constants().bgmHomeScreen, true, volume, false);
}

/// Counts only what the inbox lists, or the badge would stay when all is read.
void UIGameSelectionController::SetInboxBadge() {
    const auto isWaiting = [](const Profile::InboxMessage& message) { return message.unread && DisplayOf(message); };
    View()->SetUnreadBadge(int(std::ranges::count_if(ProfileManager::Player()->inboxMessages, isWaiting)));
}

void UIGameSelectionController::OnPlayerUpdated() {
    // The flag is false from the moment a game or search is started, so a profile update during
    // that time can't open the popup over it.
    if (allowRateUsPopup)
        UIRateUsPopupController::Check();
}

// Time goes on while the game is paused, so the server time is to be reset on resume, and the
// banner stays locked until that has happened.
void UIGameSelectionController::PauseApplicationHandler() {
    App().ResetServerTimeOnResume();
    View()->ZentBanner()->LockUntilServerTimeIsReset();
}

// The video feed

void UIGameSelectionController::PlayVideos() {
    const Config::Settings& settings = ConfigManager::Active().settings.value();
    // Read once, so that the list, the selection mode and the address all belong to the same case:
    // a single introductory video without the list, or the whole normal feed with it.
    const bool firstTime = IsFirstTimeVideoDue();
    VideoBehaviour& video = *View()->VideoBehaviour();
    video.SetVideoListEnabled(!firstTime);
    video.SetCurrentVideoSelectionMode(firstTime ? VideoSelectionMode::FirstVideo : VideoSelectionMode::AllVideoList);
    video.Play(firstTime ? settings.FTUEVideosUrl : settings.videosUrl);
}

void UIGameSelectionController::OnHomeVideoFinishedHandler() {
    if (!IsFirstTimeVideoDue())
        return;
    // The flag must be set before PlayVideos, which asks IsFirstTimeVideoDue again. In the other
    // order the introduction would start over instead of giving way to the normal feed.
    ProfileManager::Player()->FtueFinished = true;
    PlayVideos();
}

void UIGameSelectionController::PauseVideo() {
    View()->VideoBehaviour()->PauseVideo();
}

void UIGameSelectionController::StopVideo() {
    View()->VideoBehaviour()->Stop();
}

// The buttons

void UIGameSelectionController::OnClickSinglePlayer() {
    AnalyticsManager& analytics = *App().Analytics();
    // Set before the start, so it has to be cleared again if the start throws, or it would outlive
    // a game that never began.
    analytics.SetInstanceId(AnalyticsUtils::CreateGenericInstanceId());
    try {
        App().MinigameManager()->StartMinigame(Config::GameMode::Marathon);
    } catch (...) { // the configured rules may be unfit
        Log::Caught("starting a solo game");
        analytics.ClearInstanceId();
        return App().ErrorManager()->ShowErrorPopup("Oops", "Something went wrong",
                                                    Config::GetLabel(ConfigManager::Active(), "BUTTON_OK"));
    }
    // Reached only when the game has started. After a failure the video plays on and the rating
    // popup stays allowed, since the player is still at home.
    StopVideo();
    allowRateUsPopup = false; // it would open over the countdown
    analytics.SendSoloGameStart(SeasonForAnalytics());
}

void UIGameSelectionController::OnClickTheme() {
    App().UIManager()->ShowScreen<UIThemeSelectionController>(ViewModelID::UIThemeSelectionView);
    App().Analytics()->LogEvent(VEXA::Analytics::Events::PLAYERThemeOptions());
}

void UIGameSelectionController::OnClickLeaderBoard() {
    App().UIManager()->ShowScreen<UILeaderboardController>(ViewModelID::UILeaderboardView);
}

void UIGameSelectionController::OnClickInbox() {
    App().UIManager()->ShowScreen<UIInboxController>(ViewModelID::UIInboxView);
}

void UIGameSelectionController::ClickProfileHandler() {
    App().UIManager()->ShowScreen<UIProfileController>(ViewModelID::UIProfileView);
}

void UIGameSelectionController::GoToSettings() {
    App().UIManager()->ShowScreen<UISettingsController>(ViewModelID::UISettingsView);
}

// The ways into a match

bool UIGameSelectionController::RefuseBannedPlayer() const {
    // Only Banned refuses the player; any other ban state lets the search go ahead.
    const bool isBanned = ProfileManager::Player()->basicInfo.value().banState == Profile::BanState::Banned;
    if (isBanned)
        App().MultiplayerManager()->ShowMatchErrorPopup(MatchMakingError::PlayerBanned);
    return isBanned;
}

void UIGameSelectionController::OnClickVantor() {
    allowRateUsPopup = false;
    AnalyticsManager& analytics = *App().Analytics();
    analytics.SetInstanceId(AnalyticsUtils::CreateGenericInstanceId());
    analytics.SendVantorGameStart(SeasonForAnalytics());
    if (!RefuseBannedPlayer())
        RequestVantorMatch();
}

void UIGameSelectionController::RequestVantorMatch() {
    StopVideo();
    MatchSearch::Mode mode;
    mode.request = [](auto onSuccess, auto onFail) {
        // Runs when the loading popup's view is ready, not at the click. The instance id is read
        // at that moment, so it must still be the one that OnClickVantor set.
        const Protocol::RealTime::PlayerAnalyticsInfo info(App().Analytics()->InstanceId());
        App().MultiplayerManager()->RequestVantorMatch(info, onSuccess, onFail);
    };
    mode.reportError = [](const std::string& error) { App().Analytics()->SendVantorPreLobbyPopupError(error); };
    mode.enter = [] {
        App().SetIsPlayAgain(false);
        App().UIManager()->ShowScreen<UILobbyController>(ViewModelID::UILobbyView);
    };
    matchSearch.Start(std::move(mode));
    AudioManager& audio = *App().Audio();
    // The home track keeps playing during the search, but at the default background volume.
    // PlayHomeMusic brings the configured volume back if the search ends without a match.
    audio.PlayMusic(audio.Constants().bgmHomeScreen, true, audio.DefaultBgMusicVolume(), false);
}

void UIGameSelectionController::ClickZentBannerHandler(const ZentEventInfo& zentEvent) {
    // The ban is checked first, so a banned player gets the explanation even when the lobby is
    // closed. A closed lobby alone is passed over silently, and in both cases the rating popup
    // stays allowed.
    if (RefuseBannedPlayer() || zentEvent.LobbyClosed())
        return;
    allowRateUsPopup = false;
    zentideEntry.Start(zentEvent);
}

// Reached after a failure or a cancellation only. A successful search goes to the lobby without
// raising OnEnded, so the home feed doesn't start again behind it.
void UIGameSelectionController::MatchSearchEndedHandler() {
    PlayHomeMusic();
    PlayVideos();
    allowRateUsPopup = true;
}

// The small leaderboard

void UIGameSelectionController::ShowLeaderBoard() {
    // The exchange sets the flag and returns its old value: the first call gets false and goes on,
    // and a second one before the answer gets true and leaves. So one request at most is under
    // way, however often the screen is shown.
    if (std::exchange(waitingForResponse, true))
        return;
    App().ServerConnection()->RequestMinimumLeaderboard([self = Ref(this)](const LeaderboardFetchResponse* response) {
        if (self)
            self->OnLeaderboardRequestFinish(response);
    });
    View()->EnableLoadingLeaderboard(true);
}

void UIGameSelectionController::OnLeaderboardRequestFinish(const LeaderboardFetchResponse* response) {
    // Cleared before the response is looked at, so that a failed request doesn't block the one
    // made at the next showing.
    waitingForResponse = false;
    UIGameSelectionView& view = *View();
    view.EnableLoadingLeaderboard(false);
    // No response means that the request failed. The loading sign is gone by now, and the rest of
    // the leaderboard keeps its earlier state.
    if (!response)
        return;
    // A missing close time becomes the earliest possible instant, which can't lie ahead of the
    // server's time, so no countdown starts. The comparison is strict: a close time of 18:00
    // starts one at 17:59, but not at 18:00 itself.
    const Instant closeTime = response->closeTime ? ToDateTime(*response->closeTime) : Instant::min();
    if (closeTime > ServerTimeManager::GetUTC())
        view.StartCountdown(closeTime);
    const auto& rows = response->positions;
    view.EnableLeaderboard(!rows.empty());
    // The rows are read with front() below, which an empty list doesn't allow.
    if (rows.empty())
        return;

    // If the first row is the player's own, it is hidden here and appears only as the player's
    // item, with place 1. If the player is at position 6, both items show, with places 1 and 7. A
    // player who isn't in the list leaves only the first item.
    view.EnableFirstPosition(!IsOwnRow(rows.front())); // nobody is listed twice
    view.ShowFirstPositionItem(rows.front(), PlaceOf(rows.front()));
    if (const auto own = std::ranges::find_if(rows, IsOwnRow); own != rows.end())
        view.ShowPlayerVantorItem(*own, PlaceOf(*own));
    else
        view.EnablePlayerVantor(false);
}

} // namespace Quarrow::Vexa
