/*
 * Binds a track to one value of an object, and writes that value pose by pose. The constructor
 * finds the value, checks that the track fits it and remembers its state at rest. After that, a
 * pose is BeginPose, then Mix for the tracks that share the value, then EndPose, which writes only
 * a change. Numbers and switches go through vectors, while stepped fields go through pointers to
 * the texts of their keys; whether restoreField is set decides between the two.
 */
#include "runtime/motion/AnimatedValue.h"

#include "runtime/motion/Animation.h"

#include <algorithm>

namespace Quarrow::Runtime {

using Track = AnimationClip::Track;

AnimatedValue::AnimatedValue(SceneObject& target, const Track& track) : object(target) {
    // The names stand in the order of Kind, because the index is cast to it.
    constexpr std::array<std::string_view, 5> ownValues{"position", "scale", "rotation", "size", "active"};
    const auto own = std::ranges::find(ownValues, track.value);
    if (track.component.empty() && own != ownValues.end())
        kind = Kind(own - ownValues.begin());
    else
        FindField(track);

    const bool stepped = track.mode == Track::Mode::Step;
    if (stepped && kind < Kind::Active)
        throw Exception("it is blended; two keys at one time make it jump");
    if (!stepped && Width() == 0)
        throw Exception("it has no numbers to blend, and needs a step track");
    // For example, channel 3 of a position fails, as 3 + 1 is more than its width of 3. This also
    // keeps Mix within the channels of the value.
    if (!stepped && track.channel.value_or(0) + int(track.curves.size()) > Width())
        throw Exception("it has fewer channels than the track");
    // The results are dropped: this is only here so that a bad key fails now and not in the middle
    // of playing.
    if (kind == Kind::Active || kind == Kind::Enabled)
        for (const Track::Jump& jump : track.jumps)
            Parse<bool>(jump.value);
    if (stepped && kind == Kind::Field)
        restoreField = field->Remember(component.Get());
    rest = posed = readBack = Read();
}

void AnimatedValue::FindField(const Track& track) {
    const bool groupAlpha = track.component.empty() && track.value == "alpha";
    const std::string typeName = groupAlpha ? "CanvasGroup" : track.component;
    if (track.value == "enabled" && !typeName.empty())
        kind = Kind::Enabled;

    // Without a component name, the first component that has such a field is taken. "enabled"
    // needs no field, as it belongs to the component itself.
    for (const auto& candidate : object->Components()) {
        field = candidate->Type().Fields().Find(track.value);
        if ((typeName.empty() || candidate->TypeName() == typeName) && (field || kind == Kind::Enabled)) {
            component = *candidate;
            return;
        }
    }
    // Only "alpha" without a component gets this far without an error: if the object has no
    // CanvasGroup, one is added.
    const ComponentType* group = groupAlpha ? ComponentType::Find(typeName) : nullptr;
    if (!group)
        throw Exception("no component there has it");
    component = object->AddComponent(*group);
    field = group->Fields().Find(track.value);
}

bool AnimatedValue::IsSame(const AnimatedValue& other) const {
    return object == other.object && kind == other.kind && component == other.component && field == other.field
           && bool(restoreField) == bool(other.restoreField);
}

void AnimatedValue::TakeOver(const AnimatedValue& earlier) {
    static const std::string unknown;
    *this = earlier;
    // The address of this string equals that of no key, so EndPose writes the next text even if it
    // is the same. A null stays null, as the value is then at rest already.
    if (writtenText)
        writtenText = &unknown; // its clip may go
}

int AnimatedValue::Width() const {
    // One entry for each Kind before Field, in the same order.
    constexpr std::array widths{3, 3, 3, 2, 0, 0};
    return kind == Kind::Field ? int(field->Numbers(component.Get()).size()) : widths[std::size_t(kind)];
}

void AnimatedValue::BeginPose() {
    text = nullptr;
    if (IsGone() || restoreField)
        return;
    const Vector4 now = Read();
    // Channels are compared one by one, with what was read back and not with what was posed. Say x
    // rests at 0 and was posed at 5: if a layout then sets it to 8, x rests at 8 and an added 5
    // gives 13, while y keeps its own rest.
    for (int channel = 0; channel < 4; ++channel)
        if (now[channel] != readBack[channel])
            rest[channel] = posed[channel] = readBack[channel] = now[channel];
    pose = rest;
}

void AnimatedValue::Mix(const Track& track, float time) {
    if (IsGone())
        return;
    if (track.mode == Track::Mode::Step) {
        // This finds the last key that isn't later than the time. With keys at 0, 1 and 2, time 1
        // picks the second one. Before the first key, the first one holds, and of two keys at one
        // time the later one wins.
        const auto next = std::ranges::upper_bound(track.jumps, time, {}, &Track::Jump::time);
        text = &(next == track.jumps.begin() ? next : next - 1)->value;
        if (!restoreField)
            pose = Vector4(float(*text == "true"));
        return;
    }

    const int first = track.channel.value_or(0);
    // A single curve without a channel drives the full width: the loop evaluates it once and
    // reuses the key, so one number can scale x, y and z alike.
    const int count = track.channel ? 1 : track.curves.size() > 1 ? int(track.curves.size()) : Width();
    float key = 0;
    for (int i = 0; i < count; ++i) {
        if (i < int(track.curves.size()))
            key = track.curves[std::size_t(i)](time);
        float& value = pose[first + i];
        // Tracks build on each other in the order of the calls. From a rest of 2, adding 1 and
        // then multiplying by 2 gives 6, but the other order gives 5. Set discards what came
        // before.
        value = track.mode == Track::Mode::Set ? key : track.mode == Track::Mode::Add ? value + key : value * key;
    }
}

void AnimatedValue::EndPose() {
    if (IsGone())
        return;
    // Comparing addresses is enough to tell one key from another, and saves parsing the same key
    // in each frame.
    if (restoreField && text != writtenText)
        WriteText();
    else if (!restoreField && pose != posed)
        Write();
}

void AnimatedValue::Rest() {
    // With no Mix in between, the pose is the rest value and the text is null, so EndPose puts the
    // value back.
    BeginPose();
    EndPose();
}

Vector4 AnimatedValue::Read() const {
    switch (kind) {
    case Kind::Position:
        return {object->AnchoredPosition(), object->LocalPosition().z, 0};
    case Kind::Scale:
        return {object->LocalScale(), 0};
    case Kind::Rotation:
        return {ToDegrees(object->LocalRotation()), 0};
    case Kind::Size:
        return {object->SizeDelta(), 0, 0};
    case Kind::Active:
        return Vector4(float(object->ActiveSelf()));
    case Kind::Enabled:
        return Vector4(float(component->Enabled()));
    case Kind::Field:
        break;
    }
    Vector4 value;
    std::ranges::copy(field->Numbers(component.Get()), &value.x);
    return value;
}

void AnimatedValue::Write() {
    posed = readBack = pose;
    switch (kind) {
    case Kind::Position:
        // The z has to go first, since this call also sets x and y to 0. The anchored position
        // then gives them their real values.
        object->SetLocalPosition({0, 0, pose.z});
        return object->SetAnchoredPosition(pose);
    case Kind::Scale:
        return object->SetLocalScale(pose);
    case Kind::Rotation:
        object->SetLocalRotation(FromDegrees(pose));
        // Degrees may come back as other numbers for the same rotation, such as 10 for 370.
        // Without this, BeginPose would take the difference for somebody else's write and move the
        // rest value.
        readBack = Read();
        return;
    case Kind::Size:
        return object->SetSizeDelta(pose);
    case Kind::Active:
        return object->SetActive(pose.x != 0);
    case Kind::Enabled:
        return component->SetEnabled(pose.x != 0);
    case Kind::Field:
        const std::span<float> numbers = field->Numbers(component.Get());
        std::copy_n(&pose.x, numbers.size(), numbers.begin());
        return component->NotifyAnimated();
    }
}

void AnimatedValue::WriteText() {
    // This is set before parsing, so a key that fails isn't tried again in the next frame.
    writtenText = text;
    try {
        text ? field->Parse(component.Get(), *text, object.Get()) : restoreField();
    } catch (const Exception& fault) {
        Animations::Current().ReportOnce("A key for \"" + field->Name() + "\" of \"" + object->Name()
                                         + "\" is wrong: " + fault.what());
    }
    component->NotifyAnimated();
}

} // namespace Quarrow::Runtime
