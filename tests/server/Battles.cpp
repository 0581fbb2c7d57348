// Whole battles, and what the server does with clients that lose their links, cheat, or have no business there.
#include "protocol/Encodings.h"
#include "runtime/stage/Eventually.h"
#include "server/battle/Battle.h"
#include "tests/server/BattleTest.h"
#include "tests/support/SpoiledFrame.h"

#include <set>

namespace Quarrow::Local {

using namespace RealTime;
using namespace std::chrono_literals;
using Names = std::vector<std::string>;
using Result = std::vector<std::int64_t>;

TEST_F(BattleTest, APersonBeatsNinetyNineBots) {
    BattleClient& ada = Join("Ada");
    ada.stepsBetweenInputs = 2; // quicker than any bot
    Pass(settings.lobbyTime / 2);
    // Bots come in one after another while the lobby is open, so halfway through it is neither
    // empty nor full.
    EXPECT_GT(ada.players.size(), 20u);
    EXPECT_LT(ada.players.size(), 80u);
    ASSERT_TRUE(PassUntil([&] { return ada.gameStarts.has_value(); }));
    EXPECT_EQ(now, *ada.lobbyCloses);
    ASSERT_EQ(ada.players.size(), 100u);
    const Names names = ada.Names();
    EXPECT_EQ(std::set(names.begin(), names.end()).size(), 100u);
    // The list keeps the order of joining and Ada came first, so whoever follows her has to be a
    // bot.
    for (const RealTimePlayer& bot : ada.players | std::views::drop(1)) {
        EXPECT_TRUE(bot.name.ends_with(" (bot)")) << bot.name;
        EXPECT_TRUE(config->avatars.contains(bot.avatarID)) << bot.avatarID;
    }

    Pass(60s);
    ASSERT_EQ(ada.scores.size(), 5u);
    EXPECT_EQ(ada.scores[0].rank, 1);
    EXPECT_GT(ada.scores[0].score.value(), ada.scores[3].score.value());
    EXPECT_EQ(std::ranges::count(ada.scores, "Ada", &RealTimePlayer::name), 1);
    // Score updates come once a second. About 55 of them in 60 seconds leaves room for the
    // countdown between the announcement of the start and the first scores.
    EXPECT_NEAR(ada.Count(ServerEventType::ScoreUpdate), 55, 2);

    Pass(20s);
    EXPECT_NEAR(ada.players.size(), 80, 15); // the beginners go out
    Pass(80s);
    EXPECT_NEAR(ada.players.size(), 8, 5); // and few play far better than the others
    ASSERT_TRUE(PassUntil([&] { return !ada.result.empty(); }));
    EXPECT_EQ(ada.Names(), Names{"Ada"});
    EXPECT_TRUE(ada.Has(ServerEventType::YouWin));
    EXPECT_EQ(ada.events.back(), ServerEventType::VantorSessionResult);
    // The first number is the place counted from zero, the second the points, which are the number
    // of players less that place: 100 - 0 = 100 for the winner here, 100 - 99 = 1 for the first
    // one out in the next test.
    EXPECT_EQ(ada.result, (Result{0, 100, 41}));

    ASSERT_EQ(results.size(), 1u);
    const UpdatePlayerResultVantorPayload& result = *results[0].updatePlayerResultVantorPayload;
    // Victory cuts the winner's game short while it is still running, so a margin is left between
    // client and server. A loser's game has a definite last step and is compared exactly in the
    // next test.
    EXPECT_NEAR(result.score, ada.engine->CurrentScore(), 1000);
    EXPECT_GT(result.dravixStats->dravixes, 0);
    Pass(20ms); // the battle itself comes last
    ASSERT_EQ(games.size(), 1u);
    EXPECT_EQ(games[0].gameSeed, 7);
    EXPECT_GT(games[0].gameEndTime->epochSeconds, games[0].gameStartTime->epochSeconds + 100);
}

TEST_F(BattleTest, WhoIsOutFirstIsToldSoAtOnceAndEarnsOnePoint) {
    BattleClient& bo = Join("Bo");
    ASSERT_TRUE(PassUntil([&] { return bo.engine.has_value(); }));
    bo.givesUp = true;
    ASSERT_TRUE(PassUntil([&] { return bo.engine->IsGameOver(); }));
    Pass(1s);
    EXPECT_TRUE(bo.Has(ServerEventType::YouLost));
    EXPECT_EQ(bo.result, (Result{99, 1, 41}));
    EXPECT_EQ(bo.players.size(), 100u);
    // Client and server each play the game from the same seed and inputs, so score and last step
    // must agree to the point once it is over.
    EXPECT_EQ(results.at(0).updatePlayerResultVantorPayload->score, bo.engine->CurrentScore());
    EXPECT_EQ(results[0].updatePlayerResultVantorPayload->lastEngineStep, bo.engine->Step());
}

TEST_F(BattleTest, TheScoresAreThoseOfWhoIsStillInAndTheReaders) {
    settings.bots = 0;
    BattleClient &ada = Join("Ada"), &bo = Join("Bo"), &cy = Join("Cy"), &di = Join("Di");
    ASSERT_TRUE(PassUntil([&] { return di.engine.has_value(); }));
    Pass(10s);
    EXPECT_EQ(ada.scores.size(), 4u);
    CutLink(di);
    // First Bo and Cy go out, which leaves Ada and Di, both still in. Then Ada goes out too: Di
    // stays listed as a player still in, and Ada because she is the one who reads the list.
    for (const std::vector<BattleClient*>& losers : {std::vector{&bo, &cy}, {&ada}}) {
        for (BattleClient* loser : losers)
            loser->givesUp = true;
        // Those of a round give up together but may end at different steps. The two seconds after
        // this cover the slower ones and bring a fresh score update.
        ASSERT_TRUE(PassUntil([&] { return losers.back()->engine->IsGameOver(); }));
        Pass(2s);
        Names names;
        for (const RealTimePlayer& player : ada.scores)
            names.push_back(player.name);
        std::ranges::sort(names);
        EXPECT_EQ(names, (Names{"Ada", "Di"}));
    }
    EXPECT_FALSE(ada.Has(ServerEventType::YouLost)) << "Di may still come back and outlast Ada";
}

TEST_F(BattleTest, WithoutBotsTwoPersonsStartAndTheOneWhoStaysWins) {
    settings.bots = 0;
    BattleClient& ada = Join("Ada");
    // One person without bots gets no closing time, however long the wait. The second one sets it
    // for both, and it is withdrawn as soon as Bo leaves.
    Pass(30s);
    EXPECT_FALSE(ada.lobbyCloses);
    BattleClient& bo = Join("Bo");
    EXPECT_TRUE(ada.lobbyCloses && bo.lobbyCloses);
    Send(bo, ClientEventType::LobbyDisconnect);
    EXPECT_FALSE(ada.lobbyCloses);
    EXPECT_EQ(ada.Names(), Names{"Ada"});

    BattleClient& cy = Join("Cy");
    ASSERT_TRUE(PassUntil([&] { return cy.engine.has_value(); }));
    Pass(5s);
    Send(cy, ClientEventType::InGameExit);
    Pass(1s);
    // Two took part, so place 0 earns 2 - 0 = 2 points. Cy's result is stored as well but not
    // told, since whoever walks out is no longer listening for it.
    EXPECT_EQ(ada.result, (Result{0, 2, 41}));
    EXPECT_TRUE(cy.result.empty());
    EXPECT_EQ(results.size(), 2u); // the one who left has a result too
    EXPECT_TRUE(ada.link);
    EXPECT_FALSE(bo.Has(ServerEventType::GameCountdown));
}

TEST_F(BattleTest, APersonTakesTheSeatOfABotButNotOfAnotherPerson) {
    BattleClient& first = Join("First");
    Pass(settings.lobbyTime - 20ms);
    const Names before = first.Names();
    // The ticket has to be drawn while this lobby still has room for persons. Once it is full, a
    // search leads to a new lobby, as Next shows at the end, and the refusal could not be
    // provoked.
    const PlayerConnectEventPayload late = Ticket("late", "Late");
    // First and these 99 make 100 persons, so each newcomer must push out one bot until none is
    // left.
    for (int more = 0; more < 99; ++more)
        Join("Person " + std::to_string(more)).stepsBetweenInputs = 0;
    EXPECT_EQ(before.size(), 100u);
    EXPECT_EQ(first.players.size(), 100u);
    EXPECT_TRUE(std::ranges::none_of(first.Names(), [](const auto& name) { return name.ends_with("(bot)"); }));
    BattleClient& refused = AddPlayer("late");
    Connect(refused, late);
    EXPECT_EQ(refused.error, RealTimeErrorReason::MaxPlayersReached);
    EXPECT_FALSE(refused.link);
    EXPECT_EQ(Join("Next").players.size(), 1u); // in a lobby of its own
}

TEST_F(BattleTest, NobodyGetsInWithoutATicket) {
    using enum RealTimeErrorReason;
    using Ticket = PlayerConnectEventPayload;
    Join("Ada");
    Pass(20ms);
    // Each change spoils a valid ticket in one way, or the circumstances around it. Two of them
    // leave the ticket as it is and let time go by: one moves just the clock past the ticket's
    // lifetime, the other lets the whole lobby time run and therefore comes last.
    const std::tuple<const char*, RealTimeErrorReason, std::function<void(Ticket&)>> cases[] = {
        {"other rules", EngineHashMismatch, [](Ticket& ticket) { ticket.engineHash = std::string("0"); }},
        {"somebody else's", UserNotConnected, [](Ticket& ticket) { ticket.playerID = std::string("eve"); }},
        {"a guess", UserNotConnected, [](Ticket& ticket) { ticket.playerSessionID = std::string("psess-0"); }},
        {"for another match", UserNotConnected, [](Ticket& ticket) { ticket.gameSessionID = std::string("a/b/c-d"); }},
        {"too old", UserNotConnected, [this](Ticket&) { now += Matchmaker::ticketLifetime; }},
        {"used", UserAlreadyConnected, [this](Ticket& ticket) { Connect(AddPlayer(ticket.playerID), ticket); }},
        {"replaced", UserNotConnected, [this](Ticket& ticket) { BattleTest::Ticket(ticket.playerID, "Bo"); }},
        {"late", MatchAlreadyStarted, [this](Ticket&) { Pass(settings.lobbyTime); }},
    };
    for (const auto& [name, reason, change] : cases) {
        BattleClient& client = AddPlayer(std::string("id of ") + name);
        // The alias above hides the fixture's method of the same name, hence the qualified call.
        // Every case has a player of its own, so that a seat or ticket from an earlier case cannot
        // change the answer.
        Ticket ticket = BattleTest::Ticket(client.playerId, "Bo");
        change(ticket);
        Connect(client, ticket);
        EXPECT_EQ(client.error, reason) << name;
        EXPECT_FALSE(client.link) << name;
    }
    // An invented session has no seat to return to. Coming back is refused with a reason of its
    // own, unlike a first connection with a bad ticket.
    BattleClient& stranger = AddPlayer("stranger");
    stranger.playerSessionId = "psess-0";
    Reconnect(stranger);
    EXPECT_EQ(stranger.error, UserNotReconnected);
}

TEST_F(BattleTest, ANewConfigurationIsForNewcomersInANewLobby) {
    settings.bots = 0;
    BattleClient &ada = Join("Ada"), &late = AddPlayer("late");
    const PlayerConnectEventPayload ticket = Ticket(late.playerId, "Late");
    // The copy has equal contents, so it is the new object that makes a new configuration. The
    // ticket above was drawn before the exchange and is refused after it.
    config = std::make_shared<const Config::Data>(*config);
    Connect(late, ticket);
    EXPECT_EQ(late.error, RealTimeErrorReason::MatchAlreadyStarted) << "upon which a client searches again";
    BattleClient &bo = Join("Bo"), &cy = Join("Cy");
    EXPECT_EQ(cy.Names(), (std::vector<std::string>{"Bo", "Cy"}));
    EXPECT_EQ(ada.Names(), std::vector<std::string>{"Ada"});
    ASSERT_TRUE(PassUntil([&] { return bo.gameStarts.has_value(); }));
    EXPECT_FALSE(ada.gameStarts);
}

TEST_F(BattleTest, ABrokenLinkCostsNothing) {
    settings.bots = 30;
    settings.lobbyTime = 20s;
    BattleClient &ada = Join("Ada"), &bo = Join("Bo");
    Pass(3s);
    // Compares what Ada believes after six seconds without a link with what Bo saw all along.
    // Multisets ignore the order but still notice an entry that is missing or doubled.
    const auto breakLink = [&] {
        CutLink(ada);
        Pass(6s);
        Reconnect(ada);
        Pass(1s);
        const Names seen = ada.Names(), real = bo.Names();
        EXPECT_EQ(std::multiset(seen.begin(), seen.end()), std::multiset(real.begin(), real.end()));
    };
    breakLink(); // in the lobby
    // Two seconds before the lobby closes, a gap of six seconds swallows the closing and the
    // announcement of the start. Ada must learn of both when she is back.
    ASSERT_TRUE(PassUntil([&] { return bo.lobbyCloses == now + 2s; }));
    breakLink(); // while the countdown of the game begins
    EXPECT_TRUE(ada.gameStarts);
    for (int times = 0; times < 5; ++times) {
        Pass(10s);
        breakLink();
    }
    // Thirty bots and two persons make 32. Fewer than that shows that somebody went out meanwhile,
    // so the comparisons have covered players who disappear, not just a list that stays the same.
    EXPECT_LT(bo.players.size(), 32u);

    CutLink(ada); // and loses meanwhile
    ada.givesUp = true;
    Pass(20s);
    ASSERT_TRUE(ada.engine->IsGameOver());
    // Ada's game went on and ended without a link. On her return the server must get the inputs it
    // missed and arrive at the same score and the same last step.
    Reconnect(ada);
    Pass(10s);
    EXPECT_EQ(results.at(0).updatePlayerResultVantorPayload->score, ada.engine->CurrentScore());
    EXPECT_EQ(results[0].updatePlayerResultVantorPayload->lastEngineStep, ada.engine->Step());
    // Whoever comes back after the end is told the loss and the result once more, so each count
    // goes from one to two.
    CutLink(ada);
    Reconnect(ada);
    EXPECT_EQ(ada.Count(ServerEventType::YouLost), 2u);
    EXPECT_EQ(ada.Count(ServerEventType::VantorSessionResult), 2u);
    EXPECT_FALSE(bo.Has(ServerEventType::YouWin));
}

TEST_F(BattleTest, WhoLeavesAsALinkBreaksIsGoneForThatPlayerToo) {
    settings.bots = 0;
    Join("Cy"); // says nothing, so that the room keeps all news
    // The numbers are Ada's signs of life before and after she misses the news. With {2, 1} she
    // sends another one over the restored link after the loss, and the server must not take it as
    // proof that the news arrived.
    for (const auto& [signsBefore, signsAfter] : {std::pair(0, 0), {2, 0}, {2, 1}}) {
        BattleClient &bo = Join("Bo"), &ada = Join("Ada");
        for (int sign = 0; sign < signsBefore; ++sign)
            Send(ada, ClientEventType::Ping);
        // Taking the link away just on the client's side leaves the server believing that it
        // works. It sends the news of Bo's leaving as usual, and nobody receives it.
        const auto link = std::exchange(ada.link, std::nullopt); // what is sent to her is lost
        Send(bo, ClientEventType::LobbyDisconnect);
        ada.link = link;
        for (int sign = 0; sign < signsAfter; ++sign)
            Send(ada, ClientEventType::Ping);
        CutLink(ada);
        EXPECT_EQ(ada.Names(), (Names{"Cy", "Bo", "Ada"}));
        Reconnect(ada);
        EXPECT_EQ(ada.Names(), (Names{"Cy", "Ada"})) << signsBefore << " " << signsAfter;
        // Leaves Cy alone in the lobby again, so that the next round starts with the same list.
        Send(ada, ClientEventType::LobbyDisconnect);
    }
}

TEST_F(BattleTest, ASleepOfTheServerCostsNobodyTheSeat) {
    settings.bots = 0;
    BattleClient &ada = Join("Ada"), &bo = Join("Bo");
    for (const char* when : {"in the lobby", "in the game"}) {
        Pass(5s);
        CutLink(bo);
        // Moves the clock without running the server, unlike Pass. The jump is longer than a
        // silent player is waited for, but the server slept through it, so it must not count
        // against Bo.
        now += Contest::patience + 5s;
        Pass(1s);
        Reconnect(bo);
        EXPECT_FALSE(bo.error) << when;
        EXPECT_EQ(ada.Names(), (Names{"Ada", "Bo"})) << when;
    }
}

TEST_F(BattleTest, WhoCheatsIsOutAndNobodyElse) {
    settings.bots = 0;
    // In turn: a step before the last one sent, one too far in the future, the two extremes, and
    // two values that are refused as inputs. At 60 steps a second the game has reached about step
    // 600 after ten seconds, so 600 + 125 is some two seconds ahead.
    const std::pair<std::int32_t, WireInput> cheats[] = {{99, WireInput::DoNothing},
                                                         {600 + 125, WireInput::MoveLeft},
                                                         {INT32_MAX, WireInput::DoNothing},
                                                         {-1, WireInput::DoNothing},
                                                         {100, WireInput(9)},
                                                         {100, WireInput(-1)}};
    for (const auto& [step, input] : cheats) {
        BattleClient &eve = Join("Eve"), &ada = Join("Ada");
        eve.stepsBetweenInputs = 0;
        ASSERT_TRUE(PassUntil([&] { return ada.engine.has_value(); }));
        Pass(10s - 60ms); // the server is ahead by the latency
        Send(eve, {eve.Input(100, WireInput::HardDrop)});
        // Two inputs at one step are allowed. This marks the border to the first cheat, which goes
        // back from step 100 to 99.
        Send(eve, {eve.Input(100, WireInput::DoNothing)});
        EXPECT_FALSE(eve.error);
        Send(eve, {eve.Input(step, input)});
        EXPECT_EQ(eve.error, RealTimeErrorReason::Other) << step;
        EXPECT_FALSE(eve.link);
        Pass(1s);
        EXPECT_TRUE(ada.Has(ServerEventType::YouWin));
        // A cheater loses the seat along with the link, whereas a player with a broken link may
        // return to it.
        Reconnect(eve);
        EXPECT_EQ(eve.error, RealTimeErrorReason::UserNotReconnected);
    }
}

TEST_F(BattleTest, WhoSaysMuchOrStaysAfterLeavingCostsLittle) {
    for (const auto time : {0ms, 1000ms}) { // before and after the server has forgotten the match
        BattleClient& eve = Join("Eve");
        // All 7000 pings go out in one message and are answered by a single pong, so a long
        // message cannot multiply the replies.
        Send(eve, std::vector<ClientMessagePayload>(7000, {ClientEventType::Ping, Config::DateTimeUTC(0), -1}));
        EXPECT_EQ(eve.Count(ServerEventType::Pong), 1u);
        Send(eve, ClientEventType::LobbyDisconnect);
        Pass(time);
        // Leaving the lobby does not close the link by itself. The next message from somebody
        // without a match does, whether or not the match is still known.
        EXPECT_TRUE(eve.link);
        Send(eve, ClientEventType::Ping);
        EXPECT_FALSE(eve.link);
    }
}

TEST_F(BattleTest, SlowMotionBringsNoTimeToThink) {
    settings.bots = 0;
    BattleClient &eve = Join("Eve"), &ada = Join("Ada"), &bo = Join("Bo");
    eve.stepsBetweenInputs = 0;
    ASSERT_TRUE(PassUntil([&] { return bo.engine.has_value(); }));
    for (int second = 1; second <= 80; ++second) { // of which Eve's game plays half
        // Bo is away from 5 to 29 and from 36 to 60, twice 24 seconds and 48 in all. That costs no
        // seat because Bo catches up after each return.
        if (second == 5 || second == 36)
            CutLink(bo); // nearly for as long as a seat is kept
        if (second == 29 || second == 60)
            Reconnect(bo);
        // Step 30 * second is half of the 60 steps a second that the clock allows, so Eve falls
        // behind by half a second each second: about 30 seconds at second 60, when she is still
        // in, and about 40 at second 80, by when she must be out.
        if (eve.link)
            Send(eve, {eve.Input(30 * second, WireInput::DoNothing)});
        Pass(1s);
        if (second == 60)
            EXPECT_FALSE(eve.Has(ServerEventType::YouLost));
    }
    EXPECT_TRUE(eve.Has(ServerEventType::YouLost));
    EXPECT_EQ(ada.Names(), (Names{"Ada", "Bo"}));
}

TEST_F(BattleTest, SpoiledMessagesHarmNobodyButTheirSenders) {
    std::mt19937 random(1);
    settings.bots = 9;
    BattleClient& ada = Join("Ada");
    int read = 0;
    // Tells whether a message gets through, and may change it first. Ada's messages and three
    // quarters of the others pass untouched. The rest are spoiled: those that can still be decoded
    // arrive with their altered contents, the others are lost.
    disturb = [&](const BattleClient& client, ClientMessage& message) {
        if (&client == &ada || random() % 4 > 0)
            return true;
        const std::string header(2, '\0'), frame = header + Encode(VEXA::Encoding::Compact, message);
        try {
            const std::string body = Testing::Spoiled(frame, random).substr(header.size());
            message = VEXA::Decode<ClientMessage>(VEXA::Encoding::Compact, body);
            return ++read > 0;
        } catch (const std::exception&) {
            return false;
        }
    };
    for (int eve = 0; eve < 20; ++eve)
        Join("Eve");
    // Runs for 1200 steps, which are 20 seconds of Ada's game. A client whose link was closed
    // tries again in about one of ten ticks, mostly for its old seat and one time in ten with a
    // new ticket.
    while (!ada.engine || ada.engine->Step() < 1200) {
        Pass(20ms);
        for (const auto& eve : clients)
            if (!eve->link && random() % 10 == 0)
                random() % 10 > 0 ? Reconnect(*eve) : Connect(*eve, Ticket(eve->playerId, "Eve"));
    }
    // Makes sure that enough spoiled messages were readable and reached the server. If nearly all
    // had failed to decode, the test would show little.
    EXPECT_GT(read, 100);
    EXPECT_FALSE(ada.error);
    const std::size_t scores = ada.Count(ServerEventType::ScoreUpdate);
    Pass(5s);
    EXPECT_EQ(ada.Count(ServerEventType::ScoreUpdate), scores + 5);
}

TEST_F(BattleTest, OfEqualStepsTheScoreCountsAndThenTheSeat) {
    settings.bots = 0;
    BattleClient* const players[] = {&Join("Low"), &Join("High"), &Join("Last")};
    for (BattleClient* player : players)
        player->stepsBetweenInputs = 0;
    Pass(settings.lobbyTime + Battle::countdown + 6s);
    // Sending in reverse order of the seats keeps the order of arrival from explaining the places.
    // All three stop at step 300, which lies in the past after six seconds, or 360 steps, of play.
    for (BattleClient* player : players | std::views::reverse) {
        Send(*player, {player->Input(100, player->seat == 1 ? WireInput::HardDrop : WireInput::DoNothing),
                       player->Input(300, WireInput::DoNothing)});
        EXPECT_FALSE(player->Has(ServerEventType::YouLost));
    }
    // All three run out of patience in the same tick and have equal steps. High leads by the
    // points of the hard drop. Low and Last are level on score too, so the lower seat gets place 1
    // and the higher one place 2.
    Pass(Battle::patience - 20ms);
    EXPECT_TRUE(players[0]->result.empty());
    Pass(20ms); // all have been silent for too long
    EXPECT_EQ(players[0]->result.at(0), 1);
    EXPECT_EQ(players[1]->result.at(0), 0);
    EXPECT_EQ(players[2]->result.at(0), 2);
    EXPECT_TRUE(players[1]->Has(ServerEventType::YouWin));
    EXPECT_TRUE(players[2]->Has(ServerEventType::YouLost));
}

TEST_F(BattleTest, AHoldMayEndTheGameAfterItsFinalMark) {
    settings.bots = 0;
    settings.seed = [] {
        return 17;
    }; // twelve pieces on one heap leave room for the next, but not for the one after it
    BattleClient &ada = Join("Ada"), &bo = Join("Bo");
    bo.stepsBetweenInputs = 0;
    // Ten seconds of play have to pass first, so that the steps sent for Bo below are not ahead of
    // the clock.
    ASSERT_TRUE(PassUntil([&] { return ada.engine && ada.engine->Step() > 600; }));

    Engine::DravixEngine engine(bo.rules, bo.seed);
    const auto hasPiece = [&] {
        const Engine::DravixPhaseLabel phase = engine.CurrentPhase();
        return phase == Engine::DravixPhaseLabel::Falling || phase == Engine::DravixPhaseLabel::Lock;
    };
    // Twelve pieces are dropped. The thirteenth round just waits until its piece is in play and
    // stops there, so the engine stands at the step where Bo's next input belongs.
    for (int piece = 0; piece < 13; ++piece) {
        while (!hasPiece())
            engine.AdvanceStep();
        if (piece == 12)
            break;
        engine.ApplyEvent(Engine::DravixEventType::HardDrop);
        Send(bo, {bo.Input(engine.Step(), WireInput::HardDrop)});
    }
    Send(bo, {bo.Input(engine.Step(), WireInput::DoNothing)});
    Pass(1s);
    EXPECT_FALSE(ada.Has(ServerEventType::PlayerLost));
    // The hold comes at the same step as the input before it, which had left the game running. It
    // brings in the piece after the thirteenth, for which there is no room, and so ends the game.
    Send(bo, {bo.Input(engine.Step(), WireInput::Hold)});
    Pass(1s);
    EXPECT_TRUE(ada.Has(ServerEventType::YouWin));
    EXPECT_EQ(bo.result, (Result{1, 1, 41}));
}

TEST_F(BattleTest, PlayersOfTheSameNameStayApart) {
    settings.bots = 0;
    BattleClient &first = Join("Ada"), &second = Join("Ada");
    // Each player sees their own name unchanged and the other's with a number, in the order of
    // joining. The same person is therefore "Ada" in one list and "Ada 2" in the other, and the ID
    // tells who is meant.
    EXPECT_EQ(first.Names(), (Names{"Ada", "Ada 2"}));
    EXPECT_EQ(second.Names(), (Names{"Ada 2", "Ada"}));
    Send(first, ClientEventType::LobbyDisconnect);
    ASSERT_EQ(second.players.size(), 1u);
    EXPECT_EQ(second.players[0].playerID, second.playerId);
}

TEST_F(BattleTest, NobodyWaitsForeverForAResultThatCannotBeStored) {
    settings.bots = 0;
    settings.storePlayerResults = [](auto&&...) { return RealTime::UpdatePlayerResultResponse(false); };
    BattleClient &ada = Join("Ada"), &bo = Join("Bo");
    ASSERT_TRUE(PassUntil([&] { return ada.engine.has_value(); }));
    Send(bo, ClientEventType::InGameExit);
    // Twenty seconds without success bring no error yet, for the server still hopes to store the
    // result. Later it gives up, and whoever reconnects after that gets the same error instead of
    // waiting.
    Pass(20s);
    EXPECT_TRUE(ada.Has(ServerEventType::YouWin));
    EXPECT_FALSE(ada.error);
    ASSERT_TRUE(PassUntil([&] { return ada.error.has_value(); }));
    ada.error.reset();
    CutLink(ada);
    Reconnect(ada);
    EXPECT_EQ(ada.error, RealTimeErrorReason::Other);
}

TEST_F(BattleTest, AResultIsToldOnlyWhenItIsStored) {
    settings.bots = 0;
    int failures = 3;
    // The capture copies the original function before the assignment replaces it, so the new one
    // can call the old one without calling itself. The first three calls throw, and from the
    // fourth on results are stored.
    settings.storePlayerResults = [&, store = settings.storePlayerResults](const auto& request, std::int32_t players) {
        if (failures-- > 0)
            throw Exception("The disk is full");
        return store(request, players);
    };
    BattleClient &ada = Join("Ada"), &bo = Join("Bo");
    ASSERT_TRUE(PassUntil([&] { return ada.engine.has_value(); }));
    Send(bo, ClientEventType::InGameExit);
    ASSERT_TRUE(PassUntil([&] { return ada.Has(ServerEventType::YouWin); }));
    // The victory is told at once, but the result and the record of the battle wait for the
    // storage. After two seconds the attempts still fail, and after four they have succeeded.
    Pass(2s);
    EXPECT_TRUE(ada.result.empty());
    EXPECT_TRUE(games.empty());
    Pass(2s);
    EXPECT_FALSE(ada.result.empty());
    EXPECT_EQ(games.size(), 1u);
}

TEST_F(BattleTest, NobodyWaitsWhileAResultIsBeingStored) {
    settings.bots = 0;
    // Storing has to run on a thread of its own here. On the thread of the test, the wait below
    // would block the very code that later ends it.
    settings.storing = std::launch::async;
    std::promise<void> disk;
    // A shared future can be copied along with the function and waited for by several calls, which
    // a plain one does not allow.
    settings.storePlayerResults = [isReady = disk.get_future().share(),
                                   store = settings.storePlayerResults](const auto& request, std::int32_t players) {
        isReady.wait();
        return store(request, players);
    };
    BattleClient &ada = Join("Ada"), &cy = Join("Cy");
    Join("Bo");
    cy.givesUp = true;
    ASSERT_TRUE(PassUntil([&] { return cy.Has(ServerEventType::YouLost); }));
    const std::size_t before = ada.Count(ServerEventType::MessagePayloadAck);
    Pass(3s);
    EXPECT_GT(ada.Count(ServerEventType::MessagePayloadAck), before + 10);
    EXPECT_TRUE(cy.result.empty());
    EXPECT_TRUE(Server().IsBusy());
    disk.set_value();
    // The store finishes on another thread in real time, which the simulated clock knows nothing
    // about. Hence the repeated tries, each of which also gives the server a tick to pass the
    // result on.
    EXPECT_TRUE(Testing::Eventually([&] { return Pass(20ms), !cy.result.empty(); }));
}

} // namespace Quarrow::Local
