// A texture on the canvas: what a camera has rendered, a video, a picture from the web.
#pragma once

#include "runtime/canvas/Graphic.h"

namespace Quarrow::Runtime {

class RawImage : public Graphic {
public:
    /// If null, the image is a plain rectangle.
    std::shared_ptr<const Texture> texture;
    /// The part of the texture that shows, as in a TextureRegion: "0 1 1 -1" if the texture's first row is the top one.
    Rect uvRect{{0, 0}, {1, 1}};

    static void Fields(FieldList& f);

    void Draw(DrawList& list, const Matrix4& toWorld, float alpha) override;
};

} // namespace Quarrow::Runtime
