// Takes the camera of its object from the player's own board out to the view of all boards, and pans that view.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::Theme {

class CameraController : public Component {
public:
    /// Where the object stands now is the view of the own board; that of all boards lies `zoomOutOffset` ahead.
    void Setup(float sensitivity, float zoomOutOffset, float animationDuration);

    void ShowMultiBoard();
    void ShowSingleBoard();
    /// Only while it is zoomed out.
    void Drag(Vector3 delta);
    /// Also on the way there.
    bool IsZoomedOut() const { return isZoomedOut; }

private:
    bool isZoomedOut = false;
    Vector3 singleBoardPosition, multiBoardPosition;
    float dragSensitivity = 0, zoomAnimationDuration = 0;
};

} // namespace Quarrow::Vexa::Theme
