// Shows the picture of a VideoPlayer on the canvas.
#pragma once

#include "runtime/canvas/Graphic.h"
#include "runtime/video/VideoPlayer.h"

namespace Quarrow::Runtime {

/// The picture fills the rect, and is cut off at two sides if it must be. Until a video is prepared, nothing is drawn.
class VideoDisplay : public Graphic {
public:
    Ref<VideoPlayer> player;
    /// Shows the whole picture in the middle of the rect instead.
    bool contain = false;

    static void Fields(FieldList& f);

    void Draw(DrawList& list, const Matrix4& toWorld, float alpha) override;
};

} // namespace Quarrow::Runtime
