// A checked handle to an object that somebody else owns.
#pragma once

#include "base/Exception.h"
#include "base/Trackable.h"

#include <concepts>
#include <cstddef>
#include <memory>

namespace Quarrow {

class NoneException : public Exception {
public:
    using Exception::Exception;
};

/// A Ref reads as null once its target is destroyed, and throws when it is used then. Two handles are equal when they
/// were made for the same target, even after its destruction, so they can serve as keys.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target(target), life(target ? target->Life() : std::weak_ptr<const void>()) {}
    Ref(T& target) : Ref(&target) {}
    /// Refers to an interface or a member of the owner, and becomes null when the owner is destroyed.
    Ref(T* target, const Trackable& owner)
        : target(target), life(target ? owner.Life() : std::weak_ptr<const void>()) {}

    template <class Derived>
    requires std::convertible_to<Derived*, T*>
    Ref(const Ref<Derived>& other) : target(other.target), life(other.life) {}

    /// The target, or null. Callers must not keep the pointer.
    T* Get() const { return life.expired() ? nullptr : target; }
    explicit operator bool() const { return !life.expired(); }
    /// Whether the target has been destroyed. False if there never was a target.
    bool IsDestroyed() const { return target && life.expired(); }

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (life.expired())
            throw NoneException(target ? "An object was used after it was destroyed" : "A reference is not set");
        return *target;
    }

    /// Null when the target is of another type.
    template <class Other>
    Ref<Other> As() const {
        Ref<Other> other;
        if ((other.target = dynamic_cast<Other*>(Get())))
            other.life = life;
        return other;
    }

    friend bool operator==(const Ref& a, const Ref& b) {
        return a.target == b.target && !a.life.owner_before(b.life) && !b.life.owner_before(a.life);
    }
    friend bool operator==(const Ref& ref, std::nullptr_t) { return !ref; }
    std::size_t Hash() const { return std::hash<const void*>()(target); }

private:
    template <class>
    friend class Ref;

    T* target = nullptr;
    std::weak_ptr<const void> life;
};

} // namespace Quarrow

template <class T>
struct std::hash<Quarrow::Ref<T>> {
    std::size_t operator()(const Quarrow::Ref<T>& ref) const { return ref.Hash(); }
};
