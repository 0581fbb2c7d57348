#include "runtime/video/VideoDisplay.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

namespace {
const Registered<VideoDisplay> registered;
}

void VideoDisplay::Fields(FieldList& f) {
    Graphic::Fields(f);
    f("player", &VideoDisplay::player);
}

void VideoDisplay::Draw(DrawList& list, const Matrix4& toWorld, float alpha) {
    const VideoStream* stream = player ? player->PreparedStream() : nullptr;
    const Rect place = Object().LocalRect();
    if (!stream || place.IsEmpty())
        return;
    const Vector2 stretch = place.size / stream->PictureSize();
    const Vector2 shown = stretch / std::max(stretch.x, stretch.y); // the share of the picture
    const TextureRegion picture = stream->Picture(place.size.x / shown.x * list.PixelsPerUnit(toWorld));

    Mesh& mesh = list.Scratch();
    mesh.AddQuad(place, {picture.uv.At((1.0f - shown) / 2.0f), picture.uv.size * shown});
    Paint(list, mesh, toWorld, alpha, picture.texture);
}

} // namespace Quarrow::Runtime
