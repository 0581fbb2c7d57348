// The base of those parts of the runtime of which there is one at a time.
#pragma once

#include "base/Exception.h"

namespace Quarrow::Runtime {

/// Whoever makes a service owns it, mostly the Loop; everybody else finds it through Current. It ends with its owner,
/// so each test begins with a fresh runtime.
template <class T>
class Service {
public:
    Service(const Service&) = delete;
    Service& operator=(const Service&) = delete;

    static bool Exists() { return current != nullptr; }
    static T& Current() {
        if (!current)
            throw Exception("The runtime is not running");
        return static_cast<T&>(*current);
    }

protected:
    Service() {
        if (current)
            throw Exception("The runtime is running already");
        current = this;
    }
    ~Service() { current = nullptr; }

private:
    static inline Service* current = nullptr;
};

} // namespace Quarrow::Runtime
