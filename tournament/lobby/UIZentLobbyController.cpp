/*
 * Runs the waiting room before a tournament game: it shows the counts of players, prizes and a
 * video, lets portraits and emoticons fly, and waits for the session to start the game or break
 * off. Messages from the server fill two queues, which OnUpdate empties bit by bit. Changes of the
 * session's status go through UpdateSessionStatus, which leads either to StartGame or to
 * ProcessDisconnect. The flag isOver marks that the lobby is done, so that later changes of status
 * have no effect.
 */
#include "tournament/lobby/UIZentLobbyController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "app/errors/ErrorManager.h"
#include "app/log/L.h"
#include "app/media/AudioManager.h"
#include "app/profile/ProfileManager.h"
#include "app/util/Util.h"
#include "backend/ConfigManager.h"
#include "config/Labels.h"
#include "game/session/MinigameManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "themes/framework/DravixThemeSelector.h"
#include "tournament/ZentideManager.h"
#include "tournament/lobby/LobbyVideoBehaviour.h"
#include "ui/screens/Navigation.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"
#include "ui/widgets/ShareButtonWidget.h"
#include "ui/widgets/flying/UIAvatarWidgetSpawner.h"
#include "ui/widgets/flying/UIEmoticonWidgetSpawner.h"

namespace Quarrow::Vexa {

using namespace Protocol::Common;

namespace {

const Config::ZentLobbySettings& LobbySettings() {
    // Throws when the configuration has no lobby settings, so they are required wherever portraits
    // or emoticons fly.
    return ConfigManager::Active().zentLobbySettings.value();
}

/// The seconds between two of so many flights.
float DelayBetween(double updateTime, int count, double maxDelay) {
    // Spreads the flights over the time until the next update, but never further apart than
    // maxDelay. With 5 seconds and a limit of 1, ten flights come every 0.5 seconds, while two
    // would be 2.5 apart and are held to 1.
    return std::min(float(updateTime) / float(count), float(maxDelay));
}

float PortraitTimeOnScreen() {
    return Random::Range(float(LobbySettings().portraitMinTimeOnScreen),
                         float(LobbySettings().portraitMaxTimeOnScreen));
}

} // namespace

void UIZentLobbyController::OnShowStart() {
    UIController::OnShowStart();
    // Null when there is no session or it is of another kind. The lobby still opens then, but
    // without ping, timer or status.
    zentideSession = std::dynamic_pointer_cast<ZentideSession>(App().MultiplayerManager()->MultiplayerSession());
    SubscribeToEvents();
    ShowLobbyInfo();
    View()->LobbyVideoBehaviour()->Play(ConfigManager::Active().settings->ZTVideosUrl);
    App().ZentideManager()->StartStats(true);
    App().Audio()->StopMusic();
    ShowPrizes();
    View()->ShareButtonWidget()->InitWidgetOnLobby();
    if (zentideSession)
        SubscribeToSession();
}

void UIZentLobbyController::OnShowEnd() {
    // Without isOver this would also send home a player whose lobby has already started the game
    // or left the match, and those paths choose the next screen themselves.
    if (Showing() == Progress::Shown && !isOver && !App().MultiplayerManager()->RealtimeServer())
        return ShowHomeScreen(); // the match has been left while this screen was loaded
    FlyOwnPortrait();
    App()
        .MinigameManager()
        ->ThemeSelector()
        ->GetPlayerTheme(); // now, because loading it would hold up the game's start
}

void UIZentLobbyController::OnHideStart() {
    UIController::OnHideStart();
    // The queues go first, since their waiting flights would call the spawners that are torn down
    // below.
    TearDownQueues();
    View()->StopRoutines();
    View()->LobbyVideoBehaviour()->Stop();
    View()->AvatarSpawner()->TearDown();
    View()->EmoticonSpawner()->TearDown();
    View()->ConnectivityIndicatorWidget()->Teardown(App().MultiplayerManager()->RealtimeServer());
}

void UIZentLobbyController::SubscribeToEvents() {
    using Self = UIZentLobbyController;
    ZentideManager& tournament = *App().ZentideManager();
    Listen(View()->OnUpdate, &Self::OnUpdate);
    Listen(View()->OnLobbyBack, &Self::OnLobbyBack);
    Listen(View()->OnCickEmoticon, &Self::OnCickEmoticon);
    Listen(tournament.OnPlayersConnected, &Self::OnPlayersConnected);
    Listen(tournament.OnEmoticonsReceived, &Self::OnEmoticonsReceived);
    // Of the four counters, the lobby uses the active players overall and those of the player's
    // location.
    Listen(tournament.OnCountersUpdate, [this](int active, int, int localActive, int) {
        View()->ShowConnectedPlayers(active);
        View()->ShowLocalPlayersCount(localActive);
    });
    // Flights still waiting when the app comes back are dropped and not made up for.
    Listen(App().OnResumeApplication, &Self::TearDownQueues);
}

/// The status may have changed before the lobby appeared.
void UIZentLobbyController::SubscribeToSession() {
    Listen(zentideSession->OnPingChanged, [this] { View()->SetPing(zentideSession->Ping()); });
    Listen(zentideSession->OnSessionStatusChanged, [this](ZentideStatus) { UpdateSessionStatus(); });
    UpdateSessionStatus();
}

// What the lobby shows

void UIZentLobbyController::ShowLobbyInfo() {
    const MultiplayerManager& matches = *App().MultiplayerManager();
    View()->ShowLikeCount(0);
    // The first numbers come from what the manager already knows; OnCountersUpdate replaces them
    // as soon as new ones arrive.
    View()->ShowConnectedPlayers(App().ZentideManager()->GlobalActivePlayers());
    View()->ShowLocalPlayersCount(App().ZentideManager()->LocalActivePlayers());
    View()->SetRoomIdLabel(matches.MatchData() ? matches.MatchData()->roomConfig.roomId : "");
    View()->ConnectivityIndicatorWidget()->Setup(matches.RealtimeServer());
}

void UIZentLobbyController::ShowPrizes() {
    const ZentideManager& tournament = *App().ZentideManager();
    // In a region that isn't eligible the view gets null in place of the prizes, even if the
    // player has a bag.
    View()->ShowPrizes(tournament.IsRegionStateEligibleForPrizes() ? tournament.PrizeDrawBag().get() : nullptr);
}

void UIZentLobbyController::OnUpdate() {
    // Relies on the order of the enum's values: every status up to and including LobbyCountDown
    // shows the timer, and later ones leave it alone.
    if (zentideSession && zentideSession->CurrentSessionStatus() <= ZentideStatus::LobbyCountDown)
        UpdateTimer();
    // The queues move on in each frame, whether or not there is a session.
    lobbyEmoticonsSpawnActions.Update(Time::Delta());
    lobbyAvatarSpawnActions.Update(Time::Delta());
}

void UIZentLobbyController::UpdateTimer() {
    const auto& zentEvent = App().ZentideManager()->EnteredEvent();
    if (!zentEvent)
        L::Error("Cannot update Event Timer - EventInfo is null");
    else if (zentEvent->phase == EventPhase::Main)
        View()->ShowLobbyCloseTime(zentEvent->GameStartRemainingTime());
}

// What flies through it

void UIZentLobbyController::FlyOwnPortrait() {
    const auto& avatars = ConfigManager::Active().avatars;
    // A screen that is replaced while it comes in gets here when it is about to go.
    if (avatars.empty() || Showing() != Progress::Shown)
        return;
    const Profile::Player& player = *ProfileManager::Player();
    const std::string& avatarId = Util::GetFromDictionary(player.playerPreferences->selectedAvatar, avatars).avatarID;
    View()->AvatarSpawner()->SpawnAvatar(LobbySocialInfo(player.basicInfo->name, player.basicInfo->cityId, avatarId),
                                         PortraitTimeOnScreen());
}

void UIZentLobbyController::OnPlayersConnected(const std::vector<PlayerConnectMessage>& players) {
    // The flights happen after this handler has returned, when the players passed in may be gone.
    // The shared copy of the list lives as long as the queued function does.
    const auto fly = [this, arrivals = std::make_shared<const std::vector<PlayerConnectMessage>>(players)](int index) {
        const LobbySocialInfo& player = arrivals->at(std::size_t(index)).lobbySocialInfo.value();
        // The player's own portrait has been sent by FlyOwnPortrait and would otherwise fly twice.
        // His place in the queue passes without a flight.
        if (player.name != ProfileManager::Player()->basicInfo->name)
            View()->AvatarSpawner()->SpawnAvatar(player, PortraitTimeOnScreen());
    };
    const Config::ZentLobbySettings& settings = LobbySettings();
    const int count = int(players.size());
    lobbyAvatarSpawnActions.CreateCaller(fly, count,
                                         DelayBetween(settings.portraitUpdateTime, count, settings.portraitMaxDelay),
                                         float(settings.portraitRandomOffset));
}

void UIZentLobbyController::OnEmoticonsReceived(const std::vector<EmoticonMessage>& emoticons) {
    // Only the first message is used, and the list must not be empty, as front() requires an
    // element.
    const EmoticonMessage& message = emoticons.front();
    const Config::ZentLobbySettings& settings = LobbySettings();
    // Limits what flies, not what is counted: of 500 emoticons with a limit of 30, 30 fly, while
    // the like count below shows the message's total.
    const int count = std::min(message.count, settings.emoticonsListLimit);
    const auto fly = [this, id = message.emoticonID](int) { View()->EmoticonSpawner()->SpawnEmoticon(id); };
    // With nothing to fly no caller is created, which also keeps a count of 0 out of the division
    // in DelayBetween.
    if (count > 0)
        lobbyEmoticonsSpawnActions.CreateCaller(
            fly, count, DelayBetween(settings.emoticonsUpdateTime, count, settings.emoticonsMaxDelay),
            float(settings.emoticonsRandomOffset));
    View()->ShowLikeCount(message.total.value_or(0));
}

void UIZentLobbyController::OnCickEmoticon() {
    const auto& emoticons = ConfigManager::Active().emoticons;
    if (emoticons.empty())
        return;
    // The button sends the first emoticon of the configured collection. It flies here at once,
    // without waiting for the server to send it back.
    const std::string& id = emoticons.begin()->second.emoticonID;
    App().ZentideManager()->SendReaction(id);
    View()->EmoticonSpawner()->SpawnReaction(id);
}

void UIZentLobbyController::TearDownQueues() {
    lobbyAvatarSpawnActions.TearDown();
    lobbyEmoticonsSpawnActions.TearDown();
}

// The way to the game, or home

void UIZentLobbyController::UpdateSessionStatus() {
    // The session may report more changes after the game has started or the match has been left.
    // Without this test the game could start twice or a second error popup appear.
    if (isOver)
        return;
    // The loss of the connection is tested first, so a session that is disconnected doesn't start
    // a game even if its status says StartGame.
    if (zentideSession->IsDisconnected())
        ProcessDisconnect();
    else if (zentideSession->CurrentSessionStatus() == ZentideStatus::StartGame)
        StartGame();
}

void UIZentLobbyController::StartGame() {
    // Set before the attempt, so a change of status during the start can't lead back here.
    isOver = true;
    try {
        const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer();
        if (!link)
            throw VexaException("The link to the game server is gone");
        App().MinigameManager()->StartMinigame(Config::GameMode::Zentide);
        // The server is told only after StartMinigame has returned. If that throws, no start is
        // announced, and the player gets the error popup and then the home screen.
        link->NotifyStartGame();
    } catch (...) {
        Log::Caught("starting the game of a tournament");
        LeaveMatch();
        App().MultiplayerManager()->ShowMatchErrorPopup(Server::MatchMakingError::RealtimeConnectionFailed,
                                                        ShowHomeScreen);
    }
}

void UIZentLobbyController::ProcessDisconnect() {
    const DisconnectedInfo& info = zentideSession->DisconnectedInfo().value();
    // The reason is sent before LeaveMatch gives up the match and its connection.
    App().Analytics()->SendZtLobbyPopupError(info.details);
    LeaveMatch();
    TellLoss(info);
}

void UIZentLobbyController::TellLoss(const DisconnectedInfo& info) {
    const MultiplayerManager& matches = *App().MultiplayerManager();
    const Config::Data& data = ConfigManager::Active();
    // A reconnection that came too late or was broken off gets its own text about the network. The
    // other reasons get their explanation if ExplainRefusal has one, or else the general
    // connection error. Each of the popups leads to the home screen.
    if (info.reason == DisconnectedReason::ReconnectMissedGameCountdown
        || info.reason == DisconnectedReason::AbortReconnect)
        App().ErrorManager()->ErrorPopup(Config::GetLabel(data, "ERROR_NETWORK_TITLE"),
                                         Config::GetLabel(data, "ERROR_NETWORK_DESC_BEFORE_ZENTIDE"), info.details,
                                         Config::GetLabel(data, "BUTTON_OK"), ShowHomeScreen);
    else if (MultiplayerManager::ExplainRefusal(info))
        matches.ShowDisconnectPopup(info, ShowHomeScreen);
    else
        matches.ShowMatchErrorPopup(Server::MatchMakingError::RealtimeConnectionFailed, ShowHomeScreen);
}

void UIZentLobbyController::OnLobbyBack() {
    if (const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer())
        link->NotifyLobbyDisconnect();
    LeaveMatch();
    ShowHomeScreen();
}

void UIZentLobbyController::LeaveMatch() {
    // Set before the connection is destroyed: if that changes the session's status,
    // UpdateSessionStatus ignores it and doesn't report a loss the player has chosen or already
    // been told of.
    isOver = true;
    App().ZentideManager()->ForgetMatch();
    App().MultiplayerManager()->DestroyServerConnection();
}

} // namespace Quarrow::Vexa
