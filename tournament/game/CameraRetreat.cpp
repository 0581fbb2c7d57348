/*
 * Zooms the camera out and pans it down through the theme, with distances scaled to the rest size
 * of the camera in use.
 */
#include "tournament/game/CameraRetreat.h"

#include "app/core/AppManager.h"
#include "game/session/MinigameManager.h"
#include "runtime/drawing/Camera.h"
#include "themes/camera/CameraController.h"
#include "themes/camera/CameraVisualEffects.h"

namespace Quarrow::Vexa {

namespace {
constexpr float referenceRestSize = 14.4f;
}

void CameraRetreat::Start(Theme::DravixThemeBehaviour& theme) const {
    const SceneObject& camera = App().MinigameManager()->CameraController()->Object();
    // Keeps the move in proportion to the view. A rest size of 28.8 gives 28.8 / 14.4 = 2, which
    // doubles the zoom target and the pan offset; duration and curves stay the same.
    const float scale = camera.GetComponent<VisualEffects::CameraVisualEffects>()->RestSize() / referenceRestSize;
    theme.StartTransitionHighlights(duration, scale * zoomOutTarget, zoomOutCurve, {0, scale * panDownOffset},
                                    panDownCurve);
}

} // namespace Quarrow::Vexa
