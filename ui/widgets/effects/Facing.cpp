/*
 * Turns objects in each update. AlwaysFace works from its fields and the positions of both
 * objects, and rests while nothing of this has changed since its last turn. FaceVelocity takes its
 * direction from the difference between the present and the previous position.
 */
#include "ui/widgets/effects/Facing.h"

#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<AlwaysFace, FaceVelocity> registeredFacing;

void AlwaysFace::Fields(FieldList& f) {
    f("target", &AlwaysFace::target)("face", &AlwaysFace::face)("up", &AlwaysFace::up);
    f("mirrorX", &AlwaysFace::mirrorX)("mirrorY", &AlwaysFace::mirrorY)("mirrorZ", &AlwaysFace::mirrorZ);
}

void AlwaysFace::Update() {
    // The object's own rotation is compared too, so a turn by something else is undone.
    if (last == Now())
        return;
    Turn();
    // Taken after the turn, since the stored rotation must be the new one. Otherwise the next
    // comparison would fail although nothing moved.
    last = Now();
}

AlwaysFace::Situation AlwaysFace::Now() const {
    return {target, face, up, Object().Position(), target ? target->Position() : Vector3(), Object().Rotation()};
}

void AlwaysFace::Turn() {
    Quaternion rotation = LookRotation(target ? target->ToWorld(face) - Object().Position() : face, up);
    for (const auto& [mirrors, halfTurn] :
         {std::pair(mirrorX, Vector3(180, 0, 0)), {mirrorY, {0, 180, 0}}, {mirrorZ, {0, 0, 180}}})
        if (mirrors)
            rotation = rotation * FromDegrees(halfTurn);
    Object().SetRotation(rotation);
}

void FaceVelocity::Fields(FieldList& f) {
    f("zeroFace", &FaceVelocity::zeroFace)("localZero", &FaceVelocity::localZero);
}

void FaceVelocity::Update() {
    // Leaves lastPosition alone, so a movement made meanwhile counts once time goes on.
    if (Time::Delta() <= 0)
        return; // nothing has a velocity while time stands still
    const Vector3 position = Object().Position();
    const Quaternion rotation = FromDegrees(zeroFace) * LookRotation(position - std::exchange(lastPosition, position));
    if (localZero)
        Object().SetLocalRotation(rotation);
    else
        Object().SetRotation(rotation);
}

} // namespace Quarrow::Vexa
