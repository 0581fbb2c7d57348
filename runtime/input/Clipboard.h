// Where text is copied to and pasted from.
#pragma once

#include <string>

namespace Quarrow::Runtime {

/// This class keeps the text inside the game. The window has one of its own, which shares the text with other programs.
class Clipboard {
public:
    virtual ~Clipboard() = default;
    virtual std::string Read() const { return kept; }
    virtual void Write(const std::string& text) { kept = text; }

private:
    std::string kept;
};

} // namespace Quarrow::Runtime
