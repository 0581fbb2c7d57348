/*
 * Turns the written tracks of a clip into curves and jumps, and works out which objects they move
 * and for how long. A track's Finish reads its address and splits its text into keys, which become
 * one curve per channel or, for a step track, a list of texts with times. The lengths and the
 * targets rely on that result, so Finish has to come first. Faults in the text are thrown as
 * exceptions.
 */
#include "runtime/motion/AnimationClip.h"

#include <algorithm>
#include <cctype>

namespace Quarrow::Runtime {

namespace {

using Track = AnimationClip::Track;

/// Takes the text up to the first of the separators that stands outside of brackets.
std::string_view TakeUntil(std::string_view& text, std::string_view separators) {
    std::size_t end = 0;
    // From "0 (1, 2), 1 (3, 4)" with a comma as the separator, this takes "0 (1, 2)" and leaves "1
    // (3, 4)". A bracket that is never closed takes the rest of the text.
    for (int depth = 0; end < text.size() && (depth > 0 || separators.find(text[end]) == text.npos); ++end)
        depth += (text[end] == '(') - (text[end] == ')');
    const std::string_view taken = Trim(text.substr(0, end));
    // The separator is dropped. The limit matters at the end of the text, where end + 1 would lie
    // outside and substr would throw.
    text = Trim(text.substr(std::min(end + 1, text.size())));
    return taken;
}

// These are views into the track's text, which has to outlive them.
struct WrittenKey {
    std::string_view time, value, approach;
};

// "0.5 (2, 3) smooth" becomes the time "0.5", the value "2, 3" and the approach "smooth". A comma
// after the last key does no harm, but an empty key between two commas throws.
std::vector<WrittenKey> SplitKeys(std::string_view text) {
    std::vector<WrittenKey> keys;
    while (!text.empty()) {
        std::string_view key = TakeUntil(text, ",");
        const std::string_view time = TakeUntil(key, " \t\r\n");
        std::string_view value = TakeUntil(key, " \t\r\n");
        if (value.empty())
            throw Exception("a key is a time and a value");
        if (value.starts_with('(') && value.ends_with(')'))
            value = value.substr(1, value.size() - 2);
        keys.push_back({time, value, key});
    }
    if (keys.empty())
        throw Exception("a track needs keys");
    return keys;
}

std::vector<float> ParseChannels(std::string_view text) {
    // A value that starts with # or a letter is a colour and has four channels. The cast is needed
    // because isalpha is undefined for negative characters.
    if (text.empty() || (text[0] != '#' && !std::isalpha(static_cast<unsigned char>(text[0]))))
        return ParseNumbers(text, 1, 4);
    const Color color = Parse<Color>(text);
    return {color.r, color.g, color.b, color.a};
}

std::vector<Curve> ParseCurves(const std::vector<WrittenKey>& keys) {
    std::string timing;
    std::vector<std::vector<float>> values;
    std::size_t width = 1;
    for (const WrittenKey& key : keys) {
        // Times and approaches are the same for all channels, so they are parsed once, with 0 in
        // place of the value. The keys "0 (1, 2), 1 (3, 4)" give "0 0 ,1 0 ,", and the loop below
        // fills in 1 and 3 for the first curve, 2 and 4 for the second.
        timing.append(key.time).append(" 0 ").append(key.approach).append(",");
        width = std::max(width, values.emplace_back(ParseChannels(key.value)).size());
    }

    std::vector<Curve::Key> curveKeys = Curve::Parse(timing).Keys();
    std::vector<Curve> curves;
    for (std::size_t channel = 0; channel < width; ++channel) {
        for (std::size_t i = 0; i < keys.size(); ++i) {
            // A single number stands for all channels, so "0 1, 1 (1, 2, 3)" starts with 1 in all
            // three. Two numbers next to three throw.
            if (values[i].size() != 1 && values[i].size() != width)
                throw Exception("the keys of a track have the same number of channels");
            curveKeys[i].value = values[i][values[i].size() == 1 ? 0 : channel];
        }
        curves.emplace_back(curveKeys);
    }
    return curves;
}

std::vector<Track::Jump> ParseJumps(const std::vector<WrittenKey>& keys) {
    std::vector<Track::Jump> jumps;
    for (const WrittenKey& key : keys) {
        // In "0 hello world", the second word would end up as the approach, which a jump doesn't
        // have.
        if (!key.approach.empty())
            throw Exception("a value with spaces stands in brackets");
        jumps.push_back({ParseNumber<float>(key.time), std::string(key.value)});
    }
    // Mix searches the jumps by halves and needs this order. Equal times are allowed.
    if (!std::ranges::is_sorted(jumps, {}, &Track::Jump::time))
        throw Exception("keys stand in the order of their times");
    return jumps;
}

void ParseAddress(std::string_view address, Track& track) {
    constexpr std::string_view channels = "xyzwrgba";
    std::vector<std::string_view> parts = Split(address, ".");
    // A lone part is never a channel. In "position.y", the y is channel 1; in "color.a", the a has
    // index 7, and 7 % 4 makes it channel 3.
    if (parts.size() > 1 && parts.back().size() == 1 && channels.find(parts.back()) != channels.npos) {
        track.channel = int(channels.find(parts.back()) % 4);
        parts.pop_back();
    }
    if (parts.empty() || parts.size() > 2 || (track.channel && track.mode == Track::Mode::Step))
        throw Exception("\"" + std::string(address) + "\" is no value of a track");
    track.component = parts.size() == 2 ? parts.front() : "";
    track.value = parts.back();
}

} // namespace

void Track::Fields(FieldList& f) {
    f("on", &Track::on)("except", &Track::except)("stagger", &Track::stagger)("text", &Track::text);
    f("set", &Track::set)("add", &Track::add)("multiply", &Track::multiply)("step", &Track::step);
}

void Track::Finish() {
    // The order has to match Mode, because the index of the address is cast to it.
    const std::array addresses{set, add, multiply, step};
    if (std::ranges::count(addresses, "") != 3)
        throw Exception("a track has one of set, add, multiply and step");
    const auto address = std::ranges::find_if_not(addresses, &std::string::empty);
    mode = Mode(address - addresses.begin());
    ParseAddress(*address, *this);

    if (mode == Mode::Step)
        jumps = ParseJumps(SplitKeys(text));
    else
        curves = ParseCurves(SplitKeys(text));
    // One number for a rotation turns around z. Without the channel, Mix would apply it to x and y
    // too.
    if (value == "rotation" && component.empty() && !channel && curves.size() == 1)
        channel = 2;
}

std::optional<std::vector<Ref<SceneObject>>> Track::Targets(SceneObject& root) const {
    const bool ofChildren = on == "*" || on.ends_with("/*");
    const std::string_view path = std::string_view(on).substr(0, ofChildren ? on.find_last_not_of("/*") + 1 : on.npos);
    const Ref<SceneObject> found = path.empty() ? root : root.Find(path);
    if (!found)
        return std::nullopt;
    if (!ofChildren)
        return std::vector{found};

    std::vector<Ref<SceneObject>> children = found->Children();
    std::erase_if(children, [&](const Ref<SceneObject>& child) {
        // Inactive children are skipped, except by a track that switches them on or off itself.
        const bool switchedHere = value == "active";
        return (!child->ActiveSelf() && !switchedHere) || std::ranges::count(except, child->Name()) > 0;
    });
    return children;
}

float Track::Length() const {
    // The curves of a track share their times, so the first one speaks for all.
    return mode == Mode::Step ? jumps.back().time : curves.front().Length();
}

void AnimationClip::Cue::Fields(FieldList& f) {
    f("at", &Cue::at)("call", &Cue::call);
}

std::shared_ptr<AnimationClip> AnimationClip::Load(const std::string& path) {
    std::shared_ptr<AnimationClip> clip = LoadRecord<AnimationClip>(path);
    // Without a slash, rfind gives npos, and npos + 1 is 0, so the full path becomes the name.
    if (clip && clip->name.empty())
        clip->name = path.substr(path.rfind('/') + 1);
    return clip;
}

void AnimationClip::Fields(FieldList& f) {
    f("name", &AnimationClip::name)("loop", &AnimationClip::loop)("length", &AnimationClip::length);
    f("track", &AnimationClip::tracks)("event", &AnimationClip::cues);
}

void AnimationClip::Finish() {
    // Length takes the last cue as the latest, so the sorting comes first. Cues at the same time
    // keep their written order.
    std::ranges::stable_sort(cues, {}, &Cue::at);
    if (loop && Length() <= 0)
        throw Exception("a clip that loops needs a length");
}

float AnimationClip::Length() const {
    float last = cues.empty() ? 0 : cues.back().at;
    for (const Track& track : tracks)
        last = std::max(last, track.Length());
    // A written length wins even if keys or cues come later than it.
    return length.value_or(last);
}

float AnimationClip::LengthOn(SceneObject& root) const {
    float last = Length();
    for (const Track& track : tracks)
        if (track.stagger > 0 && !length)
            if (const auto targets = track.Targets(root))
                last = std::max(last, track.Length() + track.stagger * (float(targets->size()) - 1));
    return last;
}

} // namespace Quarrow::Runtime
