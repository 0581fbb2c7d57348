// A video file from the web, in MP4 or WebM. It is fetched whole, and then decoded a little ahead of the player.
#pragma once

#include "runtime/audio/AudioTape.h"
#include "runtime/drawing/Texture.h"
#include "runtime/video/Reel.h"
#include "runtime/video/VideoDecoder.h"
#include "runtime/video/VideoFetch.h"

namespace Quarrow::Runtime {

/// When decoding is late, pictures are left out.
class FileVideo final : public VideoStream {
public:
    explicit FileVideo(const std::string& url) : url(url), fetch(url) {}
    ~FileVideo() override;

    Status Follow(const Cue& cue) override;
    Vector2 PictureSize() const override { return size; }
    void Draw(DrawList& list, const Matrix4& toWorld, Color tint) const override;

private:
    Status Open();
    void Take(VideoFile& file);
    Status Play(const Cue& cue);
    void PlaySound(const Cue& cue);
    void Show(const DecodedPicture& picture);

    const std::string url;
    VideoFetch fetch;
    std::optional<Job<VideoFile>> opening;

    double lengthMs = 0;
    Vector2 size;
    std::optional<Reel<PictureTrack>> pictures;
    std::optional<Reel<SoundTrack>> sound;
    const std::shared_ptr<AudioTape> tape = std::make_shared<AudioTape>();

    VideoMoment now, shown{-1};
    std::shared_ptr<Texture> texture;
};

} // namespace Quarrow::Runtime
