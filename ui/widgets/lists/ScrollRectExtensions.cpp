/*
 * Grows a scroll view's content to the right and downwards until its children fit, and doesn't
 * shrink it.
 */
#include "ui/widgets/lists/ScrollRectExtensions.h"

namespace Quarrow::Vexa::ScrollRectExtensions {

void ResizeContentTransformToFit(const ScrollView& scrollRect) {
    if (!scrollRect.content)
        return;
    SceneObject& content = *scrollRect.content;
    const Vector2 before = content.Size();
    Vector2 size = before;
    for (const Ref<SceneObject>& child : content.Children()) {
        const Rect rect = child->RectInParent();
        size = glm::max(size, Vector2(rect.Max().x, before.y - rect.min.y));
    }
    content.SetSize(size);
    // Growing by 100 x 40 around a centred pivot would push the left edge out by 50 and the top by
    // 20, so the content moves by (50, -20).
    content.SetAnchoredPosition(content.AnchoredPosition() + (size - before) * (content.Pivot() - Vector2(0, 1)));
}

} // namespace Quarrow::Vexa::ScrollRectExtensions
