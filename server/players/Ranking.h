// The order of the players who have points in a season, in one place. It is kept in the database, so that it is there
// at once after a start, and a change that fails leaves no trace.
//
// A ranking is divided into blocks of at most a few hundred players, whose sizes are stored. So a position is found by
// adding up the sizes of the blocks before it, and counting only within its own.
#pragma once

#include "server/storage/Database.h"

namespace Quarrow::Local {

struct Standing {
    std::string gamerId;
    std::int64_t points;
    std::int64_t reached; // of equal points, the lower number ranks first
};

class Ranking {
public:
    /// Without an id, there is no such ranking yet, which reads as an empty one.
    Ranking(Database& database, std::int64_t id = 0) : database(&database), id(id) {}

    int Size() const;
    /// Counted from 0. For those who aren't in the ranking, it is the position that they would have.
    int PositionOf(const Standing& standing) const;
    /// At most this many, from this position on. Best first.
    std::vector<Standing> From(int position, int most) const;

    void Add(const Standing& standing);
    /// The standing must be the one that was added.
    void Remove(const Standing& standing);
    /// Prepares a ranking that is new in the database.
    void Begin();

private:
    static constexpr int mostInBlock = 512;

    struct Block {
        std::int64_t minusPoints, number; // where it begins
        std::int64_t size;
    };
    Block BlockAt(std::int64_t minusPoints, std::int64_t number) const;
    void Resize(const Block& block, std::int64_t size);
    void Split(const Block& block);
    void Merge(const Block& block);

    Database* database;
    std::int64_t id;
};

} // namespace Quarrow::Local
