// The base of objects whose destruction others can notice.
#pragma once

#include <memory>

namespace Quarrow {

/// Subscriptions to events belong to a Trackable and end with it.
class Trackable {
public:
    /// Expires when the object is destroyed.
    std::weak_ptr<const void> Life() const { return life; }

protected:
    Trackable() = default;
    Trackable(const Trackable&) {}
    Trackable& operator=(const Trackable&) { return *this; }
    ~Trackable() = default;

private:
    std::shared_ptr<const void> life = std::make_shared<const char>();
};

} // namespace Quarrow
