#include "app/util/Util.h"

#include "app/core/VexaException.h"
#include "app/util/MethodExtensions.h"

#include <charconv>

namespace Quarrow::Vexa::Util {

bool NearlyEqual(float a, float b, float epsilon) {
    return a == b || (a != 0 && b != 0 && std::abs(a - b) / (std::abs(a) + std::abs(b)) < epsilon);
}

Color Lerp(Color a, Color b, float t) {
    return t <= 0 ? a : t >= 1 ? b : Runtime::Lerp(a, b, t);
}

Vector3 Average(std::span<const Vector3> points) {
    Vector3 sum;
    for (const Vector3& point : points)
        sum += point;
    return sum * (1 / float(points.size()));
}

Color ColorFromHSL(float hue, float sat, float lum, float alpha) {
    if (sat == 0)
        return {lum, lum, lum, alpha};
    const float m2 = lum < 0.5f ? lum * (1 + sat) : lum + sat - sat * lum, m1 = 2 * lum - m2;
    return {SubHue2RGB(m1, m2, hue + 1 / 3.0f), SubHue2RGB(m1, m2, hue), SubHue2RGB(m1, m2, hue - 1 / 3.0f), alpha};
}

float SubHue2RGB(float m1, float m2, float h) {
    h += h < 0 ? 1 : h > 1 ? -1 : 0;
    if (6 * h < 1)
        return m1 + (m2 - m1) * 6 * h;
    if (2 * h < 1)
        return m2;
    return 3 * h < 2 ? m1 + (m2 - m1) * (2 / 3.0f - h) * 6 : m1;
}

Color StringToColor(std::string_view hex) {
    hex.remove_prefix(hex.starts_with('#'));
    if (hex.size() < 6)
        throw VexaException("\"" + std::string(hex) + "\" is no colour");
    const auto channel = [&](std::size_t index) { return float(ParseHex(hex.substr(2 * index, 2))) / 255; };
    return {channel(0), channel(1), channel(2), hex.size() >= 8 ? channel(3) : 1};
}

std::uint8_t ParseHex(std::string_view hex) {
    std::uint8_t value = 0;
    for (const char digit : hex)
        value = std::uint8_t(value << 4 | ParseChar(digit));
    return value;
}

std::uint8_t ParseChar(char digit) {
    std::uint8_t value = 0;
    std::from_chars(&digit, &digit + 1, value, 16);
    return value;
}

int ParseStatusCode(std::string_view statusLine) {
    const std::size_t first = statusLine.find(' '), second = statusLine.find(' ', first + 1);
    if (second == statusLine.npos)
        return 0;
    int code = 0;
    const char* const end = statusLine.data() + second;
    return std::from_chars(statusLine.data() + first + 1, end, code).ptr == end ? code : 0;
}

std::vector<Ref<SceneObject>> FindObjectChildren(SceneObject& root, const std::function<bool(SceneObject&)>& match) {
    return DFS(root, match);
}

} // namespace Quarrow::Vexa::Util
