// A canvas before a black main camera, on a screen with two pixels to its unit.
#pragma once

#include "runtime/canvas/Canvas.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {

class CanvasStage : public StageTest {
protected:
    CanvasStage() : StageTest({640, 400}) {}

    Ref<Runtime::SceneObject> Show(const std::string& objects) {
        return Make("<Object anchors='fill'>" + objects + "</Object>", canvas->Object());
    }
    /// The pixel so many units from the upper left corner, as the attribute "rect" counts.
    static Runtime::Vector2 Pixel(float x, float y) { return {2 * x, 400 - 2 * y}; }

    const Ref<Runtime::Camera> camera =
        Make("<Object tag='MainCamera' at='0 0 -10'> <Camera/> </Object>")->GetComponent<Runtime::Camera>();
    const Ref<Runtime::Canvas> canvas = Make("<Object> <Canvas/> </Object>")->GetComponent<Runtime::Canvas>();
};

} // namespace Quarrow::Testing
