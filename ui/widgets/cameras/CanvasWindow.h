// A window in the interface through which a part of the world is seen. What is drawn there, such as sprites, meshes and
// particles, goes below the window's object, and is clipped, faded and covered like any other image:
//
//     <Object size="200 120"> <RawImage/> <Camera/> <CanvasWindow/>
//       <Object scale="24"> <SpriteRenderer sprite="cells/base/t"/> </Object>
//     </Object>
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"
#include "runtime/canvas/RawImage.h"
#include "runtime/drawing/Camera.h"

namespace Quarrow::Vexa {

/// The camera draws into a texture with as many pixels as the window takes on the screen. The pivot must be in the
/// middle of the rect.
class CanvasWindow : public LayoutComponent, public ILayoutController {
public:
    /// Whether a unit in the window is as long as on the canvas around it, and not a unit of the world.
    bool scaleToCanvas = true;
    /// The pixels of the texture for each pixel of the screen.
    Vector2 bufferScale{1};
    /// The longest side of the texture in pixels. With 0, only the graphics card sets a limit.
    int maxBufferDimension = 0;

    /// Template fields: cam, scaleToCanvas, bufferScale, maxBufferDimension. Without `cam`, the window sets up the
    /// camera on its own object.
    static void Fields(FieldList& f);

    void Arrange(Axis) override { UpdateBuffer(); }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void UpdateBuffer();
    glm::ivec2 BufferSize() const;
    void ShowContent();
    void HideContent();

    Ref<Camera> cam;
    Ref<RawImage> image;
    std::shared_ptr<RenderTexture> buffer;
    std::vector<Ref<SceneObject>> shown; // to be hidden again when the camera has drawn them
};

} // namespace Quarrow::Vexa
