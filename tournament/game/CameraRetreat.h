// How far the camera draws back from the board of a tournament, to make room below it.
#pragma once

#include "themes/framework/DravixThemeBehaviour.h"

namespace Quarrow::Vexa {

/// The target and the pan are those for the reference screen. On a screen of another shape, as much of the picture is
/// free.
struct CameraRetreat {
    float duration;
    float zoomOutTarget;
    const Curve& zoomOutCurve;
    float panDownOffset;
    const Curve& panDownCurve;

    void Start(Theme::DravixThemeBehaviour& theme) const;
};

} // namespace Quarrow::Vexa
