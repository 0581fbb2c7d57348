/*
 * Plays pieces of sound at their places on a tape and hides the jumps between them. Add and Follow
 * supply the pieces and the wanted place, while Read, on the device's thread, moves `at` on by the
 * frames it passes. The mutex guards what these three share.
 */
#include "runtime/audio/AudioTape.h"

#include <algorithm>
#include <limits>

namespace Quarrow::Runtime {

void AudioTape::Add(std::int64_t place, std::vector<std::int16_t> samples) {
    // In frames, and past the last one: 882 samples at place 1000 end at 1441. It has to be worked
    // out before the samples are moved away.
    const std::int64_t end = place + std::ssize(samples) / AudioClip::channels;
    const std::lock_guard lock(mutex);
    pieces.push_back({place, end, std::move(samples)});
}

void AudioTape::Follow(std::int64_t place, bool runs) {
    // 3675 frames, or 83 ms. With `at` at 10000, a place of 13000 changes nothing, but 14000 makes
    // the tape leap.
    constexpr std::int64_t tolerance = AudioClip::rate / 12; // some devices take their samples in bursts
    const std::lock_guard lock(mutex);
    if (std::abs(place - at) > tolerance) {
        at = place;
        hasLeapt = true;
    }
    isRunning = runs;
    // A piece goes only when both places are past it, as the tape may lag behind `place` or still
    // be set back to it.
    while (!pieces.empty() && pieces.front().end <= std::min(at, place))
        pieces.pop_front();
}

void AudioTape::Read(std::span<std::int16_t> samples) {
    const std::lock_guard lock(mutex);
    // Each round fills a stretch that is all silence or all from one piece. With `at` at 100 and a
    // long piece from 150 on, 200 frames become 50 silent ones and 150 from the piece.
    while (!samples.empty()) {
        std::int64_t count = std::ssize(samples) / AudioClip::channels;
        const std::int16_t* const source = isRunning ? SamplesHere(count) : nullptr;
        const auto stretch = samples.first(std::size_t(count * AudioClip::channels));
        if (source)
            std::copy_n(source, stretch.size(), stretch.begin());
        else
            std::ranges::fill(stretch, std::int16_t(0));
        // Going from sound to silence or back counts as a leap too, so the edges of pieces and
        // pauses don't click.
        hasLeapt |= std::exchange(isSilent, !source) != !source;
        SmoothLeap(stretch);
        samples = samples.subspan(stretch.size());
        at += isRunning ? count : 0;
    }
}

const std::int16_t* AudioTape::SamplesHere(std::int64_t& count) const {
    for (const Piece& piece : pieces) {
        if (at >= piece.end)
            continue;
        const bool isHere = at >= piece.begin;
        count = std::min(count, (isHere ? piece.end : piece.begin) - at);
        return isHere ? piece.samples.data() + (at - piece.begin) * AudioClip::channels : nullptr;
    }
    // Behind the last piece the count stays whole, so all that is left is silent.
    return nullptr;
}

/// Begins where the sound was before the leap, and lets the difference fade, so that there is no click.
void AudioTape::SmoothLeap(std::span<std::int16_t> samples) {
    constexpr float fading = 0.99f; // to a tenth in 5 ms
    using Limits = std::numeric_limits<std::int16_t>;
    const bool leaps = std::exchange(hasLeapt, false);
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const std::size_t channel = i % AudioClip::channels;
        // If the last output was 1000 and the next sample is 200, the excess is 800: the sound
        // goes on at 1000 and then nears the new samples. As `last` includes the excess, a leap
        // during a fade is smooth too.
        if (leaps && i < AudioClip::channels)
            excess[channel] = last[channel] - samples[i];
        // The sum can exceed 16 bits, so it is limited before the conversion.
        last[channel] = std::clamp(samples[i] + excess[channel], float(Limits::min()), float(Limits::max()));
        samples[i] = std::int16_t(last[channel]);
        excess[channel] *= fading;
    }
}

} // namespace Quarrow::Runtime
