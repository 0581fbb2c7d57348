// Writes down how an engine's game goes, so that the game can be compared with its replay on a server.
#pragma once

#include "engine/DravixEngine.h"
#include "runtime/format/Format.h"

namespace Quarrow::Testing {

class GameRecord : public Trackable {
public:
    explicit GameRecord(Vexa::Engine::DravixEngine& engine) {
        Vexa::Engine::DravixEngineObservables& bus = engine.Observables();
        bus.OnApplyDravixEvent.Add(
            this, [this, &engine](const Vexa::Engine::DravixEvent& input) { Note(ToString(input.type), engine); });
        bus.OnFinishGate.Add(this, [this, &engine](auto&&...) { Note("a gate's end", engine); });
        bus.OnGameOver.Add(this, [this, &engine](auto) { Note("the end", engine); });
    }

    /// Each input, the end of each gate, and the end, with the step, the score and the board at that moment.
    std::vector<std::string> moments;

private:
    void Note(std::string_view what, const Vexa::Engine::DravixEngine& engine) {
        moments.push_back(Runtime::Format("{0} at step {1}, score {2}, board\n{3}", std::string(what), engine.Step(),
                                          engine.CurrentScore(), engine.GetBoardAsString()));
    }
};

} // namespace Quarrow::Testing
