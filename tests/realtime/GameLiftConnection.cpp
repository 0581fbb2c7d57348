/*
 * Plays the server's side for a GameLiftConnection and checks what the link tells its listeners,
 * what it sends and how it gets over a lost connection. Words queued by Say, Refuse or Cut wait on
 * the current wire until a frame polls them, so a test queues first and runs frames afterwards.
 * Once a loss has been noticed, the same helpers act on the newest connection. One table of
 * endings feeds a parameterised test, while the others follow inputs, silence, timing and
 * clean-up. The last two tests start at the home screen and let the app make its own link.
 */
#include "app/log/L.h"
#include "base/Enumeration.h"
#include "engine/DravixEvent.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/device/TcpSocket.h"
#include "runtime/format/Format.h"
#include "tests/realtime/LinkTest.h"

namespace Quarrow::Vexa {
namespace {

using Strings = std::vector<std::string>;

// One way for a link to end, and the exact words its listeners should then have noted. A
// disconnect leaves two entries, the reason with its details and then a code; the other two
// endings leave one.
struct CloseCase {
    const char* what;
    // A plain function pointer, so the lambdas in the table can capture nothing and reach the link
    // through the argument.
    void (*happens)(LinkTest& test);
    Strings told;
};

// The countdown takes three seconds, so a wait of four ends inside the running game.
void EnterGame(LinkTest& test) {
    test.LetIn();
    test.CountDownToGame();
    test.Wait(4);
}
// The result is only queued here: the link hears it in the first frame that the caller runs.
void EndMatch(LinkTest& test) {
    EnterGame(test);
    test.link->NotifyGameOver(100, false);
    test.Say(ServerEventType::VantorSessionResult).vantorSessionResultPayload.emplace(7, 100, 41);
}
// Wait(0.1) is exactly one frame. In it the link reads the cut and opens its next connection, so
// whatever a caller queues afterwards arrives on the new wire.
void LoseServer(LinkTest& test) {
    EnterGame(test);
    test.Cut();
    test.Wait(0.1);
}

// The parameter is mixed in here and not in LinkTest, which also serves tests without one.
class CloseReasons : public LinkTest, public testing::WithParamInterface<CloseCase> {};

TEST_P(CloseReasons, AreToldOnce) {
    Strings told;
    // This callback is for a link that never got in. It destroys the link from within its own
    // call, so the long wait below also shows that nothing more is told after the end.
    Connect([&] {
        told.push_back("no match");
        link->Destroy();
    });
    link->OnMatchAlreadyStartedReceived.Add([&] { told.push_back("too late"); });
    link->OnNetworkDisconnected.Add([&](const DisconnectedInfo& info) {
        told.push_back(NameOf(info.reason) + ": " + info.details);
        // The server's own reason is meaningful only for a RealTimeError. Any other ending notes
        // the library's reason as a number, such as "1" for SendException.
        if (info.reason == DisconnectedReason::RealTimeError)
            told.push_back(VEXA::NameOf(info.realTimeErrorReason));
        else
            told.push_back(std::to_string(int(info.libraryReason)));
    });
    GetParam().happens(*this);
    // Twice the reconnect timeout of 15 seconds, so the time limits run out by themselves and a
    // second telling would still be caught.
    Wait(30);
    EXPECT_EQ(told, GetParam().told);
}

// The first string of each case becomes part of the test's name, so it must be unique and made of
// letters and digits only.
INSTANTIATE_TEST_SUITE_P(
    Link, CloseReasons,
    testing::Values(CloseCase{"NobodyAnswers", [](LinkTest&) {}, {"no match"}},
                    CloseCase{"TheFirstConnectionEnds", [](LinkTest& test) { test.Cut(); }, {"no match"}},
                    CloseCase{"TheMatchIsFull",
                              [](LinkTest& test) { test.Refuse(RealTimeErrorReason::MaxPlayersReached); },
                              {"no match"}},
                    CloseCase{"TheSeatIsUnknown",
                              [](LinkTest& test) { test.Refuse(RealTimeErrorReason::UserNotReconnected); },
                              {"no match"}},
                    CloseCase{"TheMatchHasStarted",
                              [](LinkTest& test) { test.Refuse(RealTimeErrorReason::MatchAlreadyStarted); },
                              {"too late"}},
                    CloseCase{"TheLobbyHasClosedDuringALoss",
                              [](LinkTest& test) {
                                  // Both words are read in the same frame, in this order: the
                                  // player is let in and then cut off. The refusal meets the
                                  // second connection. As the player was already in, it is told as
                                  // a disconnect, while the same refusal on a first connection
                                  // gives "too late".
                                  test.LetIn();
                                  test.Cut();
                                  test.Wait(0.1);
                                  test.Refuse(RealTimeErrorReason::MatchAlreadyStarted);
                              },
                              {"RealTimeError: no", "MatchAlreadyStarted"}},
                    CloseCase{"TheServerEndsTheGame",
                              [](LinkTest& test) {
                                  // The refusal comes over a connection that still works, and the
                                  // link ends without trying to come back.
                                  EnterGame(test);
                                  test.Refuse(RealTimeErrorReason::Other);
                              },
                              {"RealTimeError: no", "Other"}},
                    CloseCase{"TheSeatIsGone",
                              [](LinkTest& test) {
                                  // Before entry this same reason gives "no match"; after it, the
                                  // listeners of the disconnect are told.
                                  LoseServer(test);
                                  test.Refuse(RealTimeErrorReason::UserNotReconnected);
                              },
                              {"RealTimeError: no", "UserNotReconnected"}},
                    CloseCase{"TheMatchHasStartedWithoutTheSeat",
                              [](LinkTest& test) {
                                  LoseServer(test);
                                  test.Refuse(RealTimeErrorReason::MatchAlreadyStarted);
                              },
                              {"RealTimeError: no", "MatchAlreadyStarted"}},
                    CloseCase{"TheConnectionEndsAfterTheResult",
                              [](LinkTest& test) {
                                  // After the result there is nothing to return for, so a cut ends
                                  // the link at once with the library's own reason and text. In a
                                  // running game it would start the attempts to reconnect.
                                  EndMatch(test);
                                  test.Cut(LibraryDisconnectedReason::SendException, "broken pipe");
                              },
                              {"Library: broken pipe", "1"}},
                    CloseCase{"SilenceAfterTheResult", EndMatch, {"KeepaliveTimeout: KeepaliveTimeout", "3"}},
                    CloseCase{"TheLossOutlastsTheGameForTooLong",
                              [](LinkTest& test) {
                                  // The game finishes on the player's side while the connection is
                                  // down. That does not call off the attempts, which still end at
                                  // their time limit.
                                  LoseServer(test);
                                  test.link->NotifyGameOver(100, true);
                              },
                              {"AbortReconnect: AbortReconnect", "3"}},
                    CloseCase{"TheLossLastsTooLong", LoseServer, {"AbortReconnect: AbortReconnect", "3"}},
                    CloseCase{"TheGameBeganDuringALoss",
                              [](LinkTest& test) {
                                  // The player was cut off in the lobby, before any game countdown
                                  // was heard. TakeBack says by default that the game has started,
                                  // so it is too late to join it.
                                  test.LetIn();
                                  test.Cut();
                                  test.Wait(0.1);
                                  test.TakeBack();
                              },
                              {"ReconnectMissedGameCountdown: ReconnectMissedGameCountdown", "3"}},
                    CloseCase{"TheGameBeganBehindAnotherApp",
                              [](LinkTest& test) {
                                  // The lobby countdown lasts one second. The game's countdown of
                                  // 3000 ms is heard only 4.6 seconds after it, with a pause in
                                  // between, and is taken as expired.
                                  test.LetIn();
                                  test.Say(ServerEventType::LobbyCountdown).lobbyCountdownEventPayload.emplace(1000);
                                  test.Wait(4.5);
                                  Lifecycle::Report(Lifecycle::Change::Pause);
                                  Lifecycle::Report(Lifecycle::Change::Resume);
                                  test.Wait(0.1);
                                  test.CountDownToGame(3000);
                              },
                              {"AbortExpiredGameCountdown: AbortExpiredGameCountdown", "3"}}),
    [](const auto& info) { return info.param.what; });

TEST_F(LinkTest, PassesOnWhatTheServerTells) {
    Connect();
    Strings told;
    const auto name = [](const RealTimePlayer& player) { return player.name; };
    link->OnCurrentPlayerConnected.Add([&](const auto& payload) {
        // Asking for IsConnected inside the event proves that the link has changed its state
        // before it calls the listener.
        told.push_back("in " + std::to_string(payload.boardPosition) + (link->IsConnected() ? " connected" : ""));
    });
    link->OnLobbyPlayerConnect.Add([&](const auto& payload) { told.push_back("+" + name(*payload.player)); });
    link->OnLobbyPlayerDisconnect.Add([&](const auto& payload) { told.push_back("-" + name(*payload.player)); });
    link->OnClosingLobbyStart.Add([&](float seconds) { told.push_back("lobby " + Format("{0}", seconds)); });
    link->OnClosingLobbyCancel.Add([&] { told.push_back("lobby open"); });
    link->OnBattleStart.Add([&](float seconds) { told.push_back("battle " + Format("{0}", seconds)); });
    link->OnBattleLeaderboardUpdate.Add([&](const IRealTimeServerConnection::Players& players) {
        told.push_back("board of " + std::to_string(players.size()));
    });
    link->OnCurrentPlayerLose.Add([&] { told.push_back("lost"); });
    link->OnCurrentPlayerWin.Add([&] { told.push_back("won"); });
    link->OnPrizeDrawAchieved.Add([&](const std::string& id) { told.push_back("prize " + id); });
    link->OnVantorSessionReceived.Add(
        [&](const auto& result) { told.push_back("place " + std::to_string(result.sessionRank)); });

    // One frame lets the link read all that was queued. The exchange then empties the list, so
    // each expectation sees only its own group of messages.
    const auto hears = [&] {
        Frame();
        return std::exchange(told, {});
    };
    RealTimePlayer ada("ada", 3), tess("tess", 4);
    ada.name = "Ada";

    LetIn();
    Say(ServerEventType::PlayerConnected).playerConnectedEventPayload = {ada, 2};
    Say(ServerEventType::LobbyCountdown).lobbyCountdownEventPayload.emplace(2500);
    Say(ServerEventType::LobbyReset);
    // A second game countdown follows at once, yet "battle 3" is expected just once: a repeated
    // countdown does not start the battle again.
    Say(ServerEventType::GameCountdown).gameCountdownEventPayload = {3000, {{0, ada}, {1, tess}}};
    CountDownToGame();
    Say(ServerEventType::PlayerLost).playerLostEventPayload = {ada, 1};
    EXPECT_EQ(hears(),
              (Strings{"in 42 connected", "+Ada", "lobby 2.5", "lobby open", "board of 2", "battle 3", "-Ada"}));

    // Of these three boards only the one with two players is passed on; those with one and six are
    // not heard.
    Say(ServerEventType::ScoreUpdate).scoreUpdateEventPayload.emplace(std::vector{ada, tess});
    Say(ServerEventType::ScoreUpdate).scoreUpdateEventPayload.emplace(std::vector{ada});
    Say(ServerEventType::ScoreUpdate).scoreUpdateEventPayload.emplace(std::vector(6, tess));
    Say(ServerEventType::PrizeDrawAchieved).prizeDrawAchievedPayload.emplace("car");
    // Set after the prize is queued but before the frame, so what counts is the player's
    // eligibility when the message is read. The same prize is silent further down, where it is
    // false.
    ProfileManager::Player()->zentideInfo->eligible = true;
    EXPECT_EQ(hears(), (Strings{"board of 2", "prize car"}));
    ProfileManager::Player()->zentideInfo->eligible = false;
    Say(ServerEventType::PrizeDrawAchieved).prizeDrawAchievedPayload.emplace("car");
    Say(ServerEventType::YouLost);
    Say(ServerEventType::YouWin);
    Say(ServerEventType::VantorSessionResult).vantorSessionResultPayload.emplace(7, 100, 41);
    EXPECT_EQ(hears(), (Strings{"lost", "won", "place 7"}));

    // Of these, nothing is heard: they came without their payload, or are of no concern.
    for (int type = 0; type < 20; ++type)
        if (const auto event = ServerEventType(type); event != ServerEventType::LobbyReset
                                                      && event != ServerEventType::YouLost
                                                      && event != ServerEventType::YouWin)
            Say(event);
    // The three types skipped above carry no payload, so they would rightly be heard.
    EXPECT_EQ(hears(), Strings());
}

TEST_F(LinkTest, SendsInputsInBatchesUntilTheyAreAcknowledged) {
    Connect();
    LetIn();
    CountDownToGame();
    Frame();
    // Drops what the link sent on its way into the game, so that only inputs are left to look at.
    CurrentWire().sent.clear();
    // Names each batch by its first and last payload id, as in "13-24", and empties the wire's
    // record for the next look. Messages that do not begin with a Play are dropped.
    const auto sentInputs = [&] {
        Strings batches;
        for (const ClientMessage& message : std::exchange(CurrentWire().sent, {}))
            if (message.messages[0].eventType == ClientEventType::Play)
                batches.push_back(std::to_string(message.messages.front().payloadId) + "-"
                                  + std::to_string(message.messages.back().payloadId));
        return batches;
    };
    const auto acknowledge = [&](int id) {
        Say(ServerEventType::MessagePayloadAck).messagePayloadAckPayload.emplace(id);
    };

    // A batch holds at most twelve inputs, so 25 of them make 1-12, 13-24 and 25-25. The first
    // leaves in the next frame, none follows within 0.15 seconds, and both others are out after
    // 0.45.
    for (int step = 1; step <= 25; ++step)
        link->NotifyPlayerInput({step, Engine::DravixEventType::HardDrop}, {});
    Frame();
    EXPECT_EQ(sentInputs(), Strings{"1-12"});
    Play(0.15);
    EXPECT_EQ(sentInputs(), Strings());
    Play(0.3);
    EXPECT_EQ(sentInputs(), (Strings{"13-24", "25-25"}));

    std::vector<bool> restoring;
    link->OnReconnecting.Add([&](bool value) { restoring.push_back(value); });
    // An acknowledgement covers all ids up to the one it names, so 1 to 4 are not sent again and
    // the repetition starts at 5.
    acknowledge(4);
    Cut();
    Frame();
    // Given while there is no connection: it has to be kept and sent after the older ones.
    link->NotifyPlayerInput({26, Engine::DravixEventType::HardDrop}, {});
    Play(1);
    // Until the server takes the player back, the new connection carries only the request to
    // reconnect, and the inputs wait.
    EXPECT_EQ(CurrentWire().sent.size(), 1u);
    EXPECT_EQ(CurrentWire().sent[0].messages[0].PlayerReconnectEventPayload->playerSessionID, "psess-secret");
    TakeBack();
    Play(1);
    // The 21 inputs sent before the loss are repeated as twelve and nine. Number 26 had never been
    // sent, and it follows in a batch of its own.
    EXPECT_EQ(sentInputs(), (Strings{"5-16", "17-25", "26-26"}));
    // Listeners must bear a repeated true: a single loss tells it twice before the false.
    EXPECT_EQ(restoring, (std::vector{true, true, false}));

    // No id is as high as 100. Such an acknowledgement settles everything, so this loss has
    // nothing to repeat.
    acknowledge(100);
    Cut();
    Frame();
    TakeBack();
    Play(1);
    EXPECT_EQ(sentInputs(), Strings());
    EXPECT_TRUE(link->IsConnected());
}

TEST_F(LinkTest, DescribesInputs) {
    server.ChangeConfig([](Config::Data& data) {
        data.settings->realtimeHeartbeatSteps = 10;
        data.settings->maxGestureSamplesPerDravixEvent = 20;
    });
    // SetUp has already loaded the config, so the changed limits take effect only if it is loaded
    // again.
    Testing::LoadConfig(*this);
    Connect();
    LetIn();
    Frame();
    VEXA::DravixGesture::GestureMetadata touch;
    // The limit is 20 samples. Of these 25 the oldest five are dismissed, so the first one left
    // has time 6.
    for (int time = 1; time <= 25; ++time)
        touch.samples.emplace_back(VEXA::DravixGesture::GestureMetadataPoint3(),
                                   VEXA::DravixGesture::GestureMetadataPoint2(), time);
    link->NotifyPlayerInput({100, Engine::DravixEventType::Hold}, touch);
    // Exactly at the limit: the samples with times 1 to 20 all stay and none is dismissed.
    touch.samples.resize(20);
    // Diagnostics do not travel alone. Both wait for the next input, which is the one of step 103.
    link->NotifyNewDiagnosticPayload({101, 1, 0, 1, 1, 0, 0, 0, 0, 0, -1});
    link->NotifyNewDiagnosticPayload({102, 1, 0, 1, 1, 0, 0, 0, 0, 0, -1});
    link->NotifyPlayerInput({103, Engine::DravixEventType::SoftDropEnd}, touch);
    // A heartbeat goes out once more than ten steps have passed since the last input: 103 leads to
    // 114 and 114 to 125. The next would be 136, after the loop has ended.
    for (int step = 104; step < 130; ++step)
        link->NotifyChangeStep(step);
    Frame();

    Strings inputs;
    for (const ClientMessagePayload& payload : CurrentWire().sent.back().messages) {
        const PlayEventPayload& input = *payload.playEventPayload;
        inputs.push_back(
            Format("{0} {1} on {2}", input.step, VEXA::NameOf(input.dravixEventType), input.battlePosition));
        // The heartbeats have no gesture, so the field must be tested before it is read.
        if (input.gestureMetadata)
            inputs.back() += Format(", {0} samples from {1}, {2} dismissed", input.gestureMetadata->samples.size(),
                                    input.gestureMetadata->samples[0].time, input.gestureMetadata->dismissed);
        for (const DiagnosticPayload& diagnostics : payload.diagnosticPayload)
            inputs.back() += Format(", diagnostics of {0}", diagnostics.step);
    }
    EXPECT_EQ(inputs, (Strings{"100 Hold on 42, 20 samples from 6, 5 dismissed",
                               "103 SoftDropEnd on 42, 20 samples from 1, 0 dismissed, diagnostics of 101, "
                               "diagnostics of 102",
                               "114 DoNothing on 42", "125 DoNothing on 42"}));
}

TEST_F(LinkTest, TriesAgainAtOnceAndThenOnceASecond) {
    Connect();
    LetIn();
    Frame();
    Cut();
    Frame();
    EXPECT_EQ(link->wires.size(), 2u);
    for (int frame = 0; frame < 100; ++frame) { // the server closes each connection at once
        Cut();
        Frame(0.1);
    }
    // Two connections before the loop and about one for each of its ten seconds make twelve, give
    // or take one for rounding.
    EXPECT_NEAR(double(link->wires.size()), 12, 1);
    // Gives the link time to open a connection that nobody cuts, still within the 15 seconds
    // allowed.
    Wait(1);
    TakeBack(false);
    Frame();
    EXPECT_TRUE(link->IsConnected());
}

TEST_F(LinkTest, ALossCostsNothingHoweverFarTheLobbyIs) {
    const std::pair<const char*, Action> lobbies[] = {
        {"it waits for more players", [] {}},
        {"it counts down", [this] { Say(ServerEventType::LobbyCountdown).lobbyCountdownEventPayload.emplace(1000); }},
        {"its countdown is called off", [this] {
             Say(ServerEventType::LobbyCountdown).lobbyCountdownEventPayload.emplace(1000);
             Say(ServerEventType::LobbyReset);
         }}};
    // Connect replaces the link each time, so the three lobbies do not affect each other.
    for (const auto& [how, enter] : lobbies) {
        SCOPED_TRACE(how);
        Connect();
        LetIn();
        enter();
        Frame();
        Cut();
        // Longer than the 15 seconds that end a loss during a game; in the lobby this limit must
        // not apply.
        Wait(18);
        TakeBack(false);
        // Even a countdown with no time left is accepted, because the server has said that the
        // game has not started.
        CountDownToGame(0);
        Frame();
        EXPECT_TRUE(link->IsConnected());
    }
}

TEST_F(LinkTest, TellsHowLongTheServerHasBeenSilent) {
    const auto silence = [this] { return std::chrono::duration<double>(link->Silence()).count(); };
    Connect();
    LetIn();
    Frame();
    Wait(2);
    EXPECT_NEAR(silence(), 2, 0.2);
    Cut();
    Wait(10);
    EXPECT_NEAR(silence(), 12, 0.2) << "its own attempts are no sign of life";
    TakeBack(false);
    Frame();
    EXPECT_EQ(silence(), 0);
    // A single frame of six seconds stands for an app that was asleep, and its length does not
    // count as silence.
    Frame(6);
    EXPECT_EQ(silence(), 0) << "nobody was there to listen";
}

TEST_F(LinkTest, WhoComesBackBeforeTheStartStillPlays) {
    Connect();
    LetIn();
    Say(ServerEventType::LobbyCountdown).lobbyCountdownEventPayload.emplace(1000);
    // With the pause, this is close to the case TheGameBeganBehindAnotherApp. There 3000 ms are
    // refused after 4.6 seconds, while the 2000 ms here fit the time that has gone by.
    Wait(4);
    Lifecycle::Report(Lifecycle::Change::Pause);
    Lifecycle::Report(Lifecycle::Change::Resume);
    Cut();
    Frame();
    TakeBack(false);
    CountDownToGame(2000); // that is all that is left of five seconds
    Frame();
    EXPECT_TRUE(link->IsConnected());
}

TEST_F(LinkTest, ASleepOfTheGameIsNoSilenceOfTheServer) {
    Connect();
    EnterGame(*this);
    // This one long frame adds nothing to the silence. Only the 4.5 and then 5.5 seconds of short
    // frames count, and the link gives up its connection between the two.
    Frame(6);
    Wait(4.5);
    EXPECT_EQ(link->wires.size(), 1u);
    Wait(1);
    EXPECT_EQ(link->wires.size(), 2u);
}

TEST_F(LinkTest, ListenersMayEndItAtAnyTime) {
    Connect();
    EnterGame(*this);
    // Destroys the link in the midst of its own handling of the loss, just as it is about to
    // connect again.
    link->OnReconnecting.Add([&](bool isRestoring) {
        if (isRestoring)
            link->Destroy();
    });
    Cut();
    Frame();
    EXPECT_FALSE(link) << "it has come back after its end";

    Connect();
    link->Destroy();
    // A second call must do no harm.
    link->Destroy();
    Wait(1);
    EXPECT_FALSE(link);

    Connect();
    LoseServer(*this);
    int ends = 0;
    link->OnNetworkDisconnected.Add([&](const DisconnectedInfo&) {
        ++ends;
        link->Destroy();
    });
    Wait(30);
    EXPECT_EQ(ends, 1);
}

TEST_F(LinkTest, ItsLastWordsStillLeave) {
    Connect();
    LetIn();
    Frame();
    // Keeps hold of the old link, as the member will soon point to its successor.
    const Ref<LinkOnWires> old = link;
    const std::shared_ptr<Wire> wire = old->wires.back();
    std::vector<bool> restoring;
    old->OnReconnecting.Add([&](bool value) { restoring.push_back(value); });
    old->NotifyGameDisconnect();
    old->Destroy();
    // No frame has run since the call, so the farewell went out at once and did not wait for the
    // next batch.
    EXPECT_EQ(wire->sent.back().messages[0].eventType, ClientEventType::InGameExit);
    EXPECT_EQ(restoring, std::vector{false});

    // Without this, Connect would destroy the old object itself and cut short the delay that is
    // tested here.
    link = nullptr;
    Connect(); // the next match may begin at once
    // The wire's library asks for a delay of 0.5 seconds: after 0.4 the old connection still
    // stands, and after 0.6 it is gone.
    Play(0.4);
    EXPECT_EQ(wire.use_count(), 3); // this test, the link and its transport
    Play(0.2);
    EXPECT_FALSE(old);
    EXPECT_EQ(wire.use_count(), 1);
    EXPECT_TRUE(link);
}

TEST_F(LinkTest, LogsItsTroublesButNoSecrets) {
    // The flag is static and would outlive this test, so the last line turns it off again.
    L::enabled = true;
    std::string lines;
    Log::Current().OnLine.Add([&](const LogLine& line) { lines += line.message + "\n"; });
    Connect();
    // A text that cannot be decoded, then a message without its payload: each logs one error, and
    // the link still hears the entry that follows.
    CurrentWire().arriving.emplace_back("no record");
    Say(ServerEventType::PlayerConnected);
    LetIn();
    Frame();
    EXPECT_TRUE(link->IsConnected());
    EXPECT_EQ(TakeErrors().size(), 2u);
    Cut();
    Frame();
    // Shows that the request with the session id did reach the log. Without this, the absence
    // checked next would prove nothing.
    EXPECT_NE(lines.find("PlayerReconnect"), std::string::npos);
    EXPECT_EQ(lines.find("secret"), std::string::npos) << lines;
    L::enabled = false;
}

// Replaces the SetUp of LinkTest instead of adding to it. The member link stays empty here, so
// helpers such as Say or Cut, which go through it, must not be used.
class LinkAtHome : public LinkTest {
    void SetUp() override { StartAtHome(); }
};

TEST_F(LinkAtHome, AnotherEngineThanTheServersIsToldBeforeWhatComesOfIt) {
    server.RefusePlayers(RealTimeErrorReason::EngineHashMismatch);
    Press("Battle");
    PlayUntilShown("UIGenericPopupView");
    Play(1);
    EXPECT_EQ(Texts(), (Strings{"Network error", "engine mismatch", "OK"}));
    // Closing the first message brings up the second, and only closing that one leads back to the
    // home screen.
    Press("OK");
    Play(1);
    EXPECT_EQ(Texts(), (Strings{"Oops", "Something went wrong", "OK"}));
    Press("OK");
    Play(1);
    EXPECT_EQ(Views(), Strings{"UIGameSelectionView"});
    // Lifts the refusal. A new battle must then reach the lobby, so the failed attempt has left
    // nothing behind that blocks it.
    server.RefusePlayers({});
    Press("Battle");
    PlayUntilShown("UILobbyView");
}

TEST_F(LinkAtHome, ARestartEndsIt) {
    Press("Battle");
    PlayUntilShown("UILobbyView");
    EXPECT_EQ(TcpSocket::OpenConnections().size(), 1u);
    App().RestartApp();
    // Two frames are all it gets, so the restart itself has to close the socket and no timeout can
    // do it.
    Frames(2);
    EXPECT_TRUE(TcpSocket::OpenConnections().empty());
}

} // namespace
} // namespace Quarrow::Vexa
