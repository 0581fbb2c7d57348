/*
 * Tells whether a screen position lies in the object's rect and in none of the excluded areas, and
 * colours the area's image by that answer for the mouse while the image is switched on.
 */
#include "game/input/GestureArea.h"

#include "runtime/canvas/Image.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/core/Screen.h"
#include "runtime/input/Input.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {
namespace {

const Registered<GestureArea> registeredGestureArea;

} // namespace

void GestureArea::Fields(FieldList& f) {
    f("exclude", &GestureArea::exclude);
}

bool GestureArea::Contains(Vector2 screenPosition) const {
    const Vector2 point = glm::clamp(screenPosition, Vector2(0), Screen::Size());
    // Excluded areas apply their own exclusions in turn, so areas must not exclude one another in
    // a circle.
    return RectContains(Object(), point)
           && std::ranges::none_of(exclude, [&](const Ref<GestureArea>& area) { return area->Contains(point); });
}

void GestureArea::OnCreate() {
    image = Object().GetOrAddComponent<Image>();
    image->catchesTouches = false;
    image->SetEnabled(false);
    color2 = image->color;
}

void GestureArea::Update() {
    if (image->Enabled())
        image->color = Contains(Input::MousePosition()) ? color1 : color2;
}

} // namespace Quarrow::Vexa
