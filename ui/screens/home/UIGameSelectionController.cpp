#include "ui/screens/home/UIGameSelectionController.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsUtils.h"
#include "app/core/AppManager.h"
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
#include "config/VantorSeasons.h"
#include "game/session/MinigameManager.h"
#include "protocol/analytics_events.h"
#include "protocol/protocol_leaderboard.h"
#include "ui/screens/home/UIHowToPlayController.h"
#include "ui/screens/home/UIRateUsPopupController.h"
#include "ui/screens/home/UIThemeSelectionController.h"
#include "ui/video/VideoBehaviour.h"
#include "ui/widgets/ShareButtonWidget.h"

namespace Quarrow::Vexa {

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

} // namespace

void UIGameSelectionController::OnShowStart() {
    UIController::OnShowStart();
    SubscribeToView();
    const Profile::PlayerPreferences& preferences = ProfileManager::Player()->playerPreferences.value();
    View()->SetPlayerAvatar(App().AvatarManager()->GetSpriteFromId(preferences.selectedAvatar));
    View()->SetMuted(!preferences.enabledMusic && !preferences.enabledSound);
    PlayHomeMusic();
    App().PollingManager()->ForcePollAll();
    PlayVideos();
    SetInboxBadge();
    View()->ShareButtonWidget()->InitWidgetOnHomeScreen();
}

void UIGameSelectionController::OnHideStart() {
    UIController::OnHideStart();
    PauseVideo();
}

void UIGameSelectionController::SubscribeToView() {
    using Self = UIGameSelectionController;
    UIGameSelectionView& view = *View();
    Listen(view.OnClickSinglePlayer, &Self::OnClickSinglePlayer);
    Listen(view.OnClickTheme, &Self::OnClickTheme);
    Listen(view.OnClickRules, &Self::OnClickRules);
    Listen(view.OnClickMute, &Self::OnClickMute);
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

void UIGameSelectionController::SetInboxBadge() {
    if (!View())
        return;
    const auto& messages = ProfileManager::Player()->inboxMessages;
    View()->SetUnreadBadge(int(std::ranges::count_if(messages, &Profile::InboxMessage::unread)));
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
    const Config::VantorSeason* season =
        GetFirstActiveVantorSeason(ConfigManager::Active(), ServerTimeManager::GetUTC());
    analytics.SendSoloGameStart(VantorSeasonAnalyticsInfo(season));
}

void UIGameSelectionController::OnClickTheme() {
    App().UIManager()->ShowScreen<UIThemeSelectionController>(ViewModelID::UIThemeSelectionView);
    App().Analytics()->LogEvent(VEXA::Analytics::Events::PLAYERThemeOptions());
}

void UIGameSelectionController::OnClickRules() {
    App().UIManager()->ShowScreen<UIHowToPlayController>(ViewModelID::UIHowToPlayView);
}

void UIGameSelectionController::OnClickMute(bool muted) {
    App().Audio()->SetMusicActive(!muted);
    App().Audio()->SetSoundsActive(!muted);
    Profile::PlayerPreferences& preferences = ProfileManager::Player()->playerPreferences.value();
    preferences.enabledMusic = preferences.enabledSound = !muted;
    App().ServerConnection()->RequestUpdatePlayerPref(preferences);
    App().Analytics()->SetPreferences(preferences);
}

// The small leaderboard

void UIGameSelectionController::ShowLeaderBoard() {
    if (std::exchange(waitingForResponse, true))
        return;
    App().ServerConnection()->RequestMinimumLeaderboard([self = Ref(this)](const auto& response) {
        if (self)
            self->OnLeaderboardRequestFinish(response);
    });
    View()->EnableLoadingLeaderboard(true);
}

void UIGameSelectionController::OnLeaderboardRequestFinish(
    const Protocol::Leaderboard::LeaderboardFetchResponse& response) {
    waitingForResponse = false;
    UIGameSelectionView& view = *View();
    const auto& rows = response.positions;
    view.EnableLoadingLeaderboard(false);
    view.EnableLeaderboard(!rows.empty());
    if (rows.empty())
        return;

    view.ShowFirstPositionItem(rows.front(), PlaceOf(rows.front()));
    if (const auto own = std::ranges::find_if(rows, IsOwnRow); own != rows.end())
        view.ShowPlayerVantorItem(*own, PlaceOf(*own));
    else
        view.EnablePlayerVantor(false);
    if (response.closeTime)
        view.StartCountdown(ToDateTime(*response.closeTime));
}

} // namespace Quarrow::Vexa
