/*
 * Draws a label in the world. TextRect enlarges the object's rect to canvas units for the layout,
 * and Draw shrinks the matrix by the same factor, so both must change together or the text leaves
 * its rect.
 */
#include "runtime/text/WorldText.h"

#include "runtime/drawing/Sprite.h"
#include "runtime/scene/ComponentType.h"

#include <glm/ext/matrix_transform.hpp>

namespace Quarrow::Runtime {

namespace {
const Registered<WorldText> registeredWorldText;
}

void WorldText::Fields(FieldList& f) {
    Drawable::Fields(f);
    f("color", &WorldText::color)("material", &WorldText::material);
    FieldsOf<WorldText>(f);
}

void WorldText::Draw(DrawList& list) {
    DrawText(list, glm::scale(Object().LocalToWorld(), Vector3(1 / Sprite::unitsPerWorldUnit)), color);
}

Rect WorldText::TextRect() const {
    const Rect rect = Object().LocalRect();
    return {rect.min * Sprite::unitsPerWorldUnit, rect.size * Sprite::unitsPerWorldUnit};
}

} // namespace Quarrow::Runtime
