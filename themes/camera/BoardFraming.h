// Keeps the score, the whole well and its rail in view on a screen of any shape. They keep to the top: a shorter screen
// first shows less of the scenery below them, and then makes them smaller; a taller one shows more scenery.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::Theme {

/// Fits its object to the screen when it is created, and whenever the screen's size changes.
class ScreenFitted : public Component {
protected:
    virtual void Fit() = 0;

private:
    void OnCreate() override;
};

/// Sets the place where the camera rests. It must come after the CameraVisualEffects on the same object.
class BoardFraming : public ScreenFitted {
    void Fit() override;
};

/// Moves and scales an object on the canvas in the same way as the board, so that everything in it stays in place over
/// the board. The object must have the size of the reference screen, and hang from the top.
class BoardAligned : public ScreenFitted {
    void Fit() override;
};

} // namespace Quarrow::Vexa::Theme
