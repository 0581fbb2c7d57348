// The game's names for types of the standard library.
#pragma once

#include <functional>
#include <list>
#include <utility>

namespace Quarrow::Vexa {

/// An iterator serves as a node of the list.
template <class T>
using DoublyLinkedList = std::list<T>;

template <class TType1, class TType2>
using Pair = std::pair<TType1, TType2>;

/// Returns a negative number when the first value comes first, and 0 when they are equal.
template <class T>
using FunctionalComparer = std::function<int(const T&, const T&)>;

} // namespace Quarrow::Vexa
