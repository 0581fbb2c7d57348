/*
 * Tracks which tournament window is current in the player's region, and holds the state of the one
 * that the player has entered: its prizes, the match's counters and the reactions still to be
 * sent. Update looks for the window at a configured rate, or at once when the configuration
 * changes. SetMatchMakerZentideInfo has to come before StartStats, which needs the channel named
 * there. Messages from that channel go through ProcessPubSubMessage, which stores them and raises
 * the events. ExitZentide stops the channel and drops the event and its bag.
 */
#include "tournament/ZentideManager.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "app/util/Util.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/Constants.h"
#include "backend/ServerTimeManager.h"
#include "backend/requests/IServerConnection.h"
#include "config/LocalizedText.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/core/Time.h"
#include "runtime/device/Preferences.h"
#include "tournament/details/UIZentideLegalPopupController.h"

namespace Quarrow::Vexa {

using namespace Protocol::Common;

const Config::LocalizedString ZentideManager::ROUNDBREAK_NO_PLAYERS_BLOCKOUT_FORMAT =
    Config::Create("ROUNDBREAK_NO_PLAYERS_BLOCKOUT_FORMAT", "{0} Players remaining locally");
const Config::LocalizedString ZentideManager::ROUNDBREAK_ONLY_PLAYER_FORMAT =
    Config::Create("ROUNDBREAK_ONLY_PLAYER_FORMAT", "You're the top player locally");
const Config::LocalizedString ZentideManager::ROUNDBREAK_BEAT_PLAYERS_FORMAT =
    Config::Create("ROUNDBREAK_BEAT_PLAYERS_FORMAT", "You're better than {0}% of players");
const Config::LocalizedString ZentideManager::BLOCKOUT_ONLY_PLAYER_FORMAT =
    Config::Create("BLOCKOUT_ONLY_PLAYER_FORMAT", "First out in {0}");
const Config::LocalizedString ZentideManager::BLOCKOUT_FIRST_PLAYER_FORMAT =
    Config::Create("BLOCKOUT_FIRST_PLAYER_FORMAT", "First out in {0}");
const Config::LocalizedString ZentideManager::BLOCKOUT_BEAT_PLAYERS_FORMAT =
    Config::Create("BLOCKOUT_BEAT_PLAYERS_FORMAT", "You beat {0} in {1}");

namespace {

constexpr std::string_view CurrentLegalPrefsKey = "CurrentAcceptedLegalKey";

// The repeat count is part of the key, so a tournament that takes place again asks for consent
// again: id "cup" with count 2 gives "cup2".
std::string LegalKeyOf(const ZentEventInfo& zentEvent) {
    return zentEvent.eventId + std::to_string(zentEvent.repeatCount);
}

const Profile::Player& LocalPlayer() {
    return *ProfileManager::Player();
}

} // namespace

// The player's profile must be loaded by now, because ResetStats reads the name, city and avatar
// from it.
void ZentideManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    UpdateZentideInfo();
    ResetStats();
    // Time may have passed unnoticed in the background. A full timer makes the next Update check
    // the window without waiting.
    App().OnResumeApplication.Add(this, [this] { zentEventRefreshTime = zentEventRefreshRate; });
    ProfileManager::Instance().OnZentideInfoUpdated.Add(this, [this] { UpdateZentideEvent(true); });
    App().ServerConnection()->OnZentideMatchInfo.Add(this, &ZentideManager::SetMatchMakerZentideInfo);
}

// The event

void ZentideManager::UpdateZentideEvent(bool forceUpdate) {
    forceUpdate |= configRevision != ConfigManager::Rev(); // which may lack what the event's record names
    zentEventRefreshTime += Time::Delta();
    if (zentEventRefreshTime < zentEventRefreshRate && !forceUpdate)
        return;
    zentEventRefreshTime = 0;
    // A window of no event never counts as current, so while there is none the search is repeated
    // each time the refresh time runs out.
    const bool isCurrent = zentEventInfo && zentEventInfo->phase != EventPhase::NonEvent
                           && zentEventInfo->InTimeBoundary(ServerTimeManager::GetUTC());
    if (!isCurrent || forceUpdate)
        UpdateZentideInfo();
}

void ZentideManager::UpdateZentideInfo() {
    // Remembering the revision ends the forced refresh in UpdateZentideEvent, which would
    // otherwise search again on every frame.
    configRevision = ConfigManager::Rev();
    zentEventRefreshRate = float(ConfigManager::Active().settings->zentideEventRefreshRate);
    zentEventInfo = GetCurrentZentEventInfo();
    OnZentEventChange(zentEventInfo);
}

// A window without a record can't be entered, so it is treated like no window at all.
ZentideManager::ZentEvent ZentideManager::GetNextZentEvent(EventPhase phase) {
    const ZentEvent next = GetNextZentEventInfo(phase);
    return next && next->zentideEvent ? next : std::nullopt;
}

ZentideManager::ZentEvent ZentideManager::EventToEnter() const {
    const bool isClosed = zentEventInfo && zentEventInfo->LobbyClosed();
    const ZentEvent shown = isClosed ? GetNextZentEvent(EventPhase::Preview) : zentEventInfo;
    return shown && shown->zentideEvent ? shown : std::nullopt;
}

// The window must have a record, since its id is needed to find the prizes.
void ZentideManager::EnterZentide(const Vexa::ZentEventInfo& zentEvent) {
    const Config::Data& data = ConfigManager::Active();
    enteredEvent = zentEvent;
    // The match is played by the present configuration, which may be newer than the window.
    const std::string id = zentEvent.zentideEvent.value().zentideEventId;
    // If the present configuration no longer has the event, the record that came with the window
    // stays in use.
    if (const Config::ZentideEvent* present = data.zentideEvents.Find(id))
        enteredEvent->zentideEvent = *present;
    // A new bag is made instead of changing the old one, because screens may still hold the old
    // one and show its prizes.
    prizeDrawBag =
        std::make_shared<Vexa::PrizeDrawBag>(data.prizeDrawSets.at(enteredEvent->zentideEvent->prizeDrawSetId));
}

void ZentideManager::ExitZentide() {
    // Outside a tournament there is nothing to forget, so a repeated exit leaves the channel and
    // analytics alone.
    if (enteredEvent)
        ForgetMatch(); // whichever way out the player has taken
    prizeDrawBag = nullptr;
    enteredEvent.reset();
}

bool ZentideManager::IsRegionStateEligibleForPrizes() {
    const auto& info = LocalPlayer().zentideInfo;
    return info && info->eligible;
}

bool ZentideManager::CanHearOfPrizes() {
    return IsRegionStateEligibleForPrizes()
           || LocalPlayer().basicInfo.value().banState == Profile::BanState::Blacklisted;
}

// The rules

bool ZentideManager::DidAcceptLegalAgreement(const Vexa::ZentEventInfo& zentEvent) {
    return Preferences::GetString(CurrentLegalPrefsKey) == LegalKeyOf(zentEvent);
}

void ZentideManager::CheckLegalAgreement(const Vexa::ZentEventInfo& zentEvent,
                                         std::function<void(const Vexa::ZentEventInfo&)> onLegalAccepted,
                                         Action onLegalRejected, Action onLobbyClosed) const {
    if (DidAcceptLegalAgreement(zentEvent))
        return onLegalAccepted(zentEvent);
    // The popup answers after this method has returned, so the lambda holds its own copies of the
    // event and the callback.
    const auto accept = [zentEvent, onLegalAccepted = std::move(onLegalAccepted)] {
        // Stored before the callback runs, so that whatever it starts already finds the rules
        // accepted. There is one key for all events: accepting the rules of another replaces this
        // consent.
        Preferences::SetString(CurrentLegalPrefsKey, LegalKeyOf(zentEvent));
        if (onLegalAccepted)
            onLegalAccepted(zentEvent);
    };
    const std::string region = PlayerZentideRegionId();
    App().UIManager()->ShowPopup<UIZentideLegalPopupController>(
        ViewModelID::UIZentideLegalPopupView, accept, std::move(onLegalRejected),
        Util::GetFromDictionary(region, ConfigManager::Active().regions).rulesHyperlink, zentEvent,
        std::move(onLobbyClosed));
}

// The match

void ZentideManager::SetMatchMakerZentideInfo(const Protocol::MatchMaker::MatchMakerZentideInfo& info) {
    // Stored first, so that listeners called by the message below can already read the new match.
    // The message has to be present, as it is dereferenced.
    zentMatchMakerInfo = info;
    ProcessPubSubMessage(*info.zentidePubSubMessage);
}

bool ZentideManager::HasLeaderboardIds() const {
    return zentMatchMakerInfo && !zentMatchMakerInfo->localLeaderboardId.empty()
           && !zentMatchMakerInfo->globalLeaderboardId.empty();
}

void ZentideManager::StartStats(bool reset) {
    // Ending the earlier channel and sender first keeps a second start from running two senders
    // side by side.
    StopStats();
    if (reset)
        ResetStats();
    if (!zentMatchMakerInfo)
        return;
    App()
        .MultiplayerManager()
        ->CreatePubNubConnection(Constants::PubnubSubscriptionKey(), zentMatchMakerInfo->pubNubAuthKey)
        ->SubscribeToChannel(zentMatchMakerInfo->pubNubChannel,
                             [this](const ZentidePubSubMessage& message) { ProcessPubSubMessage(message); });
    reactionSender = StartRoutine(SendReactions());
    // Replayed only after a reset. Otherwise the counters kept from the channel may be newer than
    // this first message, which would turn them back.
    if (reset)
        ProcessPubSubMessage(*zentMatchMakerInfo->zentidePubSubMessage); // what the match maker knew of the match
}

void ZentideManager::StopStats() {
    MultiplayerManager& matches = *App().MultiplayerManager();
    if (const auto channel = matches.PubNubConnection()) {
        channel->UnsubscribeFromChannel(zentMatchMakerInfo->pubNubChannel);
        matches.DestroyPubNubConnection();
    }
    // The exchange leaves an empty handle behind, so the same routine isn't stopped twice.
    std::exchange(reactionSender, {}).Stop();
}

void ZentideManager::ForgetMatch() {
    StopStats();
    App().Analytics()->TearDownZentide();
}

void ZentideManager::ResetStats() {
    const Profile::Player& player = LocalPlayer();
    lastZentideCounters = ZentideCounters(0, 0, 0, 0);
    // FirstPosition dereferences its player, so until a mini game message arrives the local player
    // is put there.
    lastMinigameMessage = MiniGameMessage(
        LobbySocialInfo(player.basicInfo->name, player.basicInfo->cityId, player.playerPreferences->selectedAvatar));
}

// Each part of a message is optional, and what is absent keeps its last value. Counters and mini
// game message are stored before their events are raised, so listeners that use the getters see
// the new state. Empty lists raise nothing.
void ZentideManager::ProcessPubSubMessage(const ZentidePubSubMessage& message) {
    L::Group("PubSub", message.ToString());
    if (message.zentideCounters) {
        lastZentideCounters = *message.zentideCounters;
        OnCountersUpdate(GlobalActivePlayers(), GlobalInitialPlayers(), LocalActivePlayers(), LocalInitialPlayers());
    }
    if (message.lobbyMessage) {
        if (!message.lobbyMessage->emoticonMessages.empty())
            OnEmoticonsReceived(message.lobbyMessage->emoticonMessages);
        if (!message.lobbyMessage->playerConnectMessages.empty())
            OnPlayersConnected(message.lobbyMessage->playerConnectMessages);
    }
    if (message.miniGameMessage) {
        lastMinigameMessage = *message.miniGameMessage;
        OnMinigameMessageReceived(lastMinigameMessage);
    }
}

int ZentideManager::BeatPercentage() const {
    const int started = LocalInitialPlayers();
    // The division is done in float, as integers would give 0 for any share below the whole. The
    // cast cuts off the fraction: 2 of 3 players gives 66.
    return started == 0 ? 0 : int(float(LocalActivePlayers()) / float(started) * 100);
}

// Reactions

void ZentideManager::SendReaction(const std::string& emoticonId) {
    // The same reaction is counted instead of listed again: three taps on one emoticon become one
    // entry with count 3.
    const auto known = std::ranges::find(reactionBatch, emoticonId, &EmoticonMessage::emoticonID);
    if (known != reactionBatch.end())
        ++known->count;
    else
        reactionBatch.emplace_back(emoticonId, 1);
}

void ZentideManager::CheckPendingReactions() {
    // The batch is emptied before the conditions are tested, so reactions gathered while there is
    // no event are dropped and don't turn up in a later one.
    if (const EmoticonMessages batch = std::exchange(reactionBatch, {});
        !batch.empty() && EnteredEvent() && EnteredEvent()->zentideEvent)
        App().ServerConnection()->SendReaction(EnteredEvent()->zentideEvent->zentideEventId, batch);
}

Routine ZentideManager::SendReactions() {
    // Having no realtime server counts as ready. Only a link that is still connecting holds the
    // reactions back.
    co_await Until([] {
        const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer();
        return !link || link->IsConnected();
    });
    // The loop has no end of its own; StopStats stops it through reactionSender.
    while (true) {
        CheckPendingReactions();
        // Read anew on each turn, so a new configuration changes the pace of a running match. 500
        // ms gives a wait of 0.5 seconds.
        co_await Seconds(float(ConfigManager::Active().zentLobbySettings->reactionSendRateMs) / 1000);
    }
}

} // namespace Quarrow::Vexa
