/*
 * Registers the debug board and its theme, and starts two tweens on the board's pivot as the theme
 * starts, one for its rotation and one for its scale.
 */
#include "themes/debug/DebugThemeBehaviour.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme::Debug {

const Registered<DebugBoardObject, DebugThemeBehaviour> registeredDebugTheme;

void DebugBoardObject::Fields(FieldList& f) {
    f("pivot", &DebugBoardObject::pivot);
}

void DebugThemeBehaviour::StartHandler(float duration) {
    SharedThemeBehaviour::StartHandler(duration);
    const Ref<SceneObject> pivot = DebugBoard()->Pivot();
    const auto turn = [pivot](float angle) { pivot->SetLocalRotation(FromDegrees({0, 0, angle})); };
    const auto grow = [pivot](float scale) { pivot->SetLocalScale(Vector3(scale)); };
    // Five full turns (1800 / 360) that slow down towards the end and leave the pivot at angle 0.
    Runtime::Tween::Value(1800.0f, 0.0f, duration, turn).Eased(Ease::CubicOut).OwnedBy(*pivot);
    Runtime::Tween::Value(0.01f, 1.0f, duration, grow).OwnedBy(*pivot);
}

} // namespace Quarrow::Vexa::Theme::Debug
