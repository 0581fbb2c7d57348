// Tells the names of an enumeration's values, as the compiler knows them. The values are counted from 0.
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace Quarrow {

/// Returns nothing for a value without a name.
template <auto value>
consteval std::string_view EnumeratorName() {
    // The compiler's text ends in "Edge::Left]" for a value with a name, and in "Edge)4]" for another.
    const char* const end = __PRETTY_FUNCTION__ + sizeof(__PRETTY_FUNCTION__) - 2;
    const char* start = end;
    while (start[-1] != ':' && start[-1] != ')')
        --start;
    return *start <= '9' ? std::string_view() : std::string_view(start, std::size_t(end - start));
}

template <class Enumeration, int next = 0>
consteval int CountEnumerators() {
    if constexpr (EnumeratorName<Enumeration(next)>().empty())
        return next;
    else
        return CountEnumerators<Enumeration, next + 1>();
}

/// The names in the order of their values.
template <class Enumeration>
inline constexpr auto NamesOf = []<std::size_t... values>(std::index_sequence<values...>) {
    static_assert(sizeof...(values) > 0, "the values of this enumeration aren't counted from 0");
    return std::array<std::string_view, sizeof...(values)>{EnumeratorName<Enumeration(values)>()...};
}(std::make_index_sequence<CountEnumerators<Enumeration>()>());

/// The value's name, or its number when it has none.
template <class Enumeration>
std::string NameOf(Enumeration value) {
    const auto index = static_cast<std::size_t>(value);
    return index < NamesOf<Enumeration>.size() ? std::string(NamesOf<Enumeration>[index])
                                               : std::to_string(static_cast<std::int64_t>(value));
}

template <class Enumeration>
std::optional<Enumeration> ValueOf(std::string_view name) {
    const auto& names = NamesOf<Enumeration>;
    const auto found = std::find(names.begin(), names.end(), name);
    if (found == names.end())
        return std::nullopt;
    return static_cast<Enumeration>(found - names.begin());
}

/// The message for a name that ValueOf doesn't know.
template <class Enumeration>
std::string UnknownName(std::string_view name) {
    std::string_view type = __PRETTY_FUNCTION__; // ends in "[Enumeration = Quarrow::Runtime::Edge]"
    type = type.substr(type.rfind(':') + 1);
    type.remove_suffix(1);
    std::string message = "\"" + std::string(name) + "\" is not one of the values of " + std::string(type) + ":";
    for (const std::string_view known : NamesOf<Enumeration>)
        message.append(" ").append(known);
    return message;
}

} // namespace Quarrow
