/*
 * Moves an object to its slot, either at once or with a tween that keeps following the slot.
 * UpdateGridPosition picks the entries by distance, and Play carries them out. Setup has to come
 * before OnStart, since Play reads the slot's position.
 */
#include "ui/widgets/lists/GridItemView.h"

#include "app/log/L.h"
#include "base/Enumeration.h"
#include "runtime/canvas/Layout.h"

namespace Quarrow::Vexa {

const Registered<GridItemView> registeredGridItemView;

void GridItemView::ItemAnimData::Fields(FieldList& f) {
    f("animation", &ItemAnimData::animation)("slotsRange", &ItemAnimData::slotsRange);
    f("animTime", &ItemAnimData::animTime);
}

void GridItemView::Fields(FieldList& f) {
    f("animData", &GridItemView::animData);
}

void GridItemView::OnStart() {
    // The default entry is Instant, so the view starts out on its slot.
    Play({});
}

void GridItemView::UpdateGridPosition(int gridSlotDistance) {
    L::ClassFormat("Selecting Animation: {0}", gridSlotDistance);
    // A distance that no range contains starts nothing and leaves a running move alone.
    for (const ItemAnimData& data : animData)
        if (data.slotsRange.Contains(gridSlotDistance))
            Play(data);
}

void GridItemView::Play(const ItemAnimData& data) {
    L::ClassFormat("Playing Animation: {0}", NameOf(data.animation));
    move.Cancel();
    Layout::Current().MeetRequests(); // The slot is where it belongs only after the layout.
    if (data.animation == ItemAnimation::Instant)
        return Object().SetPosition(gridTransform->Position());
    // The slot may scroll meanwhile.
    const Vector3 distance = Object().Position() - gridTransform->Position();
    // The tween shrinks the offset from the slot, not a position: starting 200 away, the view is
    // 100 from the slot when half the offset is left, wherever the slot is by then.
    move = Tween::Value(distance, Vector3(), float(data.animTime), [this](Vector3 left) {
               Object().SetPosition(gridTransform->Position() + left);
           }).OwnedBy(*this);
}

} // namespace Quarrow::Vexa
