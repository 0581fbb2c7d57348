// The sound device. The game uses AudioSource and AudioMixer instead.
#pragma once

#include "runtime/audio/AudioTape.h"

#include <atomic>

namespace Quarrow::Runtime {

class Speaker {
    struct Key {};

public:
    /// A clip or a tape that is being played. Its loudness glides to each new gain, so that a change or a stop makes no
    /// click.
    struct Voice {
        std::atomic<float> gain = 0;
        std::atomic<float> reached = 0; // the loudness now, which the device's thread writes
        bool stopped = false;
        std::shared_ptr<AudioTape> tape{}; // null for a clip

        void Stop() {
            gain = 0;
            stopped = true;
        }
    };

    /// Null if there is no sound device.
    static std::unique_ptr<Speaker> Open();
    explicit Speaker(Key);
    ~Speaker();

    /// Null if all channels are in use.
    std::shared_ptr<Voice> Play(std::shared_ptr<const AudioClip> clip, float gain, bool loop);
    std::shared_ptr<Voice> Play(std::shared_ptr<AudioTape> tape, float gain);
    /// Frees the channels of the voices that have ended, or have faded out after a stop.
    void FreeChannels();

private:
    struct Channel;

    std::shared_ptr<Voice> Play(std::shared_ptr<const AudioClip> clip, std::shared_ptr<Voice> voice, bool loop);

    std::vector<Channel> channels;
};

} // namespace Quarrow::Runtime
