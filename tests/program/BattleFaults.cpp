// Whatever a game server does wrong, the player is told, and comes to a home from which the next battle starts.
#include "app/profile/ProfileManager.h"
#include "protocol/Encodings.h"
#include "protocol/Frame.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/core/Time.h"
#include "tests/program/BattleTest.h"
#include "tests/support/SpoiledFrame.h"

namespace Quarrow::Vexa {
namespace {

using namespace Protocol::RealTime;
using Local::GameServer;

// A fault is caused by strikes and undone by heals. They come in pairs, so that the next battle
// meets a healthy server.
struct Fault {
    const char* what;
    Action strikes, heals;
};

class FaultTest : public BattleTest {
protected:
    FaultTest() : BattleTest(9) {}

    // Returns as soon as the game view stands alone, without waiting for the start as EnterPlay
    // does.
    void EnterCountdown() {
        EnterLobby();
        PlayLong([this] { return Views() == Words{hud}; }, 0.25);
    }
    void EnterPlay() {
        EnterLobby();
        AwaitStart();
        Frame(longFrame);
    }
    /// Until the rules are back, the server can't store a result.
    void AwaitVerdict(bool givesUp) {
        // The order matters: the battle has to start under real rules, and only then are they
        // exchanged for an id that has none. The caller restores them with
        // SetBattleRules("battle") if a later battle is to start.
        EnterLobby();
        AwaitStart();
        SetBattleRules("gone");
        PlayToTheEnd(givesUp);
        PlayUntilShown(givesUp ? blockout : victory);
    }
    void SetBattleRules(const std::string& id) {
        // The id is copied into the change, so it doesn't matter whether the caller's string is
        // still there when the change runs.
        server.ChangeConfig([id](Config::Data& data) { data.settings->defaultDravixDataVantor = id; });
    }

    /// The popups that tell of the fault lead home.
    void ExpectToBeToldAndComeHome(const Words& texts) {
        constexpr double longestWait = 40;
        // The player must be told within 40 seconds, taken from the clock and not from a count of
        // frames.
        const double start = Time::RealNow();
        const auto isTold = [this] { return Views().back() == "UIGenericPopupView"; };
        PlayLong(isTold, 0.25);
        EXPECT_LT(Time::RealNow() - start, longestWait);
        PlayUntilShown("UIGenericPopupView");
        Words told;
        // Stops after three popups, so that a fault told over and over fails the comparison below
        // instead of keeping the test in this loop.
        while (told.size() < 3 && isTold()) {
            // The second text on screen is taken as the message and the last one as the button to
            // press.
            told.push_back(Texts().at(1));
            Press(Texts().back());
            Play(1);
        }
        EXPECT_EQ(told, texts);
        ASSERT_EQ(Views(), Words{home});
    }
    /// Goes home from wherever the player is.
    void GoHome() {
        // Each step closes one popup or presses Escape once. Five steps are the limit, so a view
        // that can't be left fails the check below.
        for (int steps = 0; Views() != Words{home} && steps < 5; ++steps) {
            if (Views().back() == "UILeaveBattlePopupView")
                Press("Leave");
            else if (Views().back().ends_with("PopupView"))
                Press(Texts().back());
            else
                keyboard.Press(Key::Escape);
            Play(1);
        }
        ASSERT_EQ(Views(), Words{home});
    }

    static constexpr auto searchFailed = "Something went wrong",
                          linkLost = "The game's server doesn't answer. It may be switched off.";
};

TEST_F(FaultTest, EveryRefusalIsToldAndLeadsHome) {
    const Action entrances[] = {[this] { EnterLobby(); }, [this] { EnterCountdown(); }, [this] { EnterPlay(); }};
    // Indexed by the number of the reason, so the order must follow the values 0 to 7 of
    // RealTimeErrorReason.
    const char* const explanations[] = {"Something went wrong in the match. Please join again.",
                                        "This match runs another version. Update Vexa and join again.",
                                        "This match has already started. Join the next one.",
                                        "The match has no seat for you any more. Please join again.",
                                        "The countdown was already running. Join the next match.",
                                        "This match is full. Join the next one.",
                                        "You're already in this match on another device.",
                                        "We couldn't bring you back into the match."};
    for (int reason = 0; reason < 8; ++reason) {
        SCOPED_TRACE(reason);
        const auto toldAs = [&](const std::string& text) {
            // A mismatch is told in two popups, the others in one.
            const bool isMismatch = RealTimeErrorReason(reason) == RealTimeErrorReason::EngineHashMismatch;
            return isMismatch ? Words{"engine mismatch", text} : Words{text};
        };
        // Set before the search, so the player never gets a seat and reads the same general text
        // whatever the reason.
        server.RefusePlayers(RealTimeErrorReason(reason));
        Press("Battle");
        ExpectToBeToldAndComeHome(toldAs(searchFailed));
        server.RefusePlayers({});

        // Reasons 0, 3 and 6 strike in the lobby, 1, 4 and 7 in the countdown, 2 and 5 in the
        // game. The refusal is set after the entrance and the link is cut then, so it is the
        // return that is refused.
        entrances[reason % 3]();
        server.RefusePlayers(RealTimeErrorReason(reason));
        server.GameServer().CutLinks();
        ExpectToBeToldAndComeHome(toldAs(explanations[reason]));
        server.RefusePlayers({});
    }
    // After all refusals a battle must still start.
    EnterPlay();
}

TEST_F(FaultTest, AWinnerWhoLosesTheLinkStillGetsTheResult) {
    AwaitVerdict(false);
    // The link is cut while the result can't be stored yet. The result can therefore reach the
    // player just through a link that was made anew.
    server.GameServer().CutLinks();
    Play(1);
    SetBattleRules("battle");
    EXPECT_EQ(ReadResult(victory), (Words{"1", "10", "Place 1"}));
}

TEST_F(FaultTest, SecondsWithoutTheNetworkCostNothing) {
    // A fixed seed gives the same delays in each run, so a failure can be repeated.
    std::mt19937 random(1);
    MinigameManager& session = *App().MinigameManager();
    // A new recording starts with each controller, before its engine takes a step, so the
    // comparison with the replay covers the whole battle.
    session.OnGameControllerCreated.Add([&] { game.emplace(session.MainPlayerEngine()); });
    const auto pass = [this](double seconds) {
        for (double passed = 0; passed < seconds; passed += longFrame)
            Frame(longFrame);
    };
    // Each round moves the second outage one second further, so that over the rounds it reaches
    // the lobby, its closing, the countdown and the start.
    for (int second = 0; second < 25; ++second) { // the lobby closes in the tenth, and the battle begins 5 s later
        SCOPED_TRACE(second);
        // Even and odd rounds swap the two kinds of outage, in the lobby as well as around the
        // result.
        const bool isEven = second % 2 == 0;
        Press("Battle");
        PlayThrough(Outage::LostPackets, 7);
        PlayUntilShown(lobby);
        pass(second);
        PlayThrough(isEven ? Outage::Refusals : Outage::LostPackets, 8);
        PlayLong(IsPlaying);
        PlayToTheEnd(true);
        // Shifts the last outage by 0 to 3 long frames, so it doesn't always meet the end of the
        // game at the same moment.
        pass(longFrame * double(random() % 4));
        PlayThrough(isEven ? Outage::LostPackets : Outage::Refusals, std::uniform_real_distribution(3.0, 8.0)(random));
        // A player who gives up comes last of ten; the winner in the test above reads "1" here.
        EXPECT_EQ(ReadResult(blockout).at(0), "10");
        // What the player saw and what the replay yields must agree, so no input may be lost or
        // doubled by the outages.
        EXPECT_EQ(game->moments, replay->moments);
        Press("Done");
        PlayUntilShown(home);
    }
}

TEST_F(FaultTest, AResultThatIsNeverStoredIsToldAndLeadsHome) {
    // The rules are not restored here, so the result stays unstored until the player is told.
    AwaitVerdict(true);
    ExpectToBeToldAndComeHome({"Something went wrong in the match. Please join again."});
}

TEST_F(FaultTest, AServerThatDiesOrFallsSilentIsToldAndLeadsHome) {
    GameServer& links = server.GameServer();
    const Fault faults[] = {{"dies",
                             [&] {
                                 // Listening ends before the links are cut, so that a quick
                                 // attempt to return can't succeed.
                                 server.SetListening(false);
                                 links.CutLinks();
                             },
                             [&] { server.SetListening(true); }},
                            {"falls silent", [&] { links.SetMuted(true); }, [&] { links.SetMuted(false); }}};
    const std::pair<const char*, Action> moments[] = {{"in the lobby", [this] { EnterLobby(); }},
                                                      {"in the countdown", [this] { EnterCountdown(); }},
                                                      {"in the game", [this] { EnterPlay(); }},
                                                      {"before the result", [this] { AwaitVerdict(true); }}};
    // Runs each fault at each moment, 2 * 4 = 8 battles, all under the same text.
    for (const Fault& fault : faults)
        for (const auto& [when, enter] : moments) {
            SCOPED_TRACE(std::string(fault.what) + " " + when);
            enter();
            fault.strikes();
            ExpectToBeToldAndComeHome({linkLost});
            fault.heals();
            // AwaitVerdict has taken the rules away. Without this line no battle could start in
            // the next round.
            SetBattleRules("battle");
        }

    links.SetListening(false); // the search still finds a seat
    Press("Battle");
    ExpectToBeToldAndComeHome({searchFailed});
    links.SetListening(true);
    // The link is now accepted but stays silent, which must end the search with the same text as a
    // link that is refused.
    links.SetMuted(true);
    Press("Battle");
    ExpectToBeToldAndComeHome({searchFailed});
    links.SetMuted(false);
    EnterPlay();
}

/// One message of each type that has values, with this number in all places, and names that nobody should have.
std::vector<ServerMessage> StrangeMessages(std::int32_t number) {
    // The wild name mixes control characters, bytes that are not valid UTF-8, markup tags and
    // format placeholders, to show that names are displayed as they are or not at all, but never
    // harm.
    const std::string longName(10'000, 'M'), wildName = "\x01\r\n\x7F\xFF\xC3(<b><size=900>{0}{1}";
    const auto player = [=](const std::string& name, const std::string& id = "stranger") {
        // The cast keeps the low 16 bits: INT32_MAX becomes -1 and INT32_MIN becomes 0.
        RealTimePlayer stranger(id, std::int16_t(number));
        stranger.name = stranger.avatarID = name;
        stranger.score = stranger.rank = stranger.skinId = number;
        return stranger;
    };
    VEXA::Map<std::int8_t, RealTimePlayer> crowd;
    // Fills all 256 slots, negative ones too. The counter is an int because an int8_t could never
    // exceed INT8_MAX and the loop would not end.
    for (int slot = INT8_MIN; slot <= INT8_MAX; ++slot)
        crowd[std::int8_t(slot)] = player(slot % 2 == 0 ? wildName : "");

    std::vector<ServerMessage> messages;
    // The payload is a pointer to the member to fill, and the values are those its constructor
    // takes. Without values the message has just its type and time.
    const auto add = [&](ServerEventType type, auto payload, auto... values) {
        messages.emplace_back(type, Config::DateTimeUTC(number < 0 ? INT64_MIN : INT64_MAX));
        if constexpr (sizeof...(values) > 0)
            (messages.back().*payload).emplace(values...);
    };
    using enum ServerEventType;
    using Message = ServerMessage;
    add(LobbyCountdown, &Message::lobbyCountdownEventPayload, number);
    add(MessagePayloadAck, &Message::messagePayloadAckPayload, number);
    for (const std::string& name : {longName, wildName}) {
        add(PlayerConnected, &Message::playerConnectedEventPayload, player(name), number);
        add(PlayerLost, &Message::playerLostEventPayload, player(name), number);
    }
    // One entry has the player's own id, so the strange numbers also reach the player's own place
    // in the ranking.
    const VEXA::List<RealTimePlayer> ranking{player("me", ProfileManager::Player()->basicInfo->gamerId),
                                             player(longName), player(wildName)};
    add(ScoreUpdate, &Message::scoreUpdateEventPayload, ranking);
    add(PlayerIsConnected, &Message::playerIsConnectedEventPayload, number, number, number, crowd, number);
    add(PrizeDrawAchieved, &Message::prizeDrawAchievedPayload, wildName);
    add(PlayerIsReconnected, &Message::playerIsReconnectedPayload, number < 0);
    add(GameCountdown, &Message::gameCountdownEventPayload, number, crowd);
    // The shift moves the number into the upper half: 1 becomes 4294967296, far outside 32 bits.
    add(VantorSessionResult, &Message::vantorSessionResultPayload, number, std::int64_t(number) << 32, number);
    // An error attached to a type that isn't one for errors.
    add(Pong, &Message::error, RealTimeErrorReason(number), longName);
    return messages;
}

TEST_F(FaultTest, NonsenseFromTheServerHarmsNobody) {
    const auto frameOf = [](const ServerMessage& message) {
        return VEXA::Framed(Encode(VEXA::Encoding::Compact, message));
    };
    std::mt19937 random(1);
    std::vector<std::string> frames;
    // An ordinary number and both ends of the range, with 13 messages each, make 39 frames.
    for (const std::int32_t number : {1, INT32_MIN, INT32_MAX})
        for (const ServerMessage& message : StrangeMessages(number))
            frames.push_back(frameOf(message));

    const auto lose = [&] {
        EnterPlay();
        // Brings up the defeat without playing the game to its end.
        server.GameServer().SendRaw(frameOf({ServerEventType::YouLost, Config::DateTimeUTC(0)}));
        PlayUntilShown(blockout);
    };
    // Each stage names the views that must be on screen and the way to get there.
    const std::pair<Words, Action> stages[] = {
        {{lobby}, [this] { EnterLobby(); }}, {{hud}, [this] { EnterPlay(); }}, {{hud, blockout}, lose}};
    for (const auto& [views, enter] : stages) {
        std::vector<std::string> sent = frames;
        // Adds 50 damaged copies of frames picked at random, which makes 89 frames for each stage.
        for (int spoiled = 0; spoiled < 50; ++spoiled)
            sent.push_back(Testing::Spoiled(frames[random() % frames.size()], random));
        for (const std::string& frame : sent) {
            const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer();
            // A frame may rightly end the battle or the link. The stage is entered anew just then,
            // and at the very first frame, so one battle usually takes many frames in a row.
            if (Views() != views || !link || !link->IsConnected()) {
                GoHome();
                Frame(10); // the last lobby may still be open
                enter();
            }
            server.GameServer().SendRaw(frame);
            // Two frames pass before the next check, so that the effect of this message shows
            // before another one is sent.
            Frame(longFrame);
            Frame(longFrame);
        }
    }
    GoHome();
    // After all that nonsense, the same app and server must still bring the player into a battle.
    EnterPlay();
}

} // namespace
} // namespace Quarrow::Vexa
