// Moves the camera of its object between the player's own board and the view of all boards, which can be dragged.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::Theme {

class CameraController : public Component {
public:
    /// The view of the player's own board is from where the object stands now. The view of all boards is
    /// `zoomOutOffset` ahead of that.
    void Setup(float sensitivity, float zoomOutOffset, float animationDuration);

    void ShowMultiBoard();
    void ShowSingleBoard();
    /// Has an effect only while the camera is zoomed out.
    void Drag(Vector3 delta);
    /// True as soon as the camera begins to zoom out.
    bool IsZoomedOut() const { return isZoomedOut; }

private:
    bool isZoomedOut = false;
    Vector3 singleBoardPosition, multiBoardPosition;
    float dragSensitivity = 0, zoomAnimationDuration = 0;
};

} // namespace Quarrow::Vexa::Theme
