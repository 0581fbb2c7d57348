// Where text is copied to and pasted from.
#pragma once

#include <string>

namespace Quarrow::Runtime {

/// This one keeps the text to itself; the window's shares it with other programs.
class Clipboard {
public:
    virtual ~Clipboard() = default;
    virtual std::string Read() const { return kept; }
    virtual void Write(const std::string& text) { kept = text; }

private:
    std::string kept;
};

} // namespace Quarrow::Runtime
