// Small operations on queues, lists and maps: the standard library's and the records'.
#pragma once

#include "app/Names.h"
#include "runtime/core/Random.h"

#include <array>
#include <queue>
#include <span>
#include <stdexcept>
#include <vector>

namespace Quarrow::Vexa {

/// Takes the first items out of the queue, `max` at most.
template <class T>
std::vector<T> DequeuWithMaxToList(std::queue<T>& queue, int max) {
    std::vector<T> taken;
    for (; !queue.empty() && std::ssize(taken) < max; queue.pop())
        taken.push_back(std::move(queue.front()));
    return taken;
}

template <class T>
std::array<T, 1> Yield(T item) {
    return {std::move(item)};
}

template <class Array>
auto Copy(const Array& array) {
    return std::vector(std::begin(array), std::end(array));
}

/// Throws for an empty list.
template <class List>
const auto& RandomItem(const List& list) {
    if (std::empty(list))
        throw std::out_of_range("There is nothing to choose from");
    return *std::next(std::begin(list), Random::Range(0, int(std::size(list))));
}

/// Throws for an empty map.
template <class Map>
const typename Map::mapped_type& RandomValue(const Map& map) {
    return RandomItem(map).second;
}

template <class Map>
std::vector<typename Map::key_type> KeyArray(const Map& map) {
    std::vector<typename Map::key_type> keys;
    for (const auto& entry : map)
        keys.push_back(entry.first);
    return keys;
}

template <class Map, class Key>
typename Map::mapped_type GetOrDefault(const Map& map, const Key& key, typename Map::mapped_type fallback = {}) {
    const auto found = map.find(key);
    return found == map.end() ? fallback : found->second;
}

} // namespace Quarrow::Vexa
