// Mixes the sounds that the game plays, at the pace of a film.
#pragma once

#include "runtime/audio/AudioSource.h"

namespace Quarrow::Films {

class Soundtrack : public Trackable {
public:
    /// From now on, it takes all that AudioSources begin to play.
    Soundtrack();

    /// The next samples. The left and the right channel take turns.
    std::vector<float> Mix(double seconds);

private:
    struct Voice {
        Runtime::AudioStream stream;
        float gain;
    };

    std::vector<Voice> voices;
    double samplesDue = 0;
};

} // namespace Quarrow::Films
