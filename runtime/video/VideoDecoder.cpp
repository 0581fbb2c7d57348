/*
 * Chooses the stream for an address: a film from the game's resources for "cartoon:", a FileVideo
 * for a web address, and otherwise null. A film is ready at once, so Follow only notes the time
 * that the next Draw paints.
 */
#include "runtime/video/VideoDecoder.h"

#include "runtime/device/Url.h"
#include "runtime/scene/Resources.h"
#include "runtime/video/Cartoon.h"
#include "runtime/video/FileVideo.h"

namespace Quarrow::Runtime {

namespace {

class CartoonVideo final : public VideoStream {
public:
    explicit CartoonVideo(std::shared_ptr<const Cartoon> cartoon) : cartoon(std::move(cartoon)) {}

    Status Follow(const Cue& cue) override {
        time = float(cue.positionMs / 1000);
        return {.ready = true, .lengthMs = 1000.0 * cartoon->Length()};
    }
    Vector2 PictureSize() const override { return cartoon->Size(); }
    void Draw(DrawList& list, const Matrix4& toWorld, Color tint) const override {
        cartoon->Draw(list, toWorld, tint, time);
    }

private:
    const std::shared_ptr<const Cartoon> cartoon;
    float time = 0;
};

std::unique_ptr<VideoStream> OpenVideo(const std::string& url) {
    // "cartoon:demo" loads the resource "demo". If that gives null, the address still goes through
    // the test for a web address, like one without the scheme.
    constexpr std::string_view cartoonScheme = "cartoon:";
    if (url.starts_with(cartoonScheme))
        if (const auto cartoon = Resources::Load<Cartoon>(url.substr(cartoonScheme.size())))
            return std::make_unique<CartoonVideo>(cartoon);
    return IsWebUrl(url) ? std::make_unique<FileVideo>(url) : nullptr;
}

} // namespace

VideoDecoder::VideoDecoder() : open(OpenVideo) {}

} // namespace Quarrow::Runtime
