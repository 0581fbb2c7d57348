// Says who blocks the player's input, and for how long.
#pragma once

#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

enum class InputBlockerType { Unknown, App, Scene, Modal, Popup };

struct InputBlocker {
    /// The delay is in unscaled seconds from now.
    InputBlocker(InputBlockerType type, float delay) : inputBlockerType(type), delay(delay) {}

    bool HasElapsedDelay() const { return Runtime::Time::UnscaledNow() - timeCreated >= delay; }

    InputBlockerType inputBlockerType;
    double timeCreated = Runtime::Time::UnscaledNow();
    float delay;
};

} // namespace Quarrow::Vexa
