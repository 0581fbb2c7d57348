/*
 * Tests the counters and the logger of engine events by raising the events by hand. Each listener
 * is constructed on a CountedBus first, then the test raises a sequence through it and compares
 * the counts or lines that result. EventCounter has two groups, Base and Trials, that count while
 * they are enabled; LevelEventCounter and TrialsEventCounter hold several such counters and send
 * events to the one for the current level or gate.
 */
#include "engine/EventCounter.h"
#include "engine/EventLogger.h"

#include <gtest/gtest.h>

#include <array>
#include <deque>

namespace Quarrow::Vexa::Engine {
namespace {

using Lines = std::vector<std::string>;

/// A bus without an engine: the tests raise what they want to be counted.
class CountedBus {
    // Has to stand before events, because members are initialized in this order and events is
    // given the key.
    const DravixEngineObservables::Key* key = nullptr;

public:
    DravixEngineObservables events{key, DravixEngineOptions::None};

    // The event's argument types and those of the passed values are deduced apart, so a value need
    // not have the exact type. With one pack for both, a mismatch would not compile.
    template <class... Args, class... Values>
    void Raise(const DravixEngineObservables::Observable<Args...>& event, Values&&... values) {
        events.Raise(key, event, std::forward<Values>(values)...);
    }

    /// Ten cells a row, all of them or one of garbage.
    void ClearLines(const std::vector<std::int32_t>& normal, const std::vector<std::int32_t>& garbage = {}) {
        // A deque keeps its elements in place while it grows at the end, so the pointers in
        // cleared stay valid; a vector could move the cells. They live until this method returns,
        // so no listener may keep them.
        std::deque<Monomino> cells;
        std::vector<Monomino*> cleared;
        std::vector<std::int32_t> lines;
        const auto add = [&](std::int32_t y, TetrominoLetter letter) {
            lines.push_back(y);
            for (std::int32_t x = 0; x < GridWidth; ++x)
                cleared.push_back(&cells.emplace_back(Point2Int{x, y}, x == 3 ? letter : TetrominoLetter::I));
        };
        for (const std::int32_t y : normal)
            add(y, TetrominoLetter::T);
        for (const std::int32_t y : garbage)
            add(y, TetrominoLetter::G);
        Raise(events.OnClearLines, 0.25f, cleared, lines);
    }

    void CreateCells(const std::vector<TetrominoLetter>& letters) {
        std::deque<Monomino> cells;
        std::vector<Monomino*> created;
        for (const TetrominoLetter letter : letters)
            created.push_back(&cells.emplace_back(Point2Int{}, letter));
        // The reason is AddGarbage for U cells too, so a counter has to tell the kinds apart by
        // letter.
        Raise(events.OnCreateMonominos, 1.0f, CreateMonominoReason::AddGarbage, created);
    }
};

using enum TetrominoLetter;

TEST(EventCounter, CountsWhileItsGroupIsEnabled) {
    CountedBus bus;
    DravixEngineObservables& events = bus.events;
    EventCounter counter(events);
    const std::string zeros = counter.ToString();
    const TetrominoSetData pieces = CreateDefaultTetrominoSet();
    Tetromino piece(pieces.tetrominoDatas.front());
    // Nearly every count in the Base group gets a number of its own, 1 hard drop up to 10 turns
    // counterclockwise, so that a count in the wrong place shows.
    const auto play = [&] {
        bus.Raise(events.OnHardDropTetromino, 0.25f, piece, Point2Int{}, Point2Int{}, false);
        bus.ClearLines({0, 1});
        for (int i = 0; i < 3; ++i)
            bus.Raise(events.OnAchieveTSpin, TSpinType::TSpin, 0);
        for (int i = 0; i < 4; ++i)
            bus.Raise(events.OnAchieveTSpin, TSpinType::MiniTSpin, 0);
        for (int i = 0; i < 5; ++i)
            bus.Raise(events.OnCalculateBackToBackBonus, 400);
        int times = 6;
        for (auto* event : {&events.OnMoveDownTetromino, &events.OnMoveLeftTetromino, &events.OnMoveRightTetromino,
                            &events.OnRotateClockwiseTetromino, &events.OnRotateCounterClockwiseTetromino}) {
            for (int i = 0; i < times; ++i)
                bus.Raise(*event, piece);
            ++times;
        }
        bus.Raise(events.OnUpdateGateScore, 100, 20, 120, 100);
        bus.CreateCells({G, G, G, U});
        bus.Raise(events.OnUpdateGateProgress, 2.5f, 20.0f);
        bus.Raise(events.OnFinishGate, 2, 3, GatePenaltyType::GarbageWell, 4, false);
    };
    play();
    // Both groups start disabled, so a full round of events leaves the text as it was.
    EXPECT_EQ(counter.ToString(), zeros);

    counter.Base().enabled = true;
    play();
    EXPECT_EQ(counter.ToString(true, false), "Base:\nHardDropsCount: 1\nLinesClearedCount: 2\nTSpinsCount: 3\n"
                                             "MiniTSpinsCount: 4\nBackToBackCount: 5\nMoveTetrominoDownCount: 6\n"
                                             "MoveTetrominoLeftCount: 7\nMoveTetrominoRightCount: 8\n"
                                             "RotateTetrominoClockwiseCount: 9\n"
                                             "RotateTetrominoCounterClockwiseCount: 10\n");
    // The Trials part is the end of the full text, and it must still read as it did at the start.
    EXPECT_TRUE(zeros.ends_with(counter.ToString(false, true))) << "the other group stayed off";

    counter.Trials().enabled = true;
    // Sets the last known progress back to 0. The rounds before left it at 2.5, even with the
    // group off, and the same 2.5 again would add no time.
    bus.Raise(events.OnUpdateGateProgress, 0.0f, 20.0f);
    play();
    EXPECT_EQ(counter.ToString(false, true),
              "Trials:\nScore: 120\nNormalScore: 100\nFrenzyScore: 20\nGarbageRowsAddedCount: 4\n"
              "GarbageMonominosAddedCount: 3\nAliveSeconds: 2.5\nGateNumber: 2\n");
}

TEST(EventCounter, TellsClearsAndSpinsApart) {
    CountedBus bus;
    EventCounter counter(bus.events);
    counter.SetEnabled(true);
    const EventCounter::BaseEventCounter& base = counter.Base();
    // Garbage rows count toward the size of a clear: 3 normal rows and 1 of garbage are a clear of
    // four, counted in dravixCount, and 2 of garbage alone are a double.
    bus.ClearLines({5, 3, 2}, {0});
    bus.ClearLines({}, {1, 0});
    bus.ClearLines({9});
    bus.ClearLines({2, 1, 0});
    bus.ClearLines({7});
    EXPECT_EQ(base.lineClearsCount, 4 + 2 + 1 + 3 + 1);
    EXPECT_EQ(base.normalLinesClearedCount, 3 + 1 + 3 + 1);
    EXPECT_EQ(base.garbageLinesClearedCount, 1 + 2);
    EXPECT_EQ(
        (std::array{base.singleLineClearCount, base.doubleLineClearCount, base.tripleLineClearCount, base.dravixCount}),
        (std::array{2, 1, 1, 1}));

    // A spin that clears no row goes into the total alone, so 7 spins split into 3 singles, 2
    // doubles and 1 triple. Likewise 1 of the 3 mini spins is a single.
    for (const std::int32_t lines : {0, 1, 1, 1, 2, 2, 3})
        bus.Raise(bus.events.OnAchieveTSpin, TSpinType::TSpin, lines);
    for (const std::int32_t lines : {0, 1, 2})
        bus.Raise(bus.events.OnAchieveTSpin, TSpinType::MiniTSpin, lines);
    EXPECT_EQ((std::array{base.tSpinsCount, base.tSpinSinglesCount, base.tSpinDoublesCount, base.tSpinTriplesCount,
                          base.miniTSpinsCount, base.miniTSpinSinglesCount}),
              (std::array{7, 3, 2, 1, 3, 1}));
}

TEST(EventCounter, TellsPenaltiesApart) {
    CountedBus bus;
    EventCounter counter(bus.events);
    counter.SetEnabled(true);
    const EventCounter::TrialEventCounter& trials = counter.Trials();
    using enum GatePenaltyType;
    // Rows grow tenfold with each gate, so a sum shows which penalties went into it: 11 is 1 + 10
    // from the two garbage kinds, 100 the unremovable one. The 1000 that come with NoPenalty must
    // appear nowhere.
    std::int32_t gate = 0, rows = 1;
    for (const GatePenaltyType type : {GarbageRandom, GarbageWell, GarbageUnremovable, NoPenalty}) {
        bus.Raise(bus.events.OnFinishGate, ++gate, 4, type, rows, false);
        rows *= 10;
    }
    bus.CreateCells({U, U, G});
    EXPECT_EQ(trials.gateNumber, 4);
    EXPECT_EQ(trials.garbageRowsAddedCount, 11);
    EXPECT_EQ(trials.unremovableRowsAddedCount, 100);
    EXPECT_EQ(trials.garbageMonominosAddedCount, 1);
    EXPECT_EQ(trials.unremovableMonominosAddedCount, 2);
}

TEST(EventCounter, AddsUpTheTimeOfAllGates) {
    CountedBus bus;
    EventCounter counter(bus.events);
    const auto advance = [&](std::initializer_list<float> progress) {
        for (const float seconds : progress)
            bus.Raise(bus.events.OnUpdateGateProgress, seconds, 20.0f);
    };
    // The group is still off, so these add no time, but the 1.0 is remembered as the point to
    // count on from.
    advance({0.5f, 1.0f});
    counter.Trials().enabled = true;
    // Adds 0.5 for 1.0 to 1.5 and 0.5 for 1.5 to 2.0. Progress that falls back to 0.5 means a new
    // gate and adds its full 0.5, and the last step adds 0.5 more, together 2.0.
    advance({1.5f, 2.0f, 0.5f, 1.0f});
    EXPECT_EQ(counter.Trials().aliveSeconds, 2.0f);
}

/// One hard drop.
void Drop(CountedBus& bus) {
    static const TetrominoSetData pieces = CreateDefaultTetrominoSet();
    Tetromino piece(pieces.tetrominoDatas.front());
    bus.Raise(bus.events.OnHardDropTetromino, 0.25f, piece, Point2Int{}, Point2Int{}, false);
}

TEST(EventCounter, MayCountEachLevelForItself) {
    CountedBus bus;
    // Has counters for levels 2 to 4. The drops at levels 1 and 5 belong to none of them; if level
    // 3 kept counting after the change to 5, it would show 8.
    LevelEventCounter counters(bus.events, 2, 4);
    // The range from 2 to 1 is empty. This counter hears the same events and must get through them
    // without anything to count in.
    const LevelEventCounter none(bus.events, 2, 1);
    for (const std::int32_t level : {1, 2, 3, 5}) {
        bus.Raise(bus.events.OnChangeLevel, level, 60);
        for (int i = 0; i < level; ++i)
            Drop(bus);
    }
    EXPECT_EQ(counters.GetCounterByLevel(2).Base().hardDropsCount, 2);
    EXPECT_EQ(counters.GetCounterByLevel(3).Base().hardDropsCount, 3);
    EXPECT_EQ(counters.GetCounterByLevel(4).Base().hardDropsCount, 0);
}

TEST(EventCounter, MayCountEachGateForItself) {
    CountedBus bus;
    TrialsEventCounter counters(bus.events, 3);
    for (const std::int32_t gate : {1, 2, 3}) {
        // Falls before the first gate or after the end of the previous one. If a counter stayed on
        // past its gate, gate 1 would show 2 drops instead of 1.
        Drop(bus); // between two gates
        bus.Raise(bus.events.OnStartGate, gate, 3, 1, 1000, 20.0f);
        for (int i = 0; i < gate; ++i)
            Drop(bus);
        bus.Raise(bus.events.OnFinishGate, gate, 3, GatePenaltyType::GarbageWell, 10 * gate, false);
    }
    for (const std::int32_t gate : {1, 2, 3}) {
        EventCounter& counter = counters.GetCounterByGateNumber(gate);
        EXPECT_EQ(counter.Base().hardDropsCount, gate);
        EXPECT_EQ(counter.Trials().garbageRowsAddedCount, 10 * gate) << "the gate's end belongs to it";
    }
}

TEST(EventCounter, IgnoresGatesWithoutACounter) {
    CountedBus bus;
    TrialsEventCounter counters(bus.events, 1);
    for (const std::int32_t gate : {1, 2}) {
        bus.Raise(bus.events.OnStartGate, gate, 2, 1, 1000, 20.0f);
        Drop(bus);
        // Gate 2 has no counter. Its end must not throw, and its drop must not be added to gate 1.
        EXPECT_NO_THROW(bus.Raise(bus.events.OnFinishGate, gate, 2, GatePenaltyType::NoPenalty, 0, false));
    }
    EXPECT_EQ(counters.GetCounterByGateNumber(1).Base().hardDropsCount, 1);
}

TEST(EventLogger, WritesWhatItsSetsAskFor) {
    using enum EventLoggerSet;
    // The parts are listed as they were raised and are not added up: they come to 4400 here, while
    // the entry says 1900. The second line has none of the first one's parts, so the list must be
    // emptied after each score update.
    const std::string score = "[7] 5000 (+1900) (b(800) + btb(400) + acbtb(3200))";
    const std::string single = "[7] 5100 (+100) (b(100) + c(50) + ac(800))";
    struct Case {
        EventLoggerSet sets;
        Lines lines;
    };
    // With several sets the lines follow the order of the events, not that of the flags: the board
    // change comes before the game over.
    for (const Case& log : std::vector<Case>{
             {None, {}},
             {Score, {score, single}},
             {GameOver, {"[7] BlockOut"}},
             {ChangeBoard, {"[7] ClearLines: 2"}},
             {Score | GameOver | ChangeBoard, {score, single, "[7] ClearLines: 2", "[7] BlockOut"}},
         }) {
        CountedBus bus;
        DravixEngineObservables& events = bus.events;
        Lines lines;
        const EventLogger logger(events, [&](const std::string& line) { lines.push_back(line); }, log.sets);
        // Sets the number in brackets that begins the lines after it.
        bus.Raise(events.OnAdvanceStep, 7);
        bus.Raise(events.OnCalculateBaseScore, 800);
        bus.Raise(events.OnCalculateBackToBackBonus, 400);
        bus.Raise(events.OnCalculateAllClearBackToBackBonus, 3200);
        bus.Raise(events.OnUpdateScore, ScoreEntry{.entryScore = 1900, .totalScore = 5000});
        bus.Raise(events.OnCalculateBaseScore, 100);
        bus.Raise(events.OnCalculateComboScore, 50);
        bus.Raise(events.OnCalculateAllClearBonus, 800);
        bus.Raise(events.OnUpdateScore, ScoreEntry{.entryScore = 100, .totalScore = 5100});
        // Two null pointers are enough, because the line tells the number of cells and must not
        // look into them.
        std::array<Monomino*, 2> board{};
        bus.Raise(events.OnChangeBoard, ChangeBoardReason::ClearLines, board);
        bus.Raise(events.OnGameOver, GameOverReason::BlockOut);
        EXPECT_EQ(lines, log.lines);
    }
}

} // namespace
} // namespace Quarrow::Vexa::Engine
