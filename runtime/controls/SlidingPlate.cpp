/*
 * Lays its object over the target in each LateUpdate, in the space of the plate's parent. During a
 * slide it blends from the rect where the plate last stood to the target's present one, so it also
 * meets a target that moves.
 */
#include "runtime/controls/SlidingPlate.h"

#include "runtime/canvas/Layout.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

namespace {
const Registered<SlidingPlate> registeredSlidingPlate;
}

void SlidingPlate::Fields(FieldList& f) {
    f("target", &SlidingPlate::target);
}

void SlidingPlate::MoveUnder(Ref<SceneObject> value) {
    // Without a place there is nothing to slide from.
    if (std::exchange(target, value) == value || !place)
        return;
    from = *place;
    progress = 0;
    Tween::Progress(0.18f, [this](float share) { progress = share; }).Eased(Ease::CubicOut).Unscaled().Keyed(*this);
}

void SlidingPlate::OnEnable() {
    place.reset();
    progress = 1;
    Tween::CancelAllOf(*this);
}

void SlidingPlate::LateUpdate() {
    SceneObject& plate = Object();
    if (!target) {
        place.reset();
        plate.SetSize({});
        return;
    }
    // Before the first placement the target's layout may still be pending, and its corners out of
    // date.
    if (!place)
        Layout::RebuildNow(*target);
    const auto corners = target->WorldCorners();
    const Rect goal = Rect::Between(plate.Parent()->ToLocal(corners[0]), plate.Parent()->ToLocal(corners[2]));
    const Rect now{Lerp(from.min, goal.min, progress), Lerp(from.size, goal.size, progress)};
    // Less than this is the rounding on the way through the world.
    if (place && glm::distance(now.min, place->min) + glm::distance(now.size, place->size) < 0.01f)
        return;
    // Stored only along with a move, so that tiny steps add up until they pass the threshold.
    place = now;
    plate.SetSize(now.size);
    plate.SetLocalPosition(Vector3(now.At(plate.Pivot()), 0));
}

} // namespace Quarrow::Runtime
