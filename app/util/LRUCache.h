// A set that keeps the items that were added last, with callbacks for an item that is added and one that is evicted.
#pragma once

#include "app/util/Containers.h"

#include <unordered_map>

namespace Quarrow::Vexa {

template <class T>
class LRUCache {
public:
    using Callback = std::function<void(const T&)>;
    static constexpr int DEFAULT_CAPACITY = 5;

    /// The callbacks may be empty. They run after the cache has changed, and not when it is destroyed.
    explicit LRUCache(int capacity = DEFAULT_CAPACITY, Callback cacheAction = {}, Callback uncacheAction = {})
        : capacity(capacity), cacheAction(std::move(cacheAction)), uncacheAction(std::move(uncacheAction)) {}
    LRUCache(LRUCache&&) = default;
    LRUCache& operator=(LRUCache&&) = default;

    /// An item that the cache holds already only moves to the front.
    void Add(T item) {
        if (capacity <= 0)
            return;
        if (!Contains(item) && std::ssize(list) >= capacity)
            EvictOldest();
        if (const auto held = dict.find(item); held != dict.end())
            return list.splice(list.begin(), list, held->second);
        dict.emplace(item, list.insert(list.begin(), item));
        if (cacheAction)
            cacheAction(item);
    }
    bool Contains(const T& item) const { return dict.contains(item); }

    int Capacity() const { return capacity; }
    /// Changes the capacity and evicts nothing.
    void SetCapacity(int value) { capacity = value; }
    /// Changes the capacity and evicts what no longer fits, the oldest item first.
    void ChangeCapacity(int newCapacity) {
        capacity = newCapacity;
        while (!list.empty() && std::ssize(list) > capacity)
            EvictOldest();
    }

    /// Iterates from the newest item to the oldest.
    auto begin() const { return list.begin(); }
    auto end() const { return list.end(); }

private:
    void EvictOldest() {
        const T item = std::move(list.back());
        list.pop_back();
        dict.erase(item);
        if (uncacheAction)
            uncacheAction(item);
    }

    int capacity;
    Callback cacheAction, uncacheAction;
    DoublyLinkedList<T> list;
    std::unordered_map<T, typename DoublyLinkedList<T>::iterator> dict;
};

} // namespace Quarrow::Vexa
