/*
 * Draws a label with its colour's alpha scaled by the given one, and tells the layout its
 * preferred sizes.
 */
#include "runtime/text/Text.h"

#include "runtime/scene/ComponentType.h"

namespace Quarrow::Runtime {

namespace {
const Registered<Text> registeredText;
}

void Text::Fields(FieldList& f) {
    Graphic::Fields(f);
    FieldsOf<Text>(f);
}

void Text::Draw(DrawList& list, const Matrix4& toWorld, float alpha) {
    DrawText(list, toWorld, color.WithAlpha(color.a * alpha));
}

LayoutSizes Text::Measure(Axis axis) {
    // The height depends on where lines wrap, so it holds for the object's present width only.
    return {.preferred = axis == Horizontal ? PreferredWidth() : PreferredHeight(Object().Size().x)};
}

void Text::OnMeasureChanged() {
    if (IsRunning())
        RequestLayout(Object());
}

} // namespace Quarrow::Runtime
