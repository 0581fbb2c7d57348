// The picture of a VideoPlayer on the canvas.
#pragma once

#include "runtime/canvas/Graphic.h"
#include "runtime/video/VideoPlayer.h"

namespace Quarrow::Runtime {

/// The picture fills the rect, and is cut at two sides where their shapes differ. Until a video is prepared it draws
/// nothing.
class VideoDisplay : public Graphic {
public:
    Ref<VideoPlayer> player;
    /// All of the picture stands in the middle of the rect instead.
    bool contain = false;

    static void Fields(FieldList& f);

    void Draw(DrawList& list, const Matrix4& toWorld, float alpha) override;
};

} // namespace Quarrow::Runtime
