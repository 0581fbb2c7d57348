// A game for the tests: an engine whose events can be read as text.
#pragma once

#include "engine/driver/EventPrinter.h"

#include <sstream>
#include <string>
#include <vector>

namespace Quarrow::Vexa::Engine {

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

    /// The events since the last call, as `engine-run` prints them.
    std::vector<std::string> TakeEvents() {
        std::vector<std::string> lines;
        for (std::string line; std::getline(text, line);)
            lines.push_back(line);
        text = std::stringstream();
        return lines;
    }

private:
    std::stringstream text;
    EventPrinter printer;
};

} // namespace Quarrow::Vexa::Engine
