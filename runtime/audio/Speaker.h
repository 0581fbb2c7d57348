// The sound device. The game uses AudioSource and AudioMixer.
#pragma once

#include "runtime/audio/AudioClip.h"

#include <atomic>

namespace Quarrow::Runtime {

class Speaker {
    struct Key {};

public:
    /// One playing of a clip. Its loudness glides to each new gain, so that neither a change nor a stop clicks.
    struct Voice {
        std::atomic<float> gain = 0;
        std::atomic<float> reached = 0; // the device's thread writes it
        bool stopped = false;

        void Stop() {
            gain = 0;
            stopped = true;
        }
    };

    /// Null when there is no device.
    static std::unique_ptr<Speaker> Open();
    explicit Speaker(Key);
    ~Speaker();

    /// Null when all channels are taken.
    std::shared_ptr<Voice> Play(std::shared_ptr<const AudioClip> clip, float gain, bool loop);
    /// Of the voices that have ended or died away.
    void FreeChannels();

private:
    struct Channel;
    std::vector<Channel> channels;
};

} // namespace Quarrow::Runtime
