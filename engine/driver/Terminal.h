// The terminal that the program was started from, taken over for a game.
#pragma once

#include "engine/driver/TextCanvas.h"

#include <string>

namespace Quarrow::Vexa::Engine {

/// The destructor gives the terminal its usual state back, and so does a signal that ends the program. Only one object
/// may exist at a time.
class Terminal {
public:
    struct Size {
        int width = 0;
        int height = 0;
    };

    /// Throws if the program's input or output is no terminal.
    Terminal();
    ~Terminal();
    Terminal(const Terminal&) = delete;

    Size GetSize() const;
    /// Returns what has been typed. Waits for it, but no longer than the given time.
    std::string Read(double seconds);
    void Show(TextCanvas picture);

private:
    TextCanvas shown;
};

} // namespace Quarrow::Vexa::Engine
