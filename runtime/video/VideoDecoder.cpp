#include "runtime/video/VideoDecoder.h"

#include "runtime/device/Url.h"
#include "runtime/scene/Resources.h"
#include "runtime/video/Cartoon.h"

namespace Quarrow::Runtime {

namespace {

class StillVideo final : public VideoStream {
public:
    Status Follow(double, bool, bool) override { return {.ready = true, .lengthMs = VideoDecoder::stillLengthMs}; }
    Vector2 PictureSize() const override { return picture->Size(); }
    void Draw(DrawList& list, const Matrix4& toWorld, Color tint) const override {
        Mesh& mesh = list.Scratch();
        const Texture* texture = picture->AddTo(mesh, {{}, PictureSize()}, list.PixelsPerUnit(toWorld));
        list.Add(mesh, toWorld, tint, texture);
    }

private:
    const std::shared_ptr<const Sprite> picture = Resources::Require<Sprite>("scenery/video");
};

class CartoonVideo final : public VideoStream {
public:
    explicit CartoonVideo(std::shared_ptr<const Cartoon> cartoon) : cartoon(std::move(cartoon)) {}

    Status Follow(double positionMs, bool, bool) override {
        time = float(positionMs / 1000);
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
    constexpr std::string_view cartoonScheme = "cartoon:";
    if (url.starts_with(cartoonScheme))
        if (const auto cartoon = Resources::Load<Cartoon>(url.substr(cartoonScheme.size())))
            return std::make_unique<CartoonVideo>(cartoon);
    return IsWebUrl(url) || url.starts_with('/') ? std::make_unique<StillVideo>() : nullptr;
}

} // namespace

VideoDecoder::VideoDecoder() : open(OpenVideo) {}

} // namespace Quarrow::Runtime
