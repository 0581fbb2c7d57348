// A game for the tests: an engine whose events can be read as text.
#pragma once

#include "engine/driver/EventPrinter.h"
#include "engine/driver/Script.h"

#include <algorithm>
#include <cstdlib>
#include <initializer_list>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Vexa::Engine {

using Lines = std::vector<std::string>;

class Game {
public:
    explicit Game(DravixData rules = DravixData::CreateDefault(), std::int32_t seed = 42,
                  DravixEngineOptions options = DravixEngineOptions::SafeMode, EventPrinter::Options print = {})
        : engine(std::make_shared<const DravixData>(std::move(rules)), seed, options), printer(engine, text, print) {}

    DravixEngine engine;

    void Advance(int steps) {
        for (int i = 0; i < steps; ++i)
            engine.AdvanceStep();
    }

    void Apply(std::initializer_list<DravixEventType> inputs) {
        for (const DravixEventType input : inputs)
            engine.ApplyEvent(input);
    }

    /// Moves the falling piece so many columns to the right, or to the left.
    void Shift(int columns) {
        for (int i = 0; i < std::abs(columns); ++i)
            engine.ApplyEvent(columns < 0 ? DravixEventType::MoveLeft : DravixEventType::MoveRight);
    }

    /// Turns the falling piece clockwise, shifts it, drops it, and waits for the next one.
    void Drop(int columns, int turns = 0) {
        for (int i = 0; i < turns; ++i)
            engine.ApplyEvent(DravixEventType::RotateClockwise);
        Shift(columns);
        engine.ApplyEvent(DravixEventType::HardDrop);
        Advance(engine.Data().nextTetrominoSteps);
    }

    /// The events since the last call, as `engine-run` prints them: those of the given names, or all.
    Lines TakeEvents(std::initializer_list<std::string_view> names = {}) {
        Lines lines;
        for (std::string line; std::getline(text, line);) {
            std::istringstream words(line);
            std::string step, name;
            words >> step >> name;
            if (names.size() == 0 || std::find(names.begin(), names.end(), name) != names.end())
                lines.push_back(line);
        }
        text = std::stringstream();
        return lines;
    }

private:
    std::stringstream text;
    EventPrinter printer;
};

inline Script ReadScript(const std::string& text) {
    std::istringstream lines(text);
    return Script::Read(lines);
}

/// Plays a script to its end and gives the events of these names, or all.
inline Lines Play(const std::string& text, std::initializer_list<std::string_view> names = {}) {
    const Script script = ReadScript(text);
    Game game(script.rules, script.seed);
    script.Play(game.engine);
    return game.TakeEvents(names);
}

/// The first free column of a row, or the board's width when there is none.
inline int FindHole(const DravixEngine& engine, int row) {
    const Monominos board = engine.GetBoardMonominos();
    int column = 0;
    while (std::any_of(board.begin(), board.end(),
                       [&](const Monomino* mino) { return mino->Point() == Point2Int{column, row}; }))
        ++column;
    return column;
}

/// Rules whose pieces are all upright bars of four cells: ten side by side clear four rows.
inline DravixData BarsOnly(DravixData rules = DravixData::CreateDefault()) {
    for (TetrominoData& piece : rules.tetrominoSet.tetrominoDatas)
        piece.monominosPoints = {{0, 0}, {0, 1}, {0, 2}, {0, 3}};
    return rules;
}

} // namespace Quarrow::Vexa::Engine
