// The terminal that the program was started from, taken over for a game.
#pragma once

#include "engine/driver/TextCanvas.h"

#include <string>

namespace Quarrow::Vexa::Engine {

/// Its usual state comes back at the end of the object, and also when a signal ends the program. There may be one
/// object at a time.
class Terminal {
public:
    struct Size {
        int width = 0;
        int height = 0;
    };

    /// Throws when the program's input or output is no terminal.
    Terminal();
    ~Terminal();
    Terminal(const Terminal&) = delete;

    Size GetSize() const;
    /// What has been typed; waits for it, but no longer than the given time.
    std::string Read(double seconds);
    void Show(TextCanvas picture);

private:
    TextCanvas shown;
};

} // namespace Quarrow::Vexa::Engine
