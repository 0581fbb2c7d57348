// The types of a record's fields. Numbers are plain members, or std::optional when the field is optional; records are
// std::optional; texts and containers are the types below.
#pragma once

#include "protocol/OrderedMap.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace VEXA {

/// Assigning this makes a text or a container absent.
struct Absent {};
inline constexpr Absent absent;

/// A text or container that may be absent, as all are in a new record. An absent one reads as empty. It becomes present
/// when a value is assigned, even `{}`, and is also present while it contains something.
template <class Value>
class Nullable : public Value {
public:
    using Value::Value;
    Nullable() = default;
    Nullable(Absent) : isAbsent(true) {}
    Nullable(std::nullptr_t) = delete; // a text would read it as a pointer to its characters
    Nullable(const Value& value) : Value(value) {}
    Nullable(Value&& value) : Value(std::move(value)) {}

    bool IsAbsent() const { return isAbsent && this->empty(); }

    /// Makes the value empty but present.
    Value& Renew() {
        this->clear();
        isAbsent = false;
        return *this;
    }

private:
    bool isAbsent = false;
};

using Text = Nullable<std::string>;
template <class Element>
using List = Nullable<std::vector<Element>>;
template <class Element>
using Set = Nullable<OrderedSet<Element>>;
template <class Key, class Value>
using Map = Nullable<OrderedMap<Key, Value>>;

} // namespace VEXA
