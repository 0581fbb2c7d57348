/*
 * Subscribes to the engine's events and writes a line of text at the moment when one is raised.
 * The constructor decides by the options what to subscribe to, Print ties an observable to its
 * name, and the overloads of Write turn each argument into one word, so that a line can be split
 * at its blanks. The printer keeps just a count of cleared lines, which PrintEndState adds to what
 * it reads from the engine at the end.
 */
#include "engine/driver/EventPrinter.h"

#include <algorithm>
#include <cstdio>
#include <vector>

namespace Quarrow::Vexa::Engine {

namespace {

// One writer for each type of argument

std::string Write(std::int32_t value) {
    return std::to_string(value);
}
std::string Write(bool value) {
    return value ? "true" : "false";
}
std::string Write(Point2Int point) {
    return Write(point.x) + "," + Write(point.y);
}

std::string Write(float value) {
    char text[32];
    // Nine significant digits are enough to read back the same float: 0.1f is written as
    // 0.100000001, while 0.5f stays 0.5.
    std::snprintf(text, sizeof text, "%.9g", static_cast<double>(value));
    return text;
}

template <class Enumeration>
requires std::is_enum_v<Enumeration>
std::string Write(Enumeration value) {
    return NameOf(value);
}

std::string Write(const Tetromino& tetromino) {
    return NameOf(tetromino.Letter()) + "(" + Write(tetromino.Point()) + ")" + NameOf(tetromino.Facing());
}

std::string Write(const Monomino& monomino) {
    return Write(monomino.Point()) + ":" + NameOf(monomino.Letter());
}

std::string Write(const DravixEvent& dravixEvent) {
    std::string names = ToString(dravixEvent.type);
    // The names of combined inputs can contain blanks, which would split the argument in two.
    std::erase(names, ' ');
    return names + "," + Write(dravixEvent.step);
}

std::string Write(const ScoreEntry& entry) {
    std::string text = NameOf(entry.eventType);
    // The order of these fields is the order in the output. A braced list needs them all to be of
    // one type.
    for (const std::int32_t value :
         {entry.baseScore, entry.backToBackBonusScore, entry.allClearBonusScore, entry.clearedNormalLines,
          entry.clearedGarbageLines, entry.modScore, entry.entryScore, entry.totalScore})
        text += "," + Write(value);
    return text;
}

std::string Write(const CaughtException& exception) {
    std::string text = exception.message;
    std::replace(text.begin(), text.end(), ' ', '_');
    return text;
}

// Must stand below the writers above: for plain numbers, the call inside finds just the overloads
// declared before it. An argument has to be a span already, because a template doesn't convert a
// vector to one.
template <class Item>
std::string Write(std::span<Item> items) {
    std::string text;
    for (const auto& item : items) {
        text += text.empty() ? "" : ";";
        // Lists of pointers, such as the board's minos, are written by what they point to, not by
        // address.
        if constexpr (std::is_pointer_v<Item>)
            text += Write(*item);
        else
            text += Write(item);
    }
    return text.empty() ? "-" : text;
}

} // namespace

template <class... Args>
void EventPrinter::Print(std::string_view name, DravixEngineObservables::Observable<Args...>& event) {
    // The name is a view, so its text must last as long as the subscription, as a literal does.
    // The arguments are written during the call, and no span is kept after it.
    event.Add(this, [this, name](Args... args) {
        // The step is read when the event is raised, not when the printer subscribes.
        output << engine.Step() << ' ' << name;
        ((output << ' ' << Write(args)), ...);
        output << '\n';
    });
}

EventPrinter::EventPrinter(DravixEngine& engine, std::ostream& output, Options options)
    : engine(engine), output(output) {
    DravixEngineObservables& bus = engine.Observables();
    // Counts separately from the printed OnClearLines below and under all options. Lines cleared
    // before the printer was made aren't included.
    bus.OnClearLines.Add(this, [this](float, Monominos, std::span<const std::int32_t> lines) {
        clearedLines += static_cast<std::int32_t>(lines.size());
    });

    if (!options.brief) {
        Print("OnAdvanceStep", bus.OnAdvanceStep);
        Print("OnEndProcessing", bus.OnEndProcessing);
        Print("OnUpdateGateProgress", bus.OnUpdateGateProgress);
    }
    // Both branches write the reason first. The shorter form then gives the number of minos in
    // place of their cells.
    if (options.full)
        Print("OnChangeBoard", bus.OnChangeBoard);
    else
        bus.OnChangeBoard.Add(this, [this](ChangeBoardReason reason, Monominos board) {
            // The constructor's parameters hide the members of the same names and aren't captured,
            // so the members need this.
            this->output << this->engine.Step() << " OnChangeBoard " << Write(reason) << ' ' << board.size() << '\n';
        });

    // These don't depend on the options. The order here has no effect on the order of the lines,
    // which follows the engine. A new observable needs its own call to show up in the output.
    Print("OnApplyDravixEvent", bus.OnApplyDravixEvent);
    Print("OnGameOver", bus.OnGameOver);
    Print("OnChangeLevel", bus.OnChangeLevel);
    Print("OnSpawnTetromino", bus.OnSpawnTetromino);
    Print("OnDespawnTetromino", bus.OnDespawnTetromino);
    Print("OnDestroyTetromino", bus.OnDestroyTetromino);
    Print("OnUpdateTetromino", bus.OnUpdateTetromino);
    Print("OnMoveLeftTetromino", bus.OnMoveLeftTetromino);
    Print("OnMoveRightTetromino", bus.OnMoveRightTetromino);
    Print("OnMoveDownTetromino", bus.OnMoveDownTetromino);
    Print("OnRotateClockwiseTetromino", bus.OnRotateClockwiseTetromino);
    Print("OnRotateCounterClockwiseTetromino", bus.OnRotateCounterClockwiseTetromino);
    Print("OnCantMoveHorizontally", bus.OnCantMoveHorizontally);
    Print("OnCantRotate", bus.OnCantRotate);
    Print("OnFallStep", bus.OnFallStep);
    Print("OnHardDropTetromino", bus.OnHardDropTetromino);
    Print("OnLockTetromino", bus.OnLockTetromino);
    Print("OnClearAllMonominos", bus.OnClearAllMonominos);
    Print("OnQueue", bus.OnQueue);
    Print("OnDequeue", bus.OnDequeue);
    Print("OnQueueUpdate", bus.OnQueueUpdate);
    Print("OnHold", bus.OnHold);
    Print("OnReturnHeld", bus.OnReturnHeld);
    Print("OnClearLines", bus.OnClearLines);
    Print("OnMoveDownMonominos", bus.OnMoveDownMonominos);
    Print("OnMoveUpMonominos", bus.OnMoveUpMonominos);
    Print("OnCreateMonominos", bus.OnCreateMonominos);
    Print("OnStartGate", bus.OnStartGate);
    Print("OnUpdateGateScore", bus.OnUpdateGateScore);
    Print("OnUpdateGatePenaltyMilestone", bus.OnUpdateGatePenaltyMilestone);
    Print("OnFinishGate", bus.OnFinishGate);
    Print("OnStartGateTransition", bus.OnStartGateTransition);
    Print("OnEndGateTransition", bus.OnEndGateTransition);
    Print("OnStartVantorTransition", bus.OnStartVantorTransition);
    Print("OnEndVantorTransition", bus.OnEndVantorTransition);
    Print("OnAchieveTSpin", bus.OnAchieveTSpin);
    Print("OnCalculateBaseScore", bus.OnCalculateBaseScore);
    Print("OnCalculateBackToBackBonus", bus.OnCalculateBackToBackBonus);
    Print("OnCalculateComboScore", bus.OnCalculateComboScore);
    Print("OnCalculateAllClearBackToBackBonus", bus.OnCalculateAllClearBackToBackBonus);
    Print("OnCalculateAllClearBonus", bus.OnCalculateAllClearBonus);
    Print("OnUpdateScore", bus.OnUpdateScore);
    Print("OnStartLockPhase", bus.OnStartLockPhase);
    Print("OnEndLockPhase", bus.OnEndLockPhase);
    Print("OnGameOverStateNotification", bus.OnGameOverStateNotification);
    Print("OnProcessingLockNotification", bus.OnProcessingLockNotification);
    Print("OnCaptureException", bus.OnCaptureException);
}

void EventPrinter::PrintEndState() const {
    std::vector<std::string> rows;
    for (const Monomino* mino : engine.GetBoardMonominos()) {
        const Point2Int point = mino->Point();
        // Has to come before the casts below, where a negative coordinate would turn into a huge
        // index.
        if (mino->destructedMark || !IsInsideGrid(point))
            continue;
        const auto row = static_cast<std::size_t>(point.y);
        // Rows are added up to the highest mino: a first one at y 3 creates rows 0 to 3, filled
        // with dots. Minos can thus come in any order.
        if (rows.size() <= row)
            rows.resize(row + 1, std::string(GridWidth, '.'));
        rows[row][static_cast<std::size_t>(point.x)] = NameOf(mino->Letter()).front();
    }
    output << "board\n";
    // Goes from the top row down. The test comes before the decrement, so the unsigned index ends
    // at 0 without wrapping, and an empty board writes no rows. The extra blank aligns the numbers
    // below 10 with those of two digits.
    for (std::size_t row = rows.size(); row-- > 0;)
        output << (row < 10 ? " " : "") << row << ' ' << rows[row] << '\n';
    output << "score " << engine.CurrentScore() << "\nlevel " << engine.CurrentLevel() << "\nlines " << clearedLines
           << "\nphase " << NameOf(engine.CurrentPhase()) << '\n';
}

} // namespace Quarrow::Vexa::Engine
