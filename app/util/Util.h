// The game's own formatter for labels, timers and counters, and small functions that many parts of the game share.
#pragma once

#include "app/log/L.h"
#include "base/Instant.h"
#include "base/Ref.h"
#include "runtime/core/Color.h"
#include "runtime/core/Math.h"
#include "runtime/format/Format.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace Quarrow::Runtime {
class SceneObject;
}

namespace Quarrow::Vexa::Util {

inline constexpr Instant EPOCH_START{};

/// Writes one value in the device's culture: F()(1234, "N0"). It differs from NumberFormat.h in this:
///
///     +, +k, +#,##0.00    the suffixes are translated: 1234567 is 1.2m
///     %                   whatever follows is ignored: 0.256 is 25.6%
///     D2, X4              also take floats, which are rounded to the even neighbour
///
/// Any other format of a number begins with 0, C, E, F, G, N, P or R: "#,##0" throws a FormatException. It works on the
/// main thread only.
const PlaceWriter& F();

/// Util::Format("{0:+} points, {1:%} done", score, share). Throws a FormatException.
template <class... Values>
std::string Format(std::string_view format, const Values&... values) {
    const auto valueOf = []<class T>(const T& value) {
        if constexpr (std::is_enum_v<T>)
            return FormatValue(+std::underlying_type_t<T>(value));
        else
            return FormatValue(value);
    };
    return FormatWith(F(), format, std::array<FormatValue, sizeof...(Values)>{valueOf(values)...});
}

std::string FormatPercent(double value);
/// Writes the number with a translated suffix. The format begins with "+".
std::string FormatEng(std::string_view format, double value);
std::string HandleOtherFormats(std::string_view format, const FormatValue& value);

/// Compares the difference with the size of the numbers, so only 0 is nearly equal to 0.
bool NearlyEqual(float a, float b, float epsilon);
inline bool CloserThan(float a, float b, float epsilon) {
    return std::abs(a - b) < epsilon;
}

/// For numbers and vectors `t` may lie outside 0 to 1. For colours it is clamped.
using Runtime::Lerp;
Color Lerp(Color a, Color b, float t);
Vector3 Average(std::span<const Vector3> points);

/// All values go from 0 to 1.
Color ColorFromHSL(float hue, float sat, float lum, float alpha);
inline Color ColorFromHSL(Vector4 hsla) {
    return ColorFromHSL(hsla.x, hsla.y, hsla.z, hsla.w);
}
float SubHue2RGB(float m1, float m2, float h);

/// Reads "RRGGBB" or "RRGGBBAA", with or without "#". Throws for fewer than six digits.
Color StringToColor(std::string_view hex);
/// The value of the last two digits.
std::uint8_t ParseHex(std::string_view hex);
/// Returns 0 for anything but a hexadecimal digit.
std::uint8_t ParseChar(char digit);

/// Returns 503 for "HTTP/1.1 503 Service Unavailable", and 0 for anything that isn't a status line.
int ParseStatusCode(std::string_view statusLine);

/// Finds the objects that match, from the root down, each before its children and whether active or not.
std::vector<Ref<SceneObject>> FindObjectChildren(SceneObject& root, const std::function<bool(SceneObject&)>& match);

/// Whether the value is an absent text or container of a record.
template <class T>
bool IsMissing(const T& value) {
    if constexpr (requires { value.IsAbsent(); })
        return value.IsAbsent();
    else
        return false;
}

/// A missing list equals only another missing one.
template <class List>
bool EqualsAll(const List& a, const List& b) {
    return IsMissing(a) == IsMissing(b) && std::ranges::equal(a, b);
}

/// Assigns the value, and tells whether it has changed.
template <class T>
bool SetStruct(T& currentValue, const std::type_identity_t<T>& newValue) {
    if (currentValue == newValue)
        return false;
    currentValue = newValue;
    return true;
}

/// The value of the key, or else the first value, or an empty one if the map is empty. The reference is valid as long
/// as the map's entries.
template <class Key, class Map>
const typename Map::mapped_type& GetFromDictionary(const Key& key, const Map& dictionary) {
    if (dictionary.empty()) {
        static const typename Map::mapped_type empty{};
        L::Error(Format("Get From Dictionary Error: {0} - count is 0", key));
        return empty;
    }
    if (const auto found = dictionary.find(key); found != dictionary.end() && !IsMissing(key))
        return found->second;
    const auto& [firstKey, first] = *dictionary.begin();
    const auto report = [&key](const auto& shown) {
        L::Error(Format("Get From Dictionary Error: {0} - not found.. returning first element {1}", key, shown));
    };
    if constexpr (std::is_constructible_v<FormatValue, decltype(first)>)
        report(first);
    else
        report(firstKey);
    return first;
}

} // namespace Quarrow::Vexa::Util
