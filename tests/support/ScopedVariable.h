// Sets an environment variable for the duration of a test.
#pragma once

#include <cstdlib>
#include <optional>
#include <string>

namespace Quarrow::Testing {

class ScopedVariable {
public:
    ScopedVariable(const char* name, const std::string& value) : name(name) {
        if (const char* old = std::getenv(name))
            before = old;
        setenv(name, value.c_str(), true);
    }
    ScopedVariable(const ScopedVariable&) = delete;
    ~ScopedVariable() { before ? setenv(name, before->c_str(), true) : unsetenv(name); }

private:
    const char* name;
    std::optional<std::string> before;
};

} // namespace Quarrow::Testing
