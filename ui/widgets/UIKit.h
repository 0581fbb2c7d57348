// What makes up one layer of the interface.
#pragma once

#include "runtime/canvas/Canvas.h"
#include "ui/widgets/layout/WMCanvasScaler.h"

namespace Quarrow::Vexa {

class UIKit : public Component {
public:
    int layerNumber = 0;
    Ref<Camera> uiCamera;
    Ref<Canvas> uiCanvas;
    Ref<WMCanvasScaler> canvasScaler;
    Ref<IRayCaster> interactiveItemRaycaster;

    /// Those above, and cameraDepth
    static void Fields(FieldList& f);

    int CameraDepth() const { return cameraDepth; }
    /// The camera gets it when it differs from the last.
    void SetCameraDepth(int value);

private:
    int cameraDepth = 1;
};

} // namespace Quarrow::Vexa
