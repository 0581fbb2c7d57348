/*
 * Reads curves and gradients from text and works out their value at a time. Evaluate finds the
 * keys on both sides of the time by binary search and leaves the mixing to a blend function, so
 * numbers, colours and alphas share one lookup. The search needs keys in the order of their times,
 * which the Curve constructor and Gradient::Parse check.
 */
#include "runtime/motion/Curve.h"

#include "runtime/scene/FieldList.h"

#include <algorithm>
#include <cctype>

namespace Quarrow::Runtime {

namespace {

template <class Key>
void CheckOrder(const std::vector<Key>& keys) {
    if (!std::ranges::is_sorted(keys, {}, &Key::time))
        throw Exception("The keys are not in the order of their times");
}

/// Gives `blend` the keys on both sides of the time, and how far it is from the one to the other.
template <class Key, class Blend>
auto Evaluate(const std::vector<Key>& keys, float time, Blend blend) {
    // Finds the first key later than the time. Of two keys at the same time the second one counts
    // from then on, which makes a jump, and the division below never has a span of zero. `keys`
    // must not be empty, so the callers test that first.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin())
        return blend(*next, *next, 0.0f);
    const Key& before = *(next - 1);
    if (next == keys.end())
        return blend(before, before, 0.0f);
    return blend(before, *next, (time - before.time) / (next->time - before.time));
}

float Between(const Curve::Key& from, const Curve::Key& to, float t) {
    // The key at the end decides the way: without a slope into it, the slope out of the key before
    // is ignored.
    if (!to.slopeIn)
        return Lerp(from.value, to.value, to.easing(t));
    const float span = to.time - from.time, rise = to.value - from.value;
    // Slopes are per unit of time, so the span turns them into rises over the whole stretch. A
    // missing slope out counts as that of the straight line. For "0 0 4, .5 1 0", `out` is 4 * .5
    // = 2, `in` is 0 and `rise` is 1, which gives .75 halfway.
    const float out = from.slopeOut ? *from.slopeOut * span : rise, in = *to.slopeIn * span;
    return from.value + t * (out + t * (3 * rise - 2 * out - in + t * (out + in - 2 * rise)));
}

Curve::Key ParseKey(std::string_view text) {
    const std::vector<std::string_view> words = Split(text);
    // A letter at the start of the third word tells an ease from a slope.
    if (words.size() == 3 && std::isalpha(static_cast<unsigned char>(words[2].front())))
        return {ParseNumber<float>(words[0]), ParseNumber<float>(words[1]), Easing::Parse(words[2])};
    const std::vector<float> n = ParseNumbers(text, 2, 4);
    // With three numbers, n[2] and n.back() are the same one, so a single slope serves both sides.
    return n.size() == 2 ? Curve::Key{n[0], n[1]} : Curve::Key{n[0], n[1], {}, n[2], n.back()};
}

} // namespace

Curve::Curve(std::vector<Key> keys) : keys(std::move(keys)) {
    CheckOrder(this->keys);
}

Curve Curve::Parse(std::string_view text) {
    if (Split(text).size() == 1)
        return Curve({Key{0, ParseNumber<float>(text)}});
    std::vector<Key> keys;
    for (const std::string_view key : Split(text, ","))
        keys.push_back(ParseKey(key));
    return Curve(std::move(keys));
}

float Curve::operator()(float time) const {
    return keys.empty() ? 0 : Evaluate(keys, time, Between);
}

Gradient Gradient::Between(Color start, Color end) {
    return {{{0, start}, {1, end}}, {{0, start.a}, {1, end.a}}};
}

Gradient Gradient::Parse(std::string_view text) {
    Gradient gradient;
    for (const std::string_view key : Split(text, ",")) {
        const std::size_t space = key.find(' ');
        const float time = space == key.npos ? 0 : ParseNumber<float>(key.substr(0, space));
        // Without a space, npos + 1 wraps round to 0, and the whole key is read as the colour, at
        // time 0.
        const auto color = Runtime::Parse<Color>(key.substr(space + 1));
        gradient.colorKeys.push_back({time, color});
        gradient.alphaKeys.push_back({time, color.a});
    }
    // The alpha keys have the same times, so this check covers both lists.
    CheckOrder(gradient.colorKeys);
    return gradient;
}

Color Gradient::operator()(float time) const {
    const auto blendColors = [](const ColorKey& a, const ColorKey& b, float t) { return Lerp(a.color, b.color, t); };
    const auto blendAlphas = [](const AlphaKey& a, const AlphaKey& b, float t) { return Lerp(a.alpha, b.alpha, t); };
    const Color color = colorKeys.empty() ? Color::White() : Evaluate(colorKeys, time, blendColors);
    return color.WithAlpha(alphaKeys.empty() ? 1 : Evaluate(alphaKeys, time, blendAlphas));
}

} // namespace Quarrow::Runtime
