#include "engine/GenerationPhase.h"
#include "tests/engine/Board.h"
#include "tests/engine/Game.h"

#include <gtest/gtest.h>

#include <limits>
#include <set>

namespace Quarrow::Vexa::Engine {
namespace {

using enum TetrominoLetter;

TEST(SeededRandom, GivesTheSameNumbersEverywhere) {
    struct Case {
        std::int32_t seed;
        std::vector<std::int32_t> first;
        std::int32_t thousandth;
    };
    for (const Case& known : std::vector<Case>{
             {0, {1559595546, 1755192844, 1649316166}, 1297201354},
             {42, {1434747710, 302596119, 269548474}, 2076300622},
             {-42, {1434747710, 302596119, 269548474}, 2076300622},
             {std::numeric_limits<std::int32_t>::max(), {1559595546, 1755192844, 1649316172}, 1295831522},
             {std::numeric_limits<std::int32_t>::min(), {1559595546, 1755192844, 1649316172}, 1295831522},
         }) {
        SeededRandom random(known.seed);
        std::vector<std::int32_t> numbers(1000);
        std::generate(numbers.begin(), numbers.end(), [&] { return random.Next(); });
        EXPECT_TRUE(std::equal(known.first.begin(), known.first.end(), numbers.begin())) << known.seed;
        EXPECT_EQ(numbers.back(), known.thousandth) << known.seed;
    }
}

TEST(SeededRandom, DrawsOnceForEveryRange) {
    SeededRandom random(42);
    std::vector<std::int32_t> holes;
    for (int i = 0; i < 10; ++i)
        holes.push_back(random.Next(0, 10));
    EXPECT_EQ(holes, (std::vector{6, 1, 1, 5, 1, 2, 7, 5, 1, 7}));

    SeededRandom other(42);
    EXPECT_EQ(other.Next(6, 7), 6);
    EXPECT_EQ(other.Next(5, 5), 5);
    EXPECT_EQ(other.Next(), 269548474);
    EXPECT_THROW(other.Next(1, 0), DravixEngineException);
}

std::string Deal(TetrominoBag& bag, int count) {
    std::string letters;
    for (int i = 0; i < count; ++i)
        letters += NameOf(bag.GetNextTetromino().letter);
    return letters;
}

TEST(TetrominoBag, DealsByItsSeedWhateverTheOrderOfTheSet) {
    TetrominoSetData reversed = defaultPieces;
    std::reverse(reversed.tetrominoDatas.begin(), reversed.tetrominoDatas.end());
    for (const TetrominoSetData* set : std::initializer_list<const TetrominoSetData*>{&defaultPieces, &reversed}) {
        TetrominoBag bag(TetrominoBagAlgorithm::Random7, *set, 302596119);
        EXPECT_EQ(Deal(bag, 21), "SJTIZLO"
                                 "LSZTOIJ"
                                 "SJLITZO");
    }
}

TEST(TetrominoBag, MovesEveryPieceBetweenTwoRounds) {
    TetrominoBag bag(TetrominoBagAlgorithm::Random7, defaultPieces, 7);
    std::string last = Deal(bag, 7);
    for (int round = 0; round < 100; ++round) {
        const std::string next = Deal(bag, 7);
        EXPECT_EQ(std::set(next.begin(), next.end()).size(), 7u) << next;
        for (std::size_t i = 0; i < next.size(); ++i)
            EXPECT_NE(next[i], last[i]) << last << " and " << next;
        last = next;
    }
}

TEST(TetrominoBag, NeedsEachPieceOnce) {
    TetrominoSetData six = defaultPieces, eight = defaultPieces;
    six.tetrominoDatas.pop_back();
    eight.tetrominoDatas.push_back(DefinitionOf(O));
    EXPECT_THROW(TetrominoBag(TetrominoBagAlgorithm::Random7, six, 0), DravixEngineException);
    EXPECT_THROW(TetrominoBag(TetrominoBagAlgorithm::Random7, eight, 0), DravixEngineException);
    TetrominoBag unknown(static_cast<TetrominoBagAlgorithm>(1), defaultPieces, 0);
    EXPECT_THROW(unknown.GetNextTetromino(), DravixEngineException);
}

/// A queue that deals I, O, S, Z, L, J and T in this order, and what it reported.
class Queue {
    std::deque<Tetromino> created;

public:
    NextQueueController controller;

    explicit Queue(int size)
        : controller(size, [this]() -> Tetromino& {
              return created.emplace_back(DefinitionOf(static_cast<TetrominoLetter>(created.size())));
          }) {
        controller.OnQueue.Add([this](Tetromino& piece) { heard += " +" + NameOf(piece.Letter()); });
        controller.OnDequeue.Add([this](Tetromino& piece) { heard += " -" + NameOf(piece.Letter()); });
        controller.OnQueueUpdate.Add([this](Tetrominos pieces) {
            heard += " ";
            for (const Tetromino* piece : pieces)
                heard += NameOf(piece->Letter());
        });
    }

    std::string TakeHeard() { return std::exchange(heard, ""); }

private:
    std::string heard;
};

TEST(NextQueue, KeepsItsSizeAndReportsEveryPiece) {
    Queue queue(3);
    EXPECT_EQ(queue.controller.Dequeue().Letter(), I);
    EXPECT_EQ(queue.TakeHeard(), " +I +O +S -I +Z OSZ");
    EXPECT_EQ(queue.controller.Dequeue().Letter(), O);
    EXPECT_EQ(queue.TakeHeard(), " -O +L SZL");
    EXPECT_EQ(queue.controller.PeekNextTetromino().Letter(), S);
    EXPECT_EQ(queue.TakeHeard(), "");
}

TEST(NextQueue, GivesBackWhatAPushedPieceDisplaced) {
    Queue queue(3);
    queue.controller.Dequeue();
    queue.TakeHeard();
    Tetromino first = CreatePiece(T), second = CreatePiece(J);
    queue.controller.PushTetrominoToNextQueue(first);
    EXPECT_EQ(queue.TakeHeard(), " +T -Z TOS");
    queue.controller.PushTetrominoToNextQueue(second);
    EXPECT_EQ(queue.controller.ToString(), "[J, T, O] [S, Z]");
    queue.TakeHeard();

    EXPECT_EQ(&queue.controller.Dequeue(), &second);
    EXPECT_EQ(&queue.controller.Dequeue(), &first);
    EXPECT_EQ(queue.TakeHeard(), " -J +S TOS -T +Z OSZ");
    queue.controller.Dequeue();
    EXPECT_EQ(queue.TakeHeard(), " -O +L SZL") << "only now a new piece";
}

TEST(NextQueue, LosesNoPieceByPeeking) {
    Queue queue(3);
    EXPECT_EQ(queue.controller.PeekNextTetromino().Letter(), I);
    EXPECT_EQ(queue.controller.PeekNextTetromino().Letter(), I);
    EXPECT_EQ(queue.controller.ToString(), "[] [I]");
    EXPECT_EQ(queue.controller.Dequeue().Letter(), I);
    EXPECT_EQ(queue.controller.ToString(), "[O, S, Z] []");
    EXPECT_THROW(queue.controller.SetSize(-1), DravixEngineException);
}

TEST(Holder, SwapsOnceBetweenTwoLocks) {
    HolderController holder;
    std::string heard;
    holder.OnHold.Add([&](Tetromino& piece) { heard += " +" + NameOf(piece.Letter()); });
    holder.OnReturn.Add([&](Tetromino& piece) { heard += " -" + NameOf(piece.Letter()); });
    Tetromino first = CreatePiece(S), second = CreatePiece(Z);

    EXPECT_EQ(holder.ToString(), "<nothing>");
    EXPECT_EQ(holder.Swap(first), nullptr);
    EXPECT_FALSE(holder.CanHold());
    EXPECT_THROW(holder.Swap(second), DravixEngineException);
    EXPECT_EQ(holder.Held(), &first);
    holder.ResetHold();
    EXPECT_EQ(holder.Swap(second), &first);
    EXPECT_EQ(heard, " +S +Z -S");
    EXPECT_EQ(holder.ToString(), "Z");
}

/// The generation phase with what it needs, and what it reported.
class Spawn {
    const DravixData rules;
    MatrixController matrixController;

public:
    StepsLevelController leveler{rules.maxLevel, rules.stepsPerLevel, rules.fallSpeedPerLevel};
    Matrix& board = matrixController.Matrix();
    DravixEngineState state{rules, matrixController, 60};
    GenerationPhase phase{state, 302596119, rules.tetrominoSet, leveler};
    std::string heard;

    Spawn() {
        phase.OnTetrominoSpawn.Add([this](Tetromino& piece) {
            heard += NameOf(piece.Letter()) + ToString(piece.Point()) + NameOf(piece.Facing()) + " ";
        });
        state.OnGameOver.Add([this](GameOverReason reason) { heard += NameOf(reason) + " "; });
        state.OnChangePhase.Add([this](DravixPhaseLabel label) { heard += NameOf(label); });
    }

    std::string Start() {
        heard.clear();
        phase.StartPhase();
        return heard;
    }
};

TEST(Spawn, TriesThreeRowsAndEndsTheGame) {
    struct Case {
        int height;
        std::string heard;
        int lowestPoint;
    };
    for (const Case& tower : std::vector<Case>{
             {17, "S(4, 18)North Falling", 18},
             {18, "S(4, 18)North Lock", 18},
             {19, "S(4, 19)North Lock", 19},
             {20, "S(4, 20)North Lock", 20},
             {21, "BlockOut Empty", 40},
         }) {
        Spawn spawn;
        for (int y = 0; y < tower.height; ++y)
            spawn.board.AddMonomino({4, y}, G);
        EXPECT_EQ(spawn.phase.CanPlaceNextTetromino(), tower.height <= 20);
        EXPECT_EQ(spawn.Start(), tower.heard);
        EXPECT_EQ(spawn.state.lockLowestPoint, tower.lowestPoint);
    }
}

TEST(Spawn, TakesThePieceFromTheHoldBox) {
    Spawn spawn;
    spawn.Start();
    spawn.state.generateSwapWithHolder = true;
    EXPECT_EQ(spawn.Start(), "J(4, 18)North Falling") << "nothing was held, so the next piece comes";
    EXPECT_FALSE(spawn.state.generateSwapWithHolder);

    // The held piece comes back as new, whatever pose it had.
    Tetromino& held = *spawn.phase.Holder().Held();
    held.ApplyTetrominoState(CreatePiece(S, {1, 3}, Facing::West).State());
    spawn.phase.Holder().ResetHold();
    spawn.state.generateSwapWithHolder = true;
    EXPECT_EQ(spawn.Start(), "S(4, 18)North Falling");
    EXPECT_EQ(spawn.phase.Holder().ToString(), "J");
}

TEST(Spawn, TestsThePlaceWithoutMovingThePiece) {
    Spawn spawn;
    spawn.Start();
    spawn.state.currentTetromino->SetPoint({2, 3});
    EXPECT_TRUE(spawn.phase.CanPlaceNextTetromino());
    EXPECT_EQ(spawn.state.currentTetromino->Point(), (Point2Int{2, 3}));
}

TEST(Spawn, TakesTheGravityOfTheLevel) {
    Spawn spawn;
    int rows = 0;
    spawn.state.fallController.OnStep.Add([&](bool) { ++rows; });
    spawn.leveler.ChangeToLevel(14); // a row every two steps
    spawn.Start();
    spawn.state.fallController.ResetFall();
    for (int step = 0; step < 10; ++step)
        spawn.state.fallController.AdvanceStep();
    EXPECT_EQ(rows, 5);
}

TEST(Spawn, FollowsTheSeedOfTheEngine) {
    Game game(DravixData::CreateDefault(), 42);
    game.Advance(1);
    EXPECT_EQ(game.TakeEvents({"OnQueue"}), (Lines{"1 OnQueue S(0,0)North", "1 OnQueue J(0,0)North",
                                                   "1 OnQueue T(0,0)North", "1 OnQueue I(0,0)North"}));
}

} // namespace
} // namespace Quarrow::Vexa::Engine
