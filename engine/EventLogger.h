// Writes lines about score, board and the end of a game, for diagnostics.
#pragma once

#include "engine/DravixEngineObservables.h"

#include <functional>
#include <string>

namespace Quarrow::Vexa::Engine {

// Each value is a bit of its own, so sets can be combined: Score | ChangeBoard is 2 + 8 = 10.
enum class EventLoggerSet : std::int32_t { None = 1, Score = 2, GameOver = 4, ChangeBoard = 8 };
constexpr EventLoggerSet operator|(EventLoggerSet a, EventLoggerSet b) {
    return static_cast<EventLoggerSet>(static_cast<std::int32_t>(a) | static_cast<std::int32_t>(b));
}

class EventLogger : public Trackable {
public:
    using Logger = std::function<void(const std::string& line)>;

    EventLogger(DravixEngineObservables& observables, Logger logger, EventLoggerSet logSets);

private:
    void LogScore(DravixEngineObservables& observables);
    void Log(const std::string& text) { logger("[" + std::to_string(step) + "] " + text); }

    Logger logger;
    // The last value from OnAdvanceStep, or 0 before the first one.
    std::int32_t step = 0;
    // The terms of the score being calculated, such as b(800) + btb(400).
    std::string scoreParts;
};

} // namespace Quarrow::Vexa::Engine
