// One user's copy of a shared resource.
#pragma once

#include <memory>

namespace Quarrow::Runtime {

/// Made when it is first asked for. It stands in for its original until the user takes another one.
template <class T>
class OwnCopy {
public:
    /// Always the same object. The copy of none is a plain T.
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
