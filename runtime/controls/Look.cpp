/*
 * Works out an object's look from its values at rest and the weights of the states, and writes it
 * to the object. Show first compares the object with what was written last: what differs was set
 * by other code and becomes the new rest. This has to happen before Write, which would overwrite
 * such a change.
 */
#include "runtime/controls/Look.h"

#include "runtime/canvas/Image.h"
#include "runtime/controls/Control.h"
#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {
const Registered<Look> registeredLook;
}

void Look::Change::Fields(FieldList& f) {
    f("state", &Change::state)("move", &Change::move)("scale", &Change::scale)("color", &Change::color);
    f("sprite", &Change::sprite)("active", &Change::active);
}

void Look::Values::Fields(FieldList& f) {
    f("position", &Values::position)("scale", &Values::scale)("color", &Values::color)("active", &Values::active);
}

void Look::Fields(FieldList& f) {
    f("when", &Look::when)("rest", &Look::rest)("shown", &Look::shown);
}

void Look::OnEnable() {
    if (const Ref<Control> control = Object().GetComponentInParents<Control>(); control && control->IsRunning())
        Show(control->Shown());
}

void Look::Show(const ShownStates& states) {
    NoteChangesOfOthers();
    Values values = rest;
    // Entries build on one another: two scales of 0.9, both at weight 0.5, give 0.95 times 0.95.
    for (const Change& change : when) {
        const auto [holds, weight] = states[std::size_t(change.state)];
        values.position += change.move * weight;
        values.scale *= Lerp(1.0f, change.scale, weight);
        // Unlike movement and scale, a color doesn't follow the weight below 0 or above 1.
        if (change.color)
            values.color = weight >= 1 ? *change.color : Lerp(values.color, *change.color, std::max(weight, 0.0f));
        if (change.active && holds)
            values.active = *change.active;
    }
    ShowSprite(states);
    Write(values);
}

Look::Values Look::Read() const {
    const Ref<Graphic> graphic = Object().GetComponent<Graphic>();
    return {Object().AnchoredPosition(), Object().LocalScale(), graphic ? graphic->color : Color(),
            Object().ActiveSelf()};
}

void Look::NoteChangesOfOthers() {
    const Values now = Read();
    const auto note = [&](auto value) {
        // Decided for each value by itself. At a rest of 10, a move of -4 wrote 6; if the object
        // is now at 20, the rest becomes 20 and Write sets 16.
        if (!shown || now.*value != (*shown).*value)
            rest.*value = now.*value;
    };
    note(&Values::position);
    note(&Values::scale);
    note(&Values::color);
    note(&Values::active);
}

void Look::Write(const Values& values) {
    // Noted before the object changes, with SetActive last: should that run OnEnable at once, its
    // Show doesn't mistake these values for a new rest.
    shown = values;
    Object().SetAnchoredPosition(values.position);
    Object().SetLocalScale(values.scale);
    if (const Ref<Graphic> graphic = Object().GetComponent<Graphic>())
        graphic->color = values.color;
    Object().SetActive(values.active);
}

void Look::ShowSprite(const ShownStates& states) {
    const Ref<Image> image = Object().GetComponent<Image>();
    // If no entry has a sprite, the override is left to other code. Otherwise it is cleared when
    // no such state holds.
    if (!image || std::ranges::none_of(when, [](const Change& change) { return bool(change.sprite); }))
        return;
    std::shared_ptr<Sprite> sprite;
    for (const Change& change : when)
        if (change.sprite && states[std::size_t(change.state)].holds)
            sprite = change.sprite;
    image->SetOverrideSprite(sprite);
}

} // namespace Quarrow::Runtime
