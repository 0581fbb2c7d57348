/*
 * Hands the collected samples out with each accepted input, then starts a new record, so that no
 * sample is reported twice.
 */
#include "game/input/BaseGestureControl.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

void BaseGestureControl::Fields(FieldList& f) {
    f("controlName", &BaseGestureControl::controlName);
}

void BaseGestureControl::DravixEventHandler(const Engine::DravixEvent& dravixEvent) {
    OnDravixEvent(dravixEvent, currentMetadata);
    CreateNewMetadata();
}

void BaseGestureControl::CreateNewMetadata() {
    currentMetadata = {};
    currentMetadata.samples.Renew();
}

void BaseGestureControl::CallAndBeginAnew(const Event<>& gesture) {
    // Comes first, so that an input accepted during the call still finds its samples.
    gesture();
    CreateNewMetadata();
}

} // namespace Quarrow::Vexa
