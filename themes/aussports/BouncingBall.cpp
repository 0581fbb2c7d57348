#include "themes/aussports/BouncingBall.h"

#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

#include <utility>

namespace Quarrow::Vexa {

namespace {

const Registered<BouncingBall> registeredBouncingBall;

/// Where the middle of a ball is when it touches the floor of the well.
constexpr float lowest = 0;

} // namespace

void BouncingBall::Fields(FieldList& f) {
    f("up", &BouncingBall::up)("sideways", &BouncingBall::sideways);
    f("gravity", &BouncingBall::gravity)("bounce", &BouncingBall::bounce);
}

void BouncingBall::OnEnable() {
    velocity = {sideways.Draw(), up.Draw()};
    lies = true;
}

void BouncingBall::Update() {
    if (std::exchange(lies, false))
        return;
    velocity.y -= gravity * Time::Delta();
    Vector3 position = Object().Position() + Vector3(velocity * Time::Delta(), 0);
    if (position.y < lowest && velocity.y < 0) {
        position.y = lowest;
        velocity.y *= -bounce;
    }
    Object().SetPosition(position);
}

} // namespace Quarrow::Vexa
