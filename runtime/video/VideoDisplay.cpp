/*
 * Fits the picture of the player's stream into the object's rect and clips what sticks out.
 * Nothing is drawn without a prepared stream or with an empty rect.
 */
#include "runtime/video/VideoDisplay.h"

#include "runtime/scene/FieldList.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Quarrow::Runtime {

namespace {
const Registered<VideoDisplay> registeredVideoDisplay;
}

void VideoDisplay::Fields(FieldList& f) {
    Graphic::Fields(f);
    f("player", &VideoDisplay::player)("contain", &VideoDisplay::contain);
}

void VideoDisplay::Draw(DrawList& list, const Matrix4& toWorld, float alpha) {
    const VideoStream* stream = player ? player->PreparedStream() : nullptr;
    const Rect place = Object().LocalRect();
    if (!stream || place.IsEmpty())
        return;
    const Vector2 stretch = place.size / stream->PictureSize();
    // In a rect of 100 by 100, a picture of 200 by 100 has the stretch (0.5, 1). Contained, it
    // becomes 100 by 50; otherwise it keeps its size and loses 50 at the left and right.
    const float scale = contain ? std::min(stretch.x, stretch.y) : std::max(stretch.x, stretch.y);
    const Vector3 corner(place.Center() - stream->PictureSize() * scale / 2.0f, 0);

    list.PushClip(place, toWorld);
    stream->Draw(list, glm::scale(glm::translate(toWorld, corner), Vector3(scale, scale, 1)),
                 color.WithAlpha(color.a * alpha));
    list.PopClip();
}

} // namespace Quarrow::Runtime
