// Holds the parts of one layer of the interface.
#pragma once

#include "runtime/canvas/Canvas.h"
#include "ui/widgets/layout/WMCanvasScaler.h"
#include "ui/widgets/touch/InteractiveItemRaycaster.h"

namespace Quarrow::Vexa {

class UIKit : public Component {
public:
    int layerNumber = 0;
    Ref<Camera> uiCamera;
    Ref<Canvas> uiCanvas;
    Ref<WMCanvasScaler> canvasScaler;
    Ref<InteractiveItemRaycaster> interactiveItemRaycaster;

    static void Fields(FieldList& f);

    int CameraDepth() const { return cameraDepth; }
    /// Sets the depth of the camera, if the value has changed.
    void SetCameraDepth(int value);

private:
    int cameraDepth = 1;
};

} // namespace Quarrow::Vexa
