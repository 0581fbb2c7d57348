// The game's names for what the standard library has.
#pragma once

#include <functional>
#include <list>
#include <utility>

namespace Quarrow::Vexa {

/// Its nodes are its iterators.
template <class T>
using DoublyLinkedList = std::list<T>;

template <class TType1, class TType2>
using Pair = std::pair<TType1, TType2>;

/// Negative when the first comes first, 0 for equals.
template <class T>
using FunctionalComparer = std::function<int(const T&, const T&)>;

} // namespace Quarrow::Vexa
