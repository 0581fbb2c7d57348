// Writes every event of an engine, and the state of the game at its end, as lines of text.
#pragma once

#include "engine/DravixEngine.h"

#include <ostream>
#include <string>
#include <string_view>

namespace Quarrow::Vexa::Engine {

/// Each line is the engine's step, the event's name and its arguments, which hold no blanks.
class EventPrinter : public Trackable {
public:
    struct Options {
        bool brief = false; // leaves out what every step raises
        bool full = false;  // writes the cells of the board in OnChangeBoard, not just their number
    };

    /// The engine must last as long as the printer is used.
    EventPrinter(DravixEngine& engine, std::ostream& output, Options options);

    void PrintEndState() const;

private:
    template <class... Args>
    void Print(std::string_view name, DravixEngineObservables::Observable<Args...>& event);

    DravixEngine& engine;
    std::ostream& output;
    std::int32_t clearedLines = 0;
};

} // namespace Quarrow::Vexa::Engine
