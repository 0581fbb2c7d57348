// Events with any number of handlers: the one way in which the parts of the system tell each other that something
// happened.
#pragma once

#include "base/Trackable.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <type_traits>
#include <vector>

namespace Quarrow {

/// Identifies a registered callback, so that it can be removed.
enum class Subscription : std::uint64_t { None = 0 };

/// Handlers run synchronously, in the order in which they subscribed; the same handler added twice runs twice.
///
/// Adding and removing replace the handler list as a whole, so a raise in progress keeps the list it started with: a
/// handler removed during a raise still runs in that raise. A handler whose owner is gone never runs. An exception of a
/// handler leaves the raise at once. An event must outlive its raises.
///
/// Only one thread at a time may raise an event. Handlers may be added and removed from any thread.
template <class... Args>
class Event {
public:
    using Callback = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    /// Subscribes a member function of the owner, for as long as the owner lives.
    template <class Owner, class Method>
    requires std::is_member_function_pointer_v<Method>
    void Add(Owner* owner, Method method) {
        Append({Bound<Owner, Method>{owner, method}, owner->Life(), true, Subscription::None});
    }

    /// Subscribes any callable, for as long as the owner lives.
    Subscription Add(const Trackable* owner, Callback callback) {
        return Append({std::move(callback), owner->Life(), true, NextSubscription()});
    }

    /// Subscribes any callable, for as long as the event lives.
    Subscription Add(Callback callback) { return Append({std::move(callback), {}, false, NextSubscription()}); }

    /// Removes the last registration of this member function for this owner, if there is one.
    template <class Owner, class Method>
    requires std::is_member_function_pointer_v<Method>
    void Remove(Owner* owner, Method method) {
        RemoveLast([&](const Handler& handler) {
            const auto* bound = handler.callback.template target<Bound<Owner, Method>>();
            return bound && bound->owner == owner && bound->method == method;
        });
    }

    void Remove(Subscription subscription) {
        RemoveLast([&](const Handler& handler) {
            return handler.subscription == subscription && subscription != Subscription::None;
        });
    }

    /// Drops every subscriber.
    void Clear() {
        Change([](Handlers& handlers) { handlers.clear(); });
    }

    bool IsEmpty() const { return current.load(std::memory_order_relaxed) == nullptr; }

    /// Raises the event.
    void operator()(Args... args) const {
        if (IsEmpty())
            return;
        const Raise raise(*this);
        const Handlers* handlers = current.load();
        if (!handlers)
            return;
        for (const Handler& handler : *handlers)
            if (handler.IsAlive())
                handler.callback(args...);
    }

private:
    template <class Owner, class Method>
    struct Bound {
        Owner* owner;
        Method method;
        void operator()(Args... args) const { (owner->*method)(args...); }
    };

    struct Handler {
        Callback callback;
        std::weak_ptr<const void> life;
        bool hasOwner;
        Subscription subscription;

        bool IsAlive() const { return !hasOwner || !life.expired(); }
    };
    using Handlers = std::vector<Handler>;

    /// Counts the raises in progress, which may be nested. Until the last of them ends, replaced lists are kept.
    struct Raise {
        explicit Raise(const Event& event) : event(event) { event.raises.store(Count() + 1); }
        ~Raise() {
            event.raises.store(Count() - 1, std::memory_order_release);
            if (event.keepsReplaced.load(std::memory_order_relaxed))
                event.FreeReplaced();
        }
        Raise(const Raise&) = delete;
        int Count() const { return event.raises.load(std::memory_order_relaxed); }
        const Event& event;
    };

    static Subscription NextSubscription() {
        static std::atomic<std::uint64_t> last{0};
        return Subscription{++last};
    }

    Subscription Append(Handler handler) {
        const Subscription subscription = handler.subscription;
        Change([&](Handlers& handlers) { handlers.push_back(std::move(handler)); });
        return subscription;
    }

    template <class Matches>
    void RemoveLast(Matches matches) {
        Change([&](Handlers& handlers) {
            const auto found = std::find_if(handlers.rbegin(), handlers.rend(), matches);
            if (found != handlers.rend())
                handlers.erase(std::next(found).base());
        });
    }

    /// Edits a copy of the list, without the handlers whose owner is gone, and puts it in the place of the old one.
    template <class Edit>
    void Change(Edit edit) {
        std::unique_lock lock(changing);
        auto handlers = std::make_unique<Handlers>();
        if (const Handlers* old = current.load())
            std::copy_if(old->begin(), old->end(), std::back_inserter(*handlers),
                         [](const Handler& handler) { return handler.IsAlive(); });
        edit(*handlers);

        lists.push_back(std::move(handlers));
        current.store(lists.back()->empty() ? nullptr : lists.back().get());
        lock.unlock();
        FreeReplaced();
    }

    /// Frees the replaced lists. During a raise it does nothing, and the end of the raise frees them.
    void FreeReplaced() const {
        std::vector<std::unique_ptr<const Handlers>> replaced; // freed without the lock: handlers may own anything
        std::lock_guard lock(changing);
        keepsReplaced = raises.load() != 0;
        if (keepsReplaced)
            return;
        replaced.swap(lists);
        lists.push_back(std::move(replaced.back()));
        replaced.pop_back();
    }

    std::atomic<const Handlers*> current{nullptr};
    mutable std::atomic<int> raises{0};
    mutable std::atomic<bool> keepsReplaced{false};
    mutable std::mutex changing; // held while the list is replaced, never while handlers run
    /// The current list comes last. The lists before it were replaced, but a raise may still read them.
    mutable std::vector<std::unique_ptr<const Handlers>> lists;
};

} // namespace Quarrow
