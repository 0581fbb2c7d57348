// Knows the tournament of the player's region, and holds what its screens share while the player takes part.
#pragma once

#include "app/core/BaseManager.h"
#include "backend/ZentEventInfo.h"
#include "protocol/protocol_common.h"
#include "protocol/protocol_matchmaker.h"
#include "tournament/PrizeDrawBag.h"

namespace Quarrow::Vexa {

class ZentideManager : public BaseManager<> {
public:
    using ZentEvent = std::optional<Vexa::ZentEventInfo>;
    using LobbySocialInfo = Protocol::Common::LobbySocialInfo;
    using MiniGameMessage = Protocol::Common::MiniGameMessage;
    using EmoticonMessages = std::vector<Protocol::Common::EmoticonMessage>;
    using PlayerConnectMessages = std::vector<Protocol::Common::PlayerConnectMessage>;

    static const Config::LocalizedString ROUNDBREAK_NO_PLAYERS_BLOCKOUT_FORMAT, ROUNDBREAK_ONLY_PLAYER_FORMAT,
        ROUNDBREAK_BEAT_PLAYERS_FORMAT, BLOCKOUT_ONLY_PLAYER_FORMAT, BLOCKOUT_FIRST_PLAYER_FORMAT,
        BLOCKOUT_BEAT_PLAYERS_FORMAT;

    /// Raised after every look for the current event, changed or not.
    Event<const ZentEvent&> OnZentEventChange;
    /// Tells how many players are in and how many have started: all of them, and those in the player's location.
    Event<int, int, int, int> OnCountersUpdate;
    Event<const PlayerConnectMessages&> OnPlayersConnected;
    Event<const EmoticonMessages&> OnEmoticonsReceived;
    Event<const MiniGameMessage&> OnMinigameMessageReceived;

    void Initialize(const ManagerData& settings) override;

    // The event

    /// The window that is current in the player's region. It is empty when no events are configured, and may be one of
    /// no event.
    const ZentEvent& ZentEventInfo() const { return zentEventInfo; }
    /// The next window of this phase, or empty when none is scheduled.
    static ZentEvent GetNextZentEvent(EventPhase phase);
    /// The event that the screens offer: the current one or, once its lobby is closed, the next one in its preview.
    /// Never one without a record.
    ZentEvent EventToEnter() const;
    /// Looks for the current event anew if that is due, if the configuration has changed, or if it is forced.
    void UpdateZentideEvent(bool forceUpdate);

    /// Asks the player to accept the rules, once for each time that the event takes place. The question goes with the
    /// lobby.
    void CheckLegalAgreement(const Vexa::ZentEventInfo& zentEvent,
                             std::function<void(const Vexa::ZentEventInfo&)> onLegalAccepted,
                             Action onLegalRejected = {}, Action onLobbyClosed = {}) const;
    static bool DidAcceptLegalAgreement(const Vexa::ZentEventInfo& zentEvent);

    /// The player looks at this event or has got a seat in it. From now on there is a bag with its prizes, in place of
    /// an earlier one.
    void EnterZentide(const Vexa::ZentEventInfo& zentEvent);
    void ExitZentide();
    /// The event that the player has entered, which stays the same until they leave. Outside, it is the current window.
    const ZentEvent& EnteredEvent() const { return enteredEvent ? enteredEvent : zentEventInfo; }
    /// Null while the player is outside. Whoever keeps it keeps its prizes.
    const std::shared_ptr<Vexa::PrizeDrawBag>& PrizeDrawBag() const { return prizeDrawBag; }
    static bool IsRegionStateEligibleForPrizes();
    /// Whether prizes come up at all, which they also do for players who are blacklisted.
    static bool CanHearOfPrizes();

    // The match

    /// Empty before the first search for a match.
    const std::optional<Protocol::MatchMaker::MatchMakerZentideInfo>& ZentMatchMakerInfo() const {
        return zentMatchMakerInfo;
    }
    void SetMatchMakerZentideInfo(const Protocol::MatchMaker::MatchMakerZentideInfo& info);
    bool HasLeaderboardIds() const;

    /// Listens to the match's channel, and sends the player's reactions.
    void StartStats(bool reset);
    void StopStats();
    /// Ends the channel, and what analytics knows of the tournament.
    void ForgetMatch();
    void ResetStats();
    void ProcessPubSubMessage(const Protocol::Common::ZentidePubSubMessage& message);

    int GlobalActivePlayers() const { return lastZentideCounters.activePlayersGlobal; }
    int GlobalInitialPlayers() const { return lastZentideCounters.initialPlayersGlobal; }
    int LocalActivePlayers() const { return lastZentideCounters.activePlayersInLocation; }
    int LocalInitialPlayers() const { return lastZentideCounters.initialPlayersInLocation; }
    int ActivePlayersInLocation() const { return LocalActivePlayers(); }
    int InitialPlayersInLocation() const { return LocalInitialPlayers(); }
    int BeatenPlayers() const { return LocalInitialPlayers() - LocalActivePlayers(); }
    /// The share of the players in the location that is still in. 0 when nobody has started there.
    int BeatPercentage() const;
    const LobbySocialInfo& FirstPosition() const { return *lastMinigameMessage.firstPlayer; }
    const std::optional<LobbySocialInfo>& SecondPosition() const { return lastMinigameMessage.secondPlayer; }
    const std::optional<LobbySocialInfo>& ThirdPosition() const { return lastMinigameMessage.thirdPlayer; }

    /// Reactions are gathered, and sent together.
    void SendReaction(const std::string& emoticonId);
    void CheckPendingReactions();

private:
    void Update() override { UpdateZentideEvent(false); }
    void UpdateZentideInfo();
    Routine SendReactions();

    float zentEventRefreshRate = 1, zentEventRefreshTime = 0; // seconds
    int configRevision = 0;                                   // of the configuration that zentEventInfo comes from
    ZentEvent zentEventInfo, enteredEvent;                    // the latter is empty while the player is outside
    Protocol::Common::ZentideCounters lastZentideCounters;
    MiniGameMessage lastMinigameMessage;
    std::shared_ptr<Vexa::PrizeDrawBag> prizeDrawBag;
    std::optional<Protocol::MatchMaker::MatchMakerZentideInfo> zentMatchMakerInfo;
    EmoticonMessages reactionBatch;
    RoutineHandle reactionSender;
};

} // namespace Quarrow::Vexa
