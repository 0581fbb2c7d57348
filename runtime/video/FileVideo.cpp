/*
 * Plays a video file in stages that Follow drives once a frame: the fetch brings the bytes, a job
 * opens them with the codec library, and Take hands the tracks to two reels. From then on Play
 * moves the reels to the player's time, uploads a new picture when one is due and feeds the sound
 * to the tape. The pictures decide whether the stream is ready; sound may fail without ending the
 * video.
 */
#include "runtime/video/FileVideo.h"

#include "runtime/audio/AudioMixer.h"
#include "runtime/core/Log.h"
#include "runtime/core/Screen.h"
#include "runtime/device/Files.h"
#include "runtime/drawing/DrawList.h"
#include "runtime/drawing/SmoothShapes.h"

#include <dlfcn.h>

#include <cmath>

namespace Quarrow::Runtime {

namespace {

using Opener = decltype(&OpenVideoFile);

// The library is never closed, since the function that is returned lies in it.
Opener LoadCodecs() {
    void* const library = dlopen(BesideThisProgram("vexa-codecs.so").c_str(), RTLD_LAZY | RTLD_LOCAL);
    void* const opener = library ? dlsym(library, "OpenVideoFile") : nullptr;
    if (!opener)
        throw Exception(dlerror());
    return reinterpret_cast<Opener>(opener);
}

VideoFile OpenFile(std::shared_ptr<const std::string> bytes) {
    // Loaded by the first video that gets here. If that throws, the static stays uninitialised and
    // the next call tries again.
    static const Opener open = LoadCodecs();
    VideoFile file;
    open(std::move(bytes), file);
    return file;
}

} // namespace

FileVideo::~FileVideo() {
    if (opening)
        opening->Forget();
    tape->isOver = true;
}

VideoStream::Status FileVideo::Follow(const Cue& cue) {
    try {
        return pictures ? Play(cue) : Open();
    } catch (const std::exception& fault) {
        Log::Warning(std::string("A video can't be decoded: ") + fault.what());
        // The kept copy has to go, or the next attempt would read the same bytes from the cache.
        fetch.Forget();
        return {.error = VideoError::DecodeFailed};
    }
}

VideoStream::Status FileVideo::Open() {
    // Once the job exists, the fetch is no longer followed. The frame that takes its result still
    // reports not ready, and the next one goes to Play.
    if (opening) {
        if (opening->IsDone())
            Take(opening->Result());
        return {};
    }
    if (const std::shared_ptr<const std::string> bytes = fetch.Follow())
        opening = Jobs::Run([bytes] { return OpenFile(bytes); });
    if (fetch.Error().empty())
        return {};
    Log::Warning(url + ": " + fetch.Error());
    return {.error = VideoError::LoadFailed};
}

void FileVideo::Take(VideoFile& file) {
    lengthMs = file.lengthMs;
    size = {file.width, file.height};
    pictures.emplace(std::move(file.pictures));
    pictures->Decoder().usefulWidth = float(Screen::Width());
    if (file.sound) {
        sound.emplace(std::move(file.sound));
        AudioMixer::Play(tape);
    }
    // The job goes last, because file refers to its result.
    opening.reset();
}

VideoStream::Status FileVideo::Play(const Cue& cue) {
    // A position that falls begins a new round: after {0, 9900}, a cue at 100 gives {1, 100}. A
    // seek backwards counts like a loop, so moments never decrease, as the reels need.
    now = {now.round + (cue.positionMs < now.ms), cue.positionMs};
    pictures->Follow(now, cue.loops);
    if (sound)
        PlaySound(cue);
    const auto* const current = pictures->Current();
    if (!current)
        return {};
    // shown starts in round -1, which no picture has, so the first one is always uploaded.
    if (std::exchange(shown, current->begin) != current->begin)
        Show(current->piece);
    // Late decoding leaves an old picture in place. One that ends at 1040 ms isn't in time at 1050
    // ms, though it is still drawn.
    const bool isInTime = current->begin.round == now.round && now.ms < current->piece.endMs;
    return {.ready = isInTime, .lengthMs = lengthMs};
}

void FileVideo::PlaySound(const Cue& cue) {
    // Rounds lie one after the other on the tape. With a length of 2000 ms, 500 ms into round 1 is
    // placed at 2500 ms, so it doesn't fall on the sound of round 0.
    const auto placeOf = [this](VideoMoment moment) {
        return std::llround((moment.round * lengthMs + moment.ms) * AudioClip::rate / 1000);
    };
    // Caught here rather than in Follow, so that the pictures go on in silence.
    try {
        sound->Follow(now, cue.loops,
                      [&](const auto& decoded) { tape->Add(placeOf(decoded.begin), decoded.piece.samples); });
    } catch (const std::exception& fault) {
        Log::Warning(std::string("A video's sound can't be decoded: ") + fault.what());
        sound.reset();
    }
    tape->volume = cue.isMuted ? 0 : 1;
    tape->Follow(placeOf(now), cue.isPlaying);
}

void FileVideo::Show(const DecodedPicture& picture) {
    if (!texture || texture->Size() != Vector2(picture.width, picture.height))
        texture = std::make_shared<Texture>(picture.width, picture.height);
    texture->Write(0, 0, picture.width, picture.height, picture.pixels);
}

// Needs an earlier ready status, as there are no pictures before. It also tells the decoder the
// width in pixels that is of use: on a screen 2000 wide, a display of 100 still asks for 500.
void FileVideo::Draw(DrawList& list, const Matrix4& toWorld, Color tint) const {
    const Vector2 density = list.PixelsPerUnitByAxis(toWorld);
    const float leastWidth = float(Screen::Width()) / 4; // the display may be about to grow
    pictures->Decoder().usefulWidth = std::max(leastWidth, density.x * size.x);
    Mesh& mesh = list.Scratch();
    AddSmoothQuad(mesh, {{}, size}, {{}, Vector2(1)}, 1.0f / density);
    list.Add(mesh, toWorld, tint, texture.get());
}

} // namespace Quarrow::Runtime
