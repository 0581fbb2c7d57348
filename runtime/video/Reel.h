// Decodes one track of a video file ahead of the player, in jobs.
#pragma once

#include "runtime/device/Jobs.h"
#include "runtime/video/codecs/Codecs.h"

#include <deque>
#include <functional>

namespace Quarrow::Runtime {

/// A moment of a video that is shown round after round. Each return to an earlier moment begins a new round.
struct VideoMoment {
    int round = 0;
    double ms = 0;

    auto operator<=>(const VideoMoment&) const = default;
};

template <class Source>
class Reel {
public:
    using Piece = typename Source::Piece;
    struct Placed {
        VideoMoment begin;
        Piece piece;
    };

    explicit Reel(std::unique_ptr<Source> source) : drive(std::make_shared<Drive>(std::move(source))) {}
    Reel(const Reel&) = delete;
    /// Never waits for a job that still decodes.
    ~Reel() {
        drive->source->isAbandoned = true;
        if (job)
            job->Forget();
        Jobs::Run([own = std::move(drive)]() mutable { own.reset(); }); // there is much to free
    }

    Source& Decoder() const { return *drive->source; }

    /// Keeps the pieces from this moment on, and decodes more if there are few. A video that loops is decoded beyond
    /// its end. Passes on what has newly been decoded. Throws if decoding has failed.
    void Follow(VideoMoment now, bool loops, const std::function<void(const Placed&)>& onDecoded = {}) {
        if (job && job->IsDone())
            Take(std::exchange(job, std::nullopt)->Result(), onDecoded);
        while (pieces.size() > 1 && pieces[1].begin <= now) {
            spent.push_back(std::move(pieces.front().piece));
            pieces.pop_front();
        }
        if (!job && pieces.size() < mostPieces && (!isAtEnd || loops || now.round > drive->round))
            job = Jobs::Run([own = drive, now, loops, count = mostPieces - pieces.size(),
                             old = std::exchange(spent, {})]() mutable {
                for (Piece& piece : old)
                    own->source->Recycle(std::move(piece));
                return std::exchange(own, nullptr)->Decode(now, loops, count);
            });
    }

    /// What is to be shown at the moment that was followed last, or else the latest before it. Null before the first.
    const Placed* Current() const { return pieces.empty() ? nullptr : &pieces.front(); }

private:
    static constexpr std::size_t mostPieces = 8;

    struct Batch {
        std::vector<Placed> pieces;
        bool isAtEnd = false;
    };

    /// Belongs to the job while there is one.
    struct Drive {
        explicit Drive(std::unique_ptr<Source> source) : source(std::move(source)) {}

        Batch Decode(VideoMoment from, bool loops, std::size_t count) {
            Batch batch;
            if (from.round > round)
                Begin(from.round);
            while (batch.pieces.size() < count && !source->isAbandoned)
                if (std::optional<Piece> piece = source->Next(round == from.round ? from.ms : 0)) {
                    batch.pieces.push_back({{round, piece->beginMs}, std::move(*piece)});
                    isFruitless = false;
                } else if (loops && !isFruitless) {
                    Begin(round + 1);
                } else {
                    batch.isAtEnd = true;
                    break;
                }
            return batch;
        }

        void Begin(int newRound) {
            source->Rewind();
            round = newRound;
            isFruitless = true;
        }

        const std::unique_ptr<Source> source;
        int round = 0;
        bool isFruitless = false; // whether this round has had no piece yet
    };

    void Take(Batch& batch, const std::function<void(const Placed&)>& onDecoded) {
        isAtEnd = batch.isAtEnd;
        for (Placed& placed : batch.pieces) {
            if (onDecoded)
                onDecoded(placed);
            pieces.push_back(std::move(placed));
        }
    }

    std::shared_ptr<Drive> drive;
    std::deque<Placed> pieces;
    std::vector<Piece> spent;
    std::optional<Job<Batch>> job;
    bool isAtEnd = false;
};

} // namespace Quarrow::Runtime
