/*
 * Adds to an angle of its own at each update, starting from the object's z rotation at creation,
 * and sets the rotation from it.
 */
#include "themes/effects/Spinner.h"

#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<Spinner> registeredSpinner;

void Spinner::Fields(FieldList& f) {
    f("speed", &Spinner::speed);
}

void Spinner::OnCreate() {
    newRotation = ToDegrees(Object().Rotation()).z;
}

void Spinner::Update() {
    // Wrapping keeps the float small and so precise: 350 + 20 becomes 10.
    newRotation = std::fmod(newRotation + speed * Time::Delta(), 360.0f);
    Object().SetRotation(FromDegrees({0, 0, newRotation}));
}

} // namespace Quarrow::Vexa
