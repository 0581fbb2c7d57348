// Sound that arrives in pieces while it plays. AudioMixer::Play makes a tape audible.
#pragma once

#include "runtime/audio/AudioClip.h"

#include <array>
#include <deque>
#include <mutex>

namespace Quarrow::Runtime {

/// A place on the tape counts frames, of which each has a sample for every channel. Where no piece lies, it is silent.
class AudioTape {
public:
    // Only the main thread uses these two.
    float volume = 1; // from 0 to 1
    bool isOver = false;

    /// Pieces must come in their order on the tape.
    void Add(std::int64_t place, std::vector<std::int16_t> samples);
    /// Tells where the tape should be now, and whether it runs. It keeps its own pace, and leaps only when it has gone
    /// wrong by more than anyone overhears.
    void Follow(std::int64_t place, bool runs);

    /// Takes the next samples. The sound device's thread calls this.
    void Read(std::span<std::int16_t> samples);

private:
    struct Piece {
        std::int64_t begin, end;
        std::vector<std::int16_t> samples;
    };

    /// Null where no piece lies. Shortens the count, of frames, to what is alike.
    const std::int16_t* SamplesHere(std::int64_t& count) const;
    void SmoothLeap(std::span<std::int16_t> samples);

    std::mutex mutex;
    std::deque<Piece> pieces;
    std::int64_t at = 0;
    bool isRunning = false, isSilent = true, hasLeapt = false;
    std::array<float, AudioClip::channels> last{}, excess{};
};

} // namespace Quarrow::Runtime
