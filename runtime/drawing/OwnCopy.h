// A copy of a shared resource for a single user.
#pragma once

#include <memory>

namespace Quarrow::Runtime {

/// The copy is made at the first use. It replaces its original until the user switches to another resource.
template <class T>
class OwnCopy {
public:
    /// Always returns the same object. The copy of null is a default T.
    T& Of(const std::shared_ptr<const T>& shared) {
        if (!copy)
            copy = std::make_unique<T>();
        if (original != shared)
            *copy = shared ? *shared : T();
        original = shared;
        return *copy;
    }
    const T* InPlaceOf(const T* shared) const { return copy && original.get() == shared ? copy.get() : shared; }

private:
    std::unique_ptr<T> copy;
    std::shared_ptr<const T> original;
};

} // namespace Quarrow::Runtime
