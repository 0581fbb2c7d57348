// The sound device. The game uses AudioSource and AudioMixer instead.
#pragma once

#include "runtime/audio/AudioClip.h"

#include <algorithm>
#include <atomic>
#include <string>

namespace Quarrow::Runtime {

class Speaker {
    struct Key {};

public:
    /// What is being played. Its loudness glides to each new gain, so that a change or a stop makes no click.
    struct Voice {
        AudioStream stream;
        std::atomic<float> gain = 0;
        // The device's thread writes these two.
        std::atomic<float> reached = 0; // the loudness now
        std::atomic<bool> isOver = false;
        bool stopped = false;

        void Stop() {
            gain = 0;
            stopped = true;
        }
    };

    /// Null if there is no sound device.
    static std::unique_ptr<Speaker> Open();
    explicit Speaker(Key);
    ~Speaker();

    /// False if all channels are in use, or the device is lost.
    bool HasRoom() const { return !isLost && std::ranges::count(channels, nullptr) > 0; }
    /// Null if there is no room.
    std::shared_ptr<Voice> Play(AudioStream stream, float gain);
    /// Frees the channels of the voices that have ended, or have faded out after a stop. Looks each second whether a
    /// device that was lost is back, as after a restart of the sound server, and lets the voices go on there.
    void Update();

private:
    void FindDevice();
    void Connect(std::size_t index);

    std::vector<std::shared_ptr<Voice>> channels; // null where a channel is free
    std::string driver;
    std::atomic<bool> isLost = false; // any thread sets it
    double nextSearch = 0;
};

} // namespace Quarrow::Runtime
