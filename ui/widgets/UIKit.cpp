/*
 * Registers the component with its template fields, and passes a changed depth on to the layer's
 * camera.
 */
#include "ui/widgets/UIKit.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<UIKit> registeredUIKit;

void UIKit::Fields(FieldList& f) {
    f("layerNumber", &UIKit::layerNumber)("uiCamera", &UIKit::uiCamera)("uiCanvas", &UIKit::uiCanvas);
    f("canvasScaler", &UIKit::canvasScaler)("interactiveItemRaycaster", &UIKit::interactiveItemRaycaster);
    f("cameraDepth", &UIKit::cameraDepth);
}

void UIKit::SetCameraDepth(int value) {
    // The exchange stores the new value and yields the old one, so a repeated value leaves the
    // camera alone.
    if (std::exchange(cameraDepth, value) != value)
        uiCamera->depth = float(value);
}

} // namespace Quarrow::Vexa
