/*
 * Clears every event of GestureEvents; an event added to the class must be added here too, or its
 * subscribers would stay.
 */
#include "game/input/GestureEvents.h"

namespace Quarrow::Vexa {

void GestureEvents::DropSubscribers() {
    OnDravixEvent.Clear();
    for (Event<>* event : {&OnRotateLeft, &OnRotateRight, &OnHardDrop, &OnMoveLeft, &OnMoveRight, &OnSoftDropStart,
                           &OnSoftDropEnd, &OnHold, &OnSingleBoardView, &OnMultiBoardView})
        event->Clear();
    OnMoveToColumn.Clear();
    OnMultiBoardDrag.Clear();
}

} // namespace Quarrow::Vexa
