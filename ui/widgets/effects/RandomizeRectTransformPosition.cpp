/*
 * Moves an object to a random point of its parent's rect, at the start if so configured, or
 * whenever the operation is called. Each axis has its own switch and its own range of shares.
 */
#include "ui/widgets/effects/RandomizeRectTransformPosition.h"

#include "runtime/core/Random.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<RandomizeRectTransformPosition> registeredRandomizeRectTransformPosition;

void RandomizeRectTransformPosition::Fields(FieldList& f) {
    using Self = RandomizeRectTransformPosition;
    f("randomizeAxisX", &Self::randomizeAxisX)("normalizedAnchorMinX", &Self::normalizedAnchorMinX);
    f("normalizedAnchorMaxX", &Self::normalizedAnchorMaxX)("randomizeAxisY", &Self::randomizeAxisY);
    f("normalizedAnchorMinY", &Self::normalizedAnchorMinY)("normalizedAnchorMaxY", &Self::normalizedAnchorMaxY);
    f("randomizeOnStart", &Self::randomizeOnStart).Operation("RandomizeLocation", &Self::RandomizeLocation);
}

void RandomizeRectTransformPosition::OnStart() {
    if (randomizeOnStart)
        RandomizeLocation();
}

void RandomizeRectTransformPosition::RandomizeLocation() {
    const SceneObject* parent = Object().PeekParent();
    // Without a parent there is no rect to choose from, so the object stays where it is.
    if (!parent)
        return;
    // Counted from the parent's pivot.
    const Rect room = parent->LocalRect();
    // Starts from the current position, so that z and an axis that is switched off keep their
    // values.
    Vector3 position = Object().LocalPosition();
    // If the parent's rect begins at x -100 and is 200 wide, shares from .5 to 1 put x between 0
    // and 100.
    if (randomizeAxisX)
        position.x = room.min.x + room.size.x * Random::Range(normalizedAnchorMinX, normalizedAnchorMaxX);
    if (randomizeAxisY)
        position.y = room.min.y + room.size.y * Random::Range(normalizedAnchorMinY, normalizedAnchorMaxY);
    Object().SetLocalPosition(position);
}

} // namespace Quarrow::Vexa
