#include "ui/screens/home/UIGameSelectionController.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsUtils.h"
#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "app/media/AvatarManager.h"
#include "app/polling/PollingManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/auth/AuthManager.h"
#include "backend/requests/IServerConnection.h"
#include "config/DateTimes.h"
#include "config/VantorSeasons.h"
#include "game/session/MinigameManager.h"
#include "protocol/analytics_events.h"
#include "protocol/protocol_leaderboard.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/core/Words.h"
#include "tournament/ZentideManager.h"
#include "tournament/banner/UIZentBanner.h"
#include "tournament/details/UIZentideDetailsController.h"
#include "tournament/lobby/UIZentLobbyController.h"
#include "ui/screens/battle/UILobbyController.h"
#include "ui/screens/home/UIRateUsPopupController.h"
#include "ui/screens/home/UIThemeSelectionController.h"
#include "ui/screens/inbox/InboxDisplays.h"
#include "ui/screens/inbox/UIInboxController.h"
#include "ui/screens/profile/UIProfileController.h"
#include "ui/screens/rankings/UILeaderboardController.h"
#include "ui/screens/settings/UISettingsController.h"
#include "ui/video/VideoBehaviour.h"
#include "ui/widgets/ShareButtonWidget.h"

namespace Quarrow::Vexa {

using Protocol::Leaderboard::LeaderboardFetchResponse;
using Server::MatchMakingError;

namespace {

bool IsFirstTimeVideoDue() {
    return App().AuthManager()->IsFreshInstall() && !ProfileManager::Player()->FtueFinished;
}

/// The server counts from 0.
std::int64_t PlaceOf(const UIMiniLeaderboardItem::Row& row) {
    return std::int64_t(row.position) + 1;
}

bool IsOwnRow(const UIMiniLeaderboardItem::Row& row) {
    return row.player.value().gamerId == ProfileManager::Player()->basicInfo.value().gamerId;
}

VantorSeasonAnalyticsInfo SeasonForAnalytics() {
    return VantorSeasonAnalyticsInfo(GetFirstActiveVantorSeason(ConfigManager::Active(), ServerTimeManager::GetUTC()));
}

} // namespace

void UIGameSelectionController::OnShowStart() {
    UIController::OnShowStart();
    SubscribeToView();
    App().ZentideManager()->ExitZentide();
    const auto& avatar = ProfileManager::Player()->playerPreferences.value().selectedAvatar;
    View()->SetPlayerAvatar(App().AvatarManager()->GetSpriteFromId(avatar));
    PlayHomeMusic();
    View()->ZentBanner()->ShowZentEvent();
    App().PollingManager()->ForcePollAll();
    PlayVideos();
    SetInboxBadge();
    View()->ShareButtonWidget()->InitWidgetOnHomeScreen();
    ShowLeaderBoard();
}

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
    Listen(App().ZentideManager()->OnZentEventChange, [this](auto&&) { View()->ZentBanner()->ShowZentEvent(); });
    Listen(view.OnEndCountdown, &Self::EndCountdownHandler);
    Listen(view.VideoBehaviour()->OnVideoFinished, [this](auto&&...) { OnHomeVideoFinishedHandler(); });
    Listen(ProfileManager::Instance().OnPlayerUpdated, &Self::OnPlayerUpdated);
    Listen(ProfileManager::Instance().OnInboxMessagesUpdated, &Self::SetInboxBadge);
    Listen(App().OnPauseApplication, &Self::PauseApplicationHandler);
}

void UIGameSelectionController::PlayHomeMusic() {
    AudioManager& audio = *App().Audio();
    const auto volume = float(ConfigManager::Active().settings->homescreenMusicVolume);
    audio.PlayMusic(audio.Constants().bgmHomeScreen, true, volume, false);
}

/// Counts only what the inbox lists, or the badge would stay when all is read.
void UIGameSelectionController::SetInboxBadge() {
    if (!View())
        return;
    const auto isWaiting = [](const Profile::InboxMessage& message) { return message.unread && DisplayOf(message); };
    View()->SetUnreadBadge(int(std::ranges::count_if(ProfileManager::Player()->inboxMessages, isWaiting)));
}

void UIGameSelectionController::OnPlayerUpdated() {
    if (allowRateUsPopup)
        UIRateUsPopupController::Check();
}

void UIGameSelectionController::PauseApplicationHandler() {
    App().ResetServerTimeOnResume();
}

// The video feed

void UIGameSelectionController::PlayVideos() {
    const Config::Settings& settings = ConfigManager::Active().settings.value();
    const bool firstTime = IsFirstTimeVideoDue();
    VideoBehaviour& video = *View()->VideoBehaviour();
    video.SetVideoListEnabled(!firstTime);
    video.SetCurrentVideoSelectionMode(firstTime ? VideoSelectionMode::FirstVideo : VideoSelectionMode::AllVideoList);
    video.Play(firstTime ? settings.FTUEVideosUrl : settings.videosUrl);
}

void UIGameSelectionController::OnHomeVideoFinishedHandler() {
    if (!IsFirstTimeVideoDue())
        return;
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
    StopVideo();
    AnalyticsManager& analytics = *App().Analytics();
    analytics.SetInstanceId(AnalyticsUtils::CreateGenericInstanceId());
    App().MinigameManager()->StartMinigame(Config::GameMode::Marathon);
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

// The way into a battle

void UIGameSelectionController::OnClickVantor() {
    allowRateUsPopup = false;
    AnalyticsManager& analytics = *App().Analytics();
    analytics.SetInstanceId(AnalyticsUtils::CreateGenericInstanceId());
    analytics.SendVantorGameStart(SeasonForAnalytics());
    if (ProfileManager::Player()->basicInfo.value().banState == Profile::BanState::Banned)
        return App().MultiplayerManager()->ShowMatchErrorPopup(MatchMakingError::PlayerBanned);

    StopVideo();
    matchLoadingPopup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UIMatchLoadingPopupView);
    matchLoadingPopup->Setup({}, {}, {}, {}, {}, [self = Ref(this)](auto&&) { self->CancelVantorMatch(); });
    matchLoadingPopup->OnViewLoaded = [self = Ref(this)] { self->RequestVantorMatch(); };
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmHomeScreen, true, audio.DefaultBgMusicVolume(), false);
}

void UIGameSelectionController::RequestVantorMatch() {
    const Protocol::RealTime::PlayerAnalyticsInfo info(App().Analytics()->InstanceId());
    App().MultiplayerManager()->RequestVantorMatch(
        info,
        [self = Ref(this)](auto&&) {
            if (self)
                self->VantorMatchSuccess();
        },
        [self = Ref(this)](MatchMakingError error) {
            if (self)
                self->VantorMatchFailed(error);
        });
}

void UIGameSelectionController::VantorMatchSuccess() {
    App().UIManager()->Dismiss(matchLoadingPopup);
    App().SetIsPlayAgain(false);
    App().UIManager()->ShowScreen<UILobbyController>(ViewModelID::UILobbyView);
}

void UIGameSelectionController::VantorMatchFailed(MatchMakingError error) {
    App().Analytics()->SendVantorPreLobbyPopupError(WordOf(error));
    EndMatchRequest();
    App().MultiplayerManager()->ShowMatchErrorPopup(error);
}

void UIGameSelectionController::CancelVantorMatch() {
    App().MultiplayerManager()->CancelRequest();
    App().Analytics()->ClearInstanceId();
    EndMatchRequest();
}

void UIGameSelectionController::EndMatchRequest() {
    PlayHomeMusic();
    PlayVideos();
    App().UIManager()->Dismiss(matchLoadingPopup);
    allowRateUsPopup = true;
}

// The way into a tournament

void UIGameSelectionController::ClickZentBannerHandler(const ZentEventInfo& zentEvent) {
    if (zentEvent.phase == EventPhase::Main)
        return RequestZentideMatch(zentEvent);
    App().ZentideManager()->EnterZentide();
    StopVideo();
    App().UIManager()->ShowScreen<UIZentideDetailsController>(ViewModelID::UIZentideDetailsView);
}

void UIGameSelectionController::RequestZentideMatch(const ZentEventInfo& zentEvent) {
    StopVideo();
    const auto popup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UIMatchLoadingPopupView);
    const Protocol::RealTime::PlayerAnalyticsInfo info(App().Analytics()->InstanceId());
    App().MultiplayerManager()->RequestZentideMatch(
        zentEvent.zentideEvent->zentideEventId, info,
        [popup](auto&&) {
            App().ZentideManager()->EnterZentide();
            App().UIManager()->Dismiss(popup);
            App().UIManager()->ShowScreen<UIZentLobbyController>(ViewModelID::UIZentLobbyView);
        },
        [popup](MatchMakingError error) {
            App().UIManager()->Dismiss(popup);
            App().MultiplayerManager()->ShowMatchErrorPopup(error);
        });
}

// The small leaderboard

void UIGameSelectionController::ShowLeaderBoard() {
    if (std::exchange(waitingForResponse, true))
        return;
    App().ServerConnection()->RequestMinimumLeaderboard([self = Ref(this)](const LeaderboardFetchResponse* response) {
        if (self)
            self->OnLeaderboardRequestFinish(response);
    });
    View()->EnableLoadingLeaderboard(true);
}

void UIGameSelectionController::OnLeaderboardRequestFinish(const LeaderboardFetchResponse* response) {
    waitingForResponse = false;
    UIGameSelectionView& view = *View();
    view.EnableLoadingLeaderboard(false);
    if (!response)
        return;
    const Instant closeTime = response->closeTime ? ToDateTime(*response->closeTime) : Instant::min();
    if (closeTime > ServerTimeManager::GetUTC())
        view.StartCountdown(closeTime);
    const auto& rows = response->positions;
    view.EnableLeaderboard(!rows.empty());
    if (rows.empty())
        return;

    view.EnableFirstPosition(!IsOwnRow(rows.front())); // nobody is listed twice
    view.ShowFirstPositionItem(rows.front(), PlaceOf(rows.front()));
    if (const auto own = std::ranges::find_if(rows, IsOwnRow); own != rows.end())
        view.ShowPlayerVantorItem(*own, PlaceOf(*own));
    else
        view.EnablePlayerVantor(false);
}

} // namespace Quarrow::Vexa
