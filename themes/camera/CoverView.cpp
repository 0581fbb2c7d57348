/*
 * Resizes the sprite just before a camera draws it, so it follows that camera's view.
 */
#include "themes/camera/CoverView.h"

#include "runtime/drawing/Camera.h"
#include "runtime/drawing/SpriteRenderer.h"

namespace Quarrow::Vexa::VisualEffects {

const Registered<CoverView> registeredCoverView;

void CoverView::OnCreate() {
    const Ref<SpriteRenderer> renderer = Object().GetComponent<SpriteRenderer>();
    renderer->OnWillDraw.Add(this, [renderer](Camera& camera) {
        // At orthographic size 5 and aspect 0.5, the sprite becomes 5 wide and 10 high.
        renderer->size = Vector2(camera.Aspect(), 1) * 2.0f * camera.orthographicSize;
    });
}

} // namespace Quarrow::Vexa::VisualEffects
