// Keeps the score, the whole well and its rail in view on a screen of any shape. They hang from the top: a shorter
// screen first loses the scenery below them, and then has them smaller; a taller one shows more scenery.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::Theme {

/// Fits itself to the screen when it is created, and whenever the screen changes.
class ScreenFitted : public Component {
protected:
    virtual void Fit() = 0;

private:
    void OnCreate() override;
};

/// Beside a CameraVisualEffects, and behind it: sets where that rests.
class BoardFraming : public ScreenFitted {
    void Fit() override;
};

/// On the canvas, for an object of the reference screen's size that hangs from the top: moves and scales it as the
/// board is, so that what is laid out over the board stays there.
class BoardAligned : public ScreenFitted {
    void Fit() override;
};

} // namespace Quarrow::Vexa::Theme
