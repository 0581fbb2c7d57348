#include "runtime/video/VideoDecoder.h"

#include "runtime/device/Url.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/scene/Resources.h"

namespace Quarrow::Runtime {

namespace {

class StillVideo final : public VideoStream {
public:
    Status Follow(double, bool, bool) override { return {.ready = true, .lengthMs = VideoDecoder::stillLengthMs}; }
    Vector2 PictureSize() const override { return picture->Size(); }
    TextureRegion Picture(float width) const override { return picture->Region(width / picture->Size().x); }

private:
    const std::shared_ptr<const Sprite> picture = Resources::Require<Sprite>("scenery/video");
};

std::unique_ptr<VideoStream> OpenStill(const std::string& url) {
    return IsWebUrl(url) || url.starts_with('/') ? std::make_unique<StillVideo>() : nullptr;
}

} // namespace

VideoDecoder::VideoDecoder() : open(OpenStill) {}

} // namespace Quarrow::Runtime
