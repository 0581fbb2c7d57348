// Plays the local player's board from the keyboard.
#pragma once

#include "engine/BattleEngine.h"
#include "engine/driver/KeyDecoder.h"

namespace Quarrow::Vexa::Engine {

/// Times are seconds of one clock.
class EditorInput {
public:
    void HandleKey(const KeyEvent& event, double time);
    /// Once a frame: applies what the keys have asked for since the last frame, each input once at most.
    void ParseEditorInput(BattleEngine& battleEngine, double time);

private:
    DravixEventType asked{};
    double softDropEnd = 0;
    bool isSoftDropping = false;
};

} // namespace Quarrow::Vexa::Engine
