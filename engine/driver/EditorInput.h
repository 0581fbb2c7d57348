// Plays the local player's board from the keyboard.
#pragma once

#include "engine/BattleEngine.h"
#include "engine/driver/KeyDecoder.h"

namespace Quarrow::Vexa::Engine {

/// Times are in seconds, from the same clock.
class EditorInput {
public:
    void HandleKey(const KeyEvent& event, double time);
    /// Called once a frame. Applies what the keys have asked for since the last frame, each input once at most.
    void ParseEditorInput(BattleEngine& battleEngine, double time);

private:
    DravixEventType asked{};
    double softDropEnd = 0;
    bool isSoftDropping = false;
};

} // namespace Quarrow::Vexa::Engine
