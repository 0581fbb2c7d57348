// How loud a theme's tune, the landing of a piece and the clear of a row are, as a game plays them.
#pragma once

#include "runtime/audio/AudioMixer.h"
#include "runtime/core/Time.h"
#include "tests/themes/framework/ThemedBoard.h"

#include <cmath>
#include <numeric>

namespace Quarrow::Vexa {

/// Sounds that play together.
class SoundMix {
public:
    void Add(const AudioSource& source) {
        if (sounds.empty())
            begin = Time::RealNow();
        sounds.push_back({source.clip, source.volume, Time::RealNow() - begin});
    }
    bool Has(const AudioClip& clip) const {
        return std::ranges::any_of(sounds, [&](const Sound& sound) { return sound.clip.get() == &clip; });
    }
    SoundMix Without(const SoundMix& others) const {
        SoundMix rest = *this;
        std::erase_if(rest.sounds, [&](const Sound& sound) { return others.Has(*sound.clip); });
        return rest;
    }

    // Both are in LUFS, as the sound device gets them.
    double LoudestMoment() const { return Loudness(std::ranges::max(Powers())); }
    double MeanLoudness() const {
        const std::vector<double> powers = Powers();
        return Loudness(std::accumulate(powers.begin(), powers.end(), 0.0) / double(powers.size()));
    }

private:
    struct Sound {
        std::shared_ptr<const AudioClip> clip;
        float volume;
        double start;
    };

    struct Filter {
        std::array<double, 5> factors; // of the last three samples, and of the last two results
        std::array<double, 4> past{};

        double operator()(double sample) {
            const auto& [b0, b1, b2, a1, a2] = factors;
            const auto [x1, x2, y1, y2] = past;
            const double result = b0 * sample + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            past = {sample, x1, result, y1};
            return result;
        }
    };

    static double Loudness(double power) { return 10 * std::log10(power) - 0.691; }

    std::vector<float> Samples() const {
        std::vector<float> mix;
        for (const auto& [clip, volume, start] : sounds) {
            const std::vector<std::int16_t> samples = clip->Samples();
            const std::size_t first = AudioClip::channels * std::size_t(start * AudioClip::rate);
            mix.resize(std::max(mix.size(), first + samples.size()));
            for (std::size_t i = 0; i < samples.size(); ++i)
                mix[first + i] += AudioMixer::headroom * volume * float(samples[i]) / 32768;
        }
        return mix;
    }
    /// Gives the mean power of every stretch of 0.4 s; one begins each 0.1 s. The two filters imitate the ear as ITU-R
    /// BS.1770 tells, for the rate of the clips.
    std::vector<double> Powers() const {
        constexpr Filter head{{1.53084123005, -2.65097999515, 1.16907907992, -1.66365511326, 0.71259542807}};
        constexpr Filter lowCut{{0.99459217735, -1.98918435471, 0.99459217735, -1.98916967363, 0.98919903579}};
        constexpr std::size_t tenth = AudioClip::rate / 10, stretch = 4;
        std::array<std::array<Filter, 2>, AudioClip::channels> ears;
        ears.fill({head, lowCut});

        const std::vector<float> samples = Samples();
        std::vector<double> tenths(std::max(samples.size() / AudioClip::channels / tenth + 1, stretch));
        for (std::size_t i = 0; i < samples.size(); ++i) {
            auto& [first, second] = ears[i % AudioClip::channels];
            const double heard = second(first(samples[i]));
            tenths[i / AudioClip::channels / tenth] += heard * heard / tenth;
        }
        std::vector<double> powers;
        for (auto from = tenths.begin(); tenths.end() - from >= std::ptrdiff_t(stretch); ++from)
            powers.push_back(std::accumulate(from, from + stretch, 0.0) / stretch);
        return powers;
    }

    std::vector<Sound> sounds;
    double begin = 0;
};

/// What is heard of a theme while bars are dropped until one of them fills a row.
class SoundsOfLandings : public Trackable {
public:
    SoundMix start;        // with the tune
    SoundMix landing;      // without a full row
    SoundMix landingOnRow; // the one that fills the row
    /// The sounds that only a landing with a full row has.
    SoundMix Clear() const { return landingOnRow.Without(landing); }

    SoundsOfLandings(Testing::Stage& stage, const std::string& theme) {
        AudioMixer::Current().OnPlay.Add(this, [this](const AudioSource& source) { heard.Add(source); });
        const ThemedBoard board(theme, ThemedBoard::Bars());
        start = std::exchange(heard, {});
        for (const auto& inputs : ThemedBoard::rowOfBars) {
            board.Enter(inputs);
            heard = {};
            board.Game().ApplyEvent(ThemedBoard::Input::HardDrop);
            while (board.Game().CurrentPhase() != Engine::DravixPhaseLabel::Falling) {
                stage.Frame();
                board.Advance(1);
            }
            (&inputs == &ThemedBoard::rowOfBars.front() ? landing : landingOnRow) = heard;
        }
    }

private:
    SoundMix heard;
};

} // namespace Quarrow::Vexa
