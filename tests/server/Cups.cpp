// Whole cups, from the lobby to the leaderboard, with bots and with several persons.
#include "runtime/stage/Eventually.h"
#include "server/cup/CupGame.h"
#include "tests/server/CupTest.h"

namespace Quarrow::Local {

using namespace Protocol::Common;
using namespace Protocol::Leaderboard;
using namespace RealTime;
using namespace std::chrono_literals;

namespace {

// Takes a copy, so that the caller's words keep the order in which they came.
Words Sorted(Words words) {
    std::ranges::sort(words);
    return words;
}

} // namespace

TEST_F(CupTest, AWinnerGetsEveryPrizeBeforeTheVerdict) {
    BattleClient& ada = Enter("Ada");
    // Halfway through the lobby of 60 seconds only some of the bots are there, and 35 to 75
    // players will do. When the game starts, all 100 seats are taken.
    Pass(30s);
    EXPECT_EQ(ada.lobbyCloses, now + 30s);
    EXPECT_NEAR(double(ada.players.size()), 55, 20);
    ASSERT_TRUE(PassUntil([&] { return ada.gameStarts.has_value(); }));
    EXPECT_EQ(now, Ticks(lobbyOpens.time_since_epoch() + 60s));
    EXPECT_EQ(ada.players.size(), 100u);

    ASSERT_TRUE(PassUntil([&] { return ada.Has(ServerEventType::PrizeDrawAchieved); }));
    EXPECT_EQ(ada.draws, Words{"high-score"});
    EXPECT_GE(ada.engine->CurrentScore(), 5000);
    EXPECT_EQ(BoardFor(ada).leaderboardStatus, LeaderboardStatus::Open);
    ASSERT_TRUE(PassUntil([&] { return ada.Has(ServerEventType::YouWin); }));
    EXPECT_EQ(ada.events.back(), ServerEventType::YouWin);
    // The client hears of these three before the verdict. The prizes for the top 10 and the top 3
    // depend on the final ranking, so they turn up only in what is handed out, which is checked
    // below.
    EXPECT_EQ(Sorted(ada.draws), (Words{"champion", "high-score", "third-gate"}));
    Pass(1s);
    EXPECT_EQ(Sorted(prizes[ada.playerId]), (Words{"champion", "high-score", "third-gate", "top-10", "top-3"}));
    EXPECT_EQ(prizes.size(), 1u) << "bots win nothing";

    const Cups::Board world = BoardFor(ada), city = BoardFor(ada, true);
    EXPECT_EQ(world.leaderboardStatus, LeaderboardStatus::Closed);
    EXPECT_TRUE(std::ranges::is_sorted(world.positions, std::greater(), &Cups::Row::score));
    EXPECT_EQ(world.requestedPlayerInfo.value().score, ada.engine->CurrentScore());
    EXPECT_EQ(world.requestedPlayerInfo->lastStep, ada.engine->Step());
    EXPECT_GT(world.totalPlayers, city.totalPlayers);
    EXPECT_GT(city.totalPlayers, 1);
    for (const Cups::Row& row : city.positions)
        EXPECT_EQ(row.player->cityName, "Wellington");

    ASSERT_EQ(ranking.size(), 100u);
    // What the bots do varies, so the ranges are wide: 0 to 12, 1 to 15 and 20 to 60 of the
    // hundred players.
    EXPECT_NEAR(double(OutIn(1)), 6, 6);
    EXPECT_NEAR(double(OutIn(2)), 8, 7);
    EXPECT_NEAR(double(OutIn(3)), 40, 20);
    ASSERT_EQ(games.size(), 1u);
    EXPECT_EQ(games[0].zentideEventID, "quick-cup");
}

TEST_F(CupTest, BotsCountAsPlayersWhenThePrizesOfTheBestAreGiven) {
    BattleClient& ada = Enter("Ada", "Lima");
    ada.stepsBetweenInputs = 38; // comes through, but behind the better bots
    ASSERT_TRUE(PassUntil([&] { return ada.Has(ServerEventType::YouWin); }));
    Pass(1s);
    const Cups::Board world = BoardFor(ada), city = BoardFor(ada, true);
    for (const Cups::Row& row : world.positions)
        EXPECT_TRUE(row.eligible.value());
    // Positions start at 0, so 10 is the eleventh place, just too low for the top 10. The bots
    // above her must keep their places when prizes are given, or she would move up into one.
    EXPECT_GE(world.requestedPlayerInfo.value().position, 10);
    EXPECT_EQ(prizes[ada.playerId], Words{"third-gate"});
    EXPECT_EQ(prizes.size(), 1u);
    EXPECT_GT(city.totalPlayers, 5) << "a third of the bots live where the first person does";
}

TEST_F(CupTest, APrizeGoesToTheFirstPersonsWhoGetToIt) {
    settings.bots = 0;
    // OpenCup uses the configuration that is current when a player enters, so the changed copy has
    // to be in place before the first Enter.
    const auto limited = std::make_shared<Config::Data>(*config);
    limited->prizeDraws["high-score"].maxWinners = 1;
    limited->prizeDraws["high-score"].value = 1000;
    limited->prizeDraws["third-gate"].maxWinners = 2;
    config = limited;
    // The order of entering gives the seats, and Max and Mo play at the same pace for equal
    // scores. Max sits lower and gets the second prize of the third gate. Bo can't win prizes and
    // mustn't use one up either.
    BattleClient &slow = Enter("Sue"), &medium = Enter("Max"), &alike = Enter("Mo"), &fast = Enter("Fay");
    BattleClient& barred = Enter("Bo", "Berlin", false);
    barred.stepsBetweenInputs = 10;
    medium.stepsBetweenInputs = alike.stepsBetweenInputs = 12;
    slow.stepsBetweenInputs = 38;

    // The server doesn't know yet that the fastest has got there.
    const auto has = [](const BattleClient& client, int points) {
        return client.engine && client.engine->CurrentScore() >= points;
    };
    ASSERT_TRUE(PassUntil([&] { return has(fast, 500); }));
    CutLink(fast);
    ASSERT_TRUE(PassUntil([&] { return has(medium, 1000); }));
    // Max has reached 1000 points, but the server has heard nothing from Fay since her link was
    // cut, and she may have been there first. So the only high-score prize is held back until her
    // steps are known.
    Pass(2s);
    EXPECT_TRUE(has(fast, 1000));
    EXPECT_EQ(medium.draws, Words());
    Reconnect(fast);
    Pass(2s);
    EXPECT_EQ(fast.draws, Words{"high-score"});

    ASSERT_TRUE(PassUntil([&] { return slow.Has(ServerEventType::YouWin); }));
    Pass(1s);
    EXPECT_EQ(Sorted(fast.draws), (Words{"champion", "high-score", "third-gate"}));
    EXPECT_EQ(medium.draws, Words{"third-gate"}) << "of equal scores, the lower seat counts";
    EXPECT_EQ(alike.draws, Words());
    EXPECT_EQ(slow.draws, Words());
    EXPECT_EQ(barred.draws, Words());
    // What a client was told and what was handed out must agree, also for those who got nothing.
    for (const BattleClient* client : {&fast, &medium, &alike, &slow})
        for (const char* id : {"high-score", "third-gate"})
            EXPECT_EQ(std::ranges::count(prizes[client->playerId], id), std::ranges::count(client->draws, id));
}

TEST_F(CupTest, WhoeverTouchesNoKeyWinsNothing) {
    settings.bots = 0;
    BattleClient& idle = Enter("Ida");
    idle.stepsBetweenInputs = 1'000'000;
    ASSERT_TRUE(PassUntil([&] { return idle.Has(ServerEventType::YouLost); }));
    Pass(1s);
    EXPECT_EQ(OutIn(3), 1) << "the first two gates can't stop anybody";
    EXPECT_TRUE(prizes.empty());
}

TEST_F(CupTest, ANewConfigurationIsForNewcomersInANewLobby) {
    settings.bots = 0;
    BattleClient& ada = Enter("Ada");
    const auto [late, lateTicket] = Prepare("Late", "Wellington");
    // The content is the same; a new object alone makes it another configuration. Late's ticket
    // belongs to the lobby opened under the old one, which takes nobody in any more, while Bo
    // enters after the change and gets a new lobby. Ada's cup goes on to its end.
    config = std::make_shared<const Config::Data>(*config);
    Connect(late, lateTicket);
    EXPECT_EQ(late.error, RealTimeErrorReason::MatchAlreadyStarted);
    BattleClient& bo = Enter("Bo");
    EXPECT_EQ(ada.Names(), Words{"Ada"});
    EXPECT_EQ(bo.Names(), Words{"Bo"});
    ASSERT_TRUE(PassUntil([&] { return ada.Has(ServerEventType::YouWin) && bo.Has(ServerEventType::YouWin); }));
}

TEST_F(CupTest, AGateThatBlocksTheBoardEndsTheGame) {
    settings.bots = 0;
    BattleClient& bo = Enter("Bo");
    bo.givesUp = true;
    bo.stepsBetweenInputs = 175; // so that the penalty of the first gate finds no room, though the heap does
    ASSERT_TRUE(PassUntil([&] { return bo.Has(ServerEventType::YouLost); }));
    // The verdict comes from the server's gate at step 1800, not from the engine, which still has
    // a game running. Nobody came through, so the board closes without rows: it lists winners
    // only.
    EXPECT_FALSE(bo.engine->IsGameOver());
    EXPECT_EQ(bo.engine->Step(), 1800);
    EXPECT_EQ(BoardFor(bo).leaderboardStatus, LeaderboardStatus::Closed);
    EXPECT_EQ(BoardFor(bo).totalPlayers, 0);
    Pass(1s);
    EXPECT_EQ(OutIn(1), 1);
    EXPECT_TRUE(prizes.empty());
}

TEST_F(CupTest, TheWinnersWaitForEverybodyButNotForever) {
    settings.bots = 0;
    // Ada plays to the end, Bo does so without a right to prizes, Cy leaves, Di loses her link
    // twice, and Eve sends an invalid input.
    BattleClient &ada = Enter("Ada"), &bo = Enter("Bo", "Berlin", false), &cy = Enter("Cy"), &di = Enter("Di");
    BattleClient& eve = Enter("Eve");
    EXPECT_EQ(ada.Names(), (Words{"Ada", "Bo", "Cy", "Di", "Eve"}));
    ASSERT_TRUE(PassUntil([&] { return eve.engine.has_value(); }));
    Pass(5s);
    Send(cy, ClientEventType::InGameExit);
    CutLink(di);
    eve.stepsBetweenInputs = 0;
    Send(eve, {eve.Input(100, WireInput(-1))});
    EXPECT_EQ(eve.error, RealTimeErrorReason::Other);
    Pass(1s);
    // Cy and Eve are gone at once, but Di keeps her place without a link.
    EXPECT_EQ(ada.Names(), (Words{"Ada", "Bo", "Di"}));
    Pass(15s);
    Reconnect(di); // within the patience
    Pass(10s);
    EXPECT_FALSE(di.Has(ServerEventType::YouLost));
    ASSERT_TRUE(PassUntil([&] { return di.engine->Step() > 5000; }));
    CutLink(di); // and never comes back
    ASSERT_TRUE(PassUntil([&] { return ada.engine->Step() == 6900 - 750; }));
    EXPECT_FALSE(ada.Has(ServerEventType::YouWin));
    // Ada has 750 of 6900 steps to go, and Di has been silent since shortly after step 5000. This
    // is long enough for both, the rest of Ada's game and the wait for Di.
    Pass(CupGame::patience + 1s);
    EXPECT_TRUE(ada.Has(ServerEventType::YouWin) && bo.Has(ServerEventType::YouWin));
    EXPECT_EQ(BoardFor(bo).totalPlayers, 2);
    EXPECT_EQ(BoardFor(bo, true).totalPlayers, 1);
    EXPECT_EQ(BoardFor(bo, true).requestedPlayerInfo.value().position, 0);
    EXPECT_TRUE(bo.draws.empty()) << "who isn't eligible wins no prize";
    EXPECT_FALSE(prizes.contains(bo.playerId));
    EXPECT_EQ(std::ranges::count(ada.draws, "champion"), 1);
}

TEST_F(CupTest, APrizeWonWithoutALinkIsToldBeforeTheVerdict) {
    settings.bots = 0;
    BattleClient& ada = Enter("Ada");
    // Step 4250 is 100 before the second gate at 1800 + 750 + 1800 = 4350, and step 6800 below is
    // 100 before the third at 6900. So the link is down while the last prizes are won.
    ASSERT_TRUE(PassUntil([&] { return ada.engine && ada.engine->Step() > 1800 + 750 + 1700; }));
    const std::size_t before = ada.draws.size();
    ASSERT_TRUE(PassUntil([&] { return ada.engine->Step() > 1800 + 750 + 1800 + 750 + 1700; }));
    CutLink(ada);
    Pass(5s);
    Reconnect(ada);
    ASSERT_TRUE(PassUntil([&] { return ada.Has(ServerEventType::YouWin); }));
    EXPECT_GT(ada.draws.size(), before);
    EXPECT_EQ(std::ranges::count(ada.draws, "champion"), 1);
    ada.draws.clear();
    // The verdict was sent, but without a word from the client the server can't know that it
    // arrived. It therefore tells the prizes again after the new connection, and the verdict after
    // them.
    CutLink(ada); // before the client has said anything
    Reconnect(ada);
    EXPECT_EQ(std::ranges::count(ada.draws, "champion"), 1);
    EXPECT_EQ(ada.events.back(), ServerEventType::YouWin);
}

TEST_F(CupTest, NobodyGetsInOnceTheGameHasStarted) {
    settings.bots = 3;
    const auto [late, lateTicket] = Prepare("Late", "Wellington");
    const auto [later, laterTicket] = Prepare("Later", "Wellington");
    EXPECT_EQ(OpenCup().gameSessionId, lateTicket.gameSessionID) << "one match for each repetition";
    Pass(10s);
    BattleClient& ada = Enter("Ada");
    Pass(20s);
    // Only the cups' clock jumps, not the one that drives the games. At 30 + 10 seconds the lobby
    // has 20 left, less the 40 ms that pass. With 31 the clock stands past 61, so the game starts
    // at once.
    timeTravel = 10s; // the start comes nearer
    Pass(40ms);
    EXPECT_EQ(ada.lobbyCloses, now + 20s - 40ms);
    timeTravel = 31s;
    Pass(20ms);
    EXPECT_TRUE(ada.gameStarts);
    Connect(late, lateTicket);
    EXPECT_EQ(late.error, RealTimeErrorReason::MatchAlreadyStarted);

    Send(ada, ClientEventType::InGameExit);
    CutLink(ada);
    // The first match is over and isn't opened again: a ticket for it stays useless, and Bo finds
    // himself alone in a new one.
    timeTravel = -30s; // back into the lobby, where there is another cup now
    EXPECT_NE(OpenCup().gameSessionId, lateTicket.gameSessionID);
    Connect(later, laterTicket);
    EXPECT_EQ(later.error, RealTimeErrorReason::MatchAlreadyStarted);
    EXPECT_EQ(Enter("Bo").players.size(), 1u);
}

TEST_F(CupTest, NobodyWaitsForTheDiskAndWhatFailsComesLater) {
    settings.bots = 0;
    settings.storing = std::launch::async;
    std::promise<void> disk;
    // Blocks until the test lets the disk go, then throws twice, while the counter is 2 and 1, and
    // stores on the third call. The future is shared so that each call can wait on it.
    cupSettings->handOutPrizes = [failures = 2, isReady = disk.get_future().share(),
                                  store = cupSettings->handOutPrizes](const Cup& cup, const auto& won) mutable {
        isReady.wait();
        if (failures-- > 0)
            throw Exception("The disk is full");
        store(cup, won);
    };
    // Written on another thread, hence atomic, and owned by the function too, since the server may
    // outlast the test's own variables.
    const auto isStored = std::make_shared<std::atomic<bool>>(false);
    settings.storeGameResult = [isStored](auto&&...) { *isStored = true; }; // comes last
    BattleClient& ada = Enter("Ada");
    ASSERT_TRUE(PassUntil([&] { return ada.Has(ServerEventType::YouWin); }));
    EXPECT_EQ(BoardFor(ada).leaderboardStatus, LeaderboardStatus::Closed);
    EXPECT_TRUE(Server().IsBusy());
    disk.set_value();
    EXPECT_TRUE(Testing::Eventually([&] { return Pass(20ms), isStored->load(); }));
    EXPECT_EQ(prizes[ada.playerId].size(), 5u);
    EXPECT_EQ(ranking.size(), 1u);
}

TEST_F(CupTest, TheChannelTellsWhatHappens) {
    BattleClient& ada = Enter("Ada");
    Pass(20s);
    std::int64_t cursor = 0;
    // However long the lobby has been open, a first reading gets just the latest state. The cursor
    // then stands behind it, so asking again at the same moment yields nothing.
    const auto first = News(ada, cursor);
    ASSERT_EQ(first.size(), 1u);
    EXPECT_GT(first[0].zentideCounters->activePlayersGlobal, first[0].zentideCounters->activePlayersInLocation);
    EXPECT_GT(first[0].zentideCounters->activePlayersInLocation, 1);
    EXPECT_TRUE(first[0].lobbyMessage->emoticonMessages.empty());
    EXPECT_TRUE(News(ada, cursor).empty());

    BattleClient& bo = Enter("Bo", "Berlin");
    std::int64_t bosCursor = 0;
    News(bo, bosCursor);
    // Of more than a million wows, 30 count. The list below leaves room for one more reaction,
    // that of the bots, so the negative number, the unknown name and the stranger without a ticket
    // mustn't add entries of their own.
    cups.React("id of Bo", "quick-cup", {{"wow", 1'000'000}, {"wow", 7}, {"clap", -5}, {"no such", 3}});
    cups.React("a stranger", "quick-cup", {{"heart", 9}});
    Pass(2s);
    const auto news = News(ada, cursor);
    ASSERT_EQ(news.size(), 1u);
    const auto& reactions = news[0].lobbyMessage->emoticonMessages;
    EXPECT_EQ(reactions[0].emoticonID, "wow");
    EXPECT_EQ(reactions[0].count, 30);
    EXPECT_GE(reactions[0].total.value(), 30);
    EXPECT_LT(reactions[0].total.value(), 200);
    EXPECT_LE(reactions.size(), 2u) << "the bots have one mood at a time";
    EXPECT_EQ(std::ranges::count(news[0].lobbyMessage->playerConnectMessages, "Bo",
                                 [](const auto& one) { return one.lobbySocialInfo->name; }),
              1);
    int reacted = 0;
    for (int times = 0; times < 10; ++times) {
        Pass(2s);
        for (const auto& one : News(ada, cursor))
            reacted += !one.lobbyMessage->emoticonMessages.empty();
    }
    EXPECT_GT(reacted, 5) << "bots react too";
    EXPECT_EQ(presence, (Words{"join 2", "leave 1"})) << "Bo has stopped reading";

    // Ada doesn't read for a long stretch of the game, and then gets the latest three messages
    // instead of all she missed.
    ASSERT_TRUE(PassUntil([&] { return ada.engine && ada.engine->Step() > 3000; }));
    const auto afterGap = News(ada, cursor);
    EXPECT_EQ(afterGap.size(), 3u) << "what is older is no news any more";
    const auto& latest = afterGap.back();
    EXPECT_EQ(latest.zentideCounters->initialPlayersGlobal, 100);
    EXPECT_LT(latest.zentideCounters->activePlayersGlobal, 100);
    EXPECT_TRUE(latest.miniGameMessage.value().thirdPlayer);

    const auto& ticket = tickets.at(ada.playerId);
    EXPECT_FALSE(cups.News(ticket.pubNubChannel, "another key", 0));
    EXPECT_FALSE(cups.News("another channel", ticket.pubNubAuthKey, 0));
    // A cursor from the future yields no news but is set back to the channel's real position, so
    // that its reader isn't stuck there.
    cursor = INT64_MAX;
    EXPECT_TRUE(News(ada, cursor).empty());
    EXPECT_LT(cursor, 1000);
}

} // namespace Quarrow::Local
