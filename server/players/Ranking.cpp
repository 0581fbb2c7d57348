/*
 * Ranks standings by negated points and then by number, so that one ascending order puts the best
 * first. A player belongs to the last block that begins at or before its key, which BlockAt finds;
 * the player's row doesn't name the block. Add and Remove change that row and the block's size,
 * then split or merge the block if needed. Begin must come before the first Add, since Resize only
 * updates a block that exists.
 */
#include "server/players/Ranking.h"

#include <limits>

namespace Quarrow::Local {

namespace {

// Even the highest possible points, negated, aren't below this, so the first block takes in
// whatever ranks before the others.
constexpr std::int64_t beforeAll = -std::numeric_limits<std::int64_t>::max();

} // namespace

int Ranking::Size() const {
    return int(std::get<0>(
        database->Rows<std::int64_t>("SELECT coalesce(sum(size), 0) FROM ranking_blocks WHERE ranking = ?1", {id})[0]));
}

int Ranking::PositionOf(const Standing& standing) const {
    const Block block = BlockAt(-standing.points, standing.reached);
    // With blocks of 300 and 200 before its own, and 40 better players within that, a standing is
    // at position 540. The upper bounds are strict, so the player itself isn't counted.
    const auto [before] = database->Rows<std::int64_t>(
        "SELECT coalesce(sum(size), 0) FROM ranking_blocks WHERE ranking = ?1 AND (minus_points, number) < (?2, ?3)",
        {id, block.minusPoints, block.number})[0];
    const auto [within] =
        database->Rows<std::int64_t>("SELECT count(*) FROM ranked_players WHERE ranking = ?1"
                                     " AND (minus_points, number) >= (?2, ?3) AND (minus_points, number) < (?4, ?5)",
                                     {id, block.minusPoints, block.number, -standing.points, standing.reached})[0];
    return int(before + within);
}

std::vector<Standing> Ranking::From(int position, int most) const {
    Block block{};
    std::int64_t skipped = 0;
    for (const auto& [minusPoints, number, size] : database->Rows<std::int64_t, std::int64_t, std::int64_t>(
             "SELECT minus_points, number, size FROM ranking_blocks WHERE ranking = ?1 ORDER BY minus_points, number",
             {id})) {
        // Here block is still the previous one. With sizes 300, 200 and 250 and position 450, the
        // loop stops at the second block with 300 skipped, so the offset is 150. For a position
        // past the end it stays at the last block, and the offset leaves no rows.
        skipped += block.size;
        block = {minusPoints, number, size};
        if (skipped + size > position)
            break;
    }
    std::vector<Standing> standings;
    // Only a lower bound is given, so the result may run on into later blocks. A join doesn't
    // promise to keep the inner order, so the outer query sorts again.
    for (const auto& [gamerId, points, number] : database->Rows<std::string, std::int64_t, std::int64_t>(
             "SELECT player, points, number FROM (SELECT number FROM ranked_players"
             " WHERE ranking = ?1 AND (minus_points, number) >= (?2, ?3)"
             " ORDER BY minus_points, number LIMIT ?4 OFFSET ?5)"
             " JOIN season_points USING (number) ORDER BY points DESC, number",
             {id, block.minusPoints, block.number, most, position - skipped}))
        standings.push_back({gamerId, points, number});
    return standings;
}

void Ranking::Begin() {
    database->Run("INSERT INTO ranking_blocks (ranking, minus_points, number, size) VALUES (?1, ?2, 0, 0)",
                  {id, beforeAll});
}

void Ranking::Add(const Standing& standing) {
    database->Run("INSERT INTO ranked_players (ranking, minus_points, number) VALUES (?1, ?2, ?3)",
                  {id, -standing.points, standing.reached});
    Block block = BlockAt(-standing.points, standing.reached);
    Resize(block, ++block.size);
    if (block.size > mostInBlock)
        Split(block);
}

void Ranking::Remove(const Standing& standing) {
    database->Run("DELETE FROM ranked_players WHERE ranking = ?1 AND minus_points = ?2 AND number = ?3",
                  {id, -standing.points, standing.reached});
    Block block = BlockAt(-standing.points, standing.reached);
    Resize(block, --block.size);
    // The first block is left alone however small it gets, for there is none before it to join.
    if (block.size < mostInBlock / 4 && block.minusPoints != beforeAll)
        Merge(block);
}

Ranking::Block Ranking::BlockAt(std::int64_t minusPoints, std::int64_t number) const {
    for (const auto& [begin, beginNumber, size] : database->Rows<std::int64_t, std::int64_t, std::int64_t>(
             "SELECT minus_points, number, size FROM ranking_blocks WHERE ranking = ?1"
             " AND (minus_points, number) <= (?2, ?3) ORDER BY minus_points DESC, number DESC LIMIT 1",
             {id, minusPoints, number}))
        return {begin, beginNumber, size};
    return {};
}

void Ranking::Resize(const Block& block, std::int64_t size) {
    database->Run("UPDATE ranking_blocks SET size = ?4 WHERE ranking = ?1 AND minus_points = ?2 AND number = ?3",
                  {id, block.minusPoints, block.number, size});
}

void Ranking::Split(const Block& block) {
    // A block of 513 keeps 256, and the new one begins with the player at offset 256 and gets 257.
    // Add must have inserted its row by then, as the offset counts the stored rows.
    const std::int64_t first = block.size / 2;
    database->Run("INSERT INTO ranking_blocks (ranking, minus_points, number, size)"
                  " SELECT ranking, minus_points, number, ?4 FROM ranked_players"
                  " WHERE ranking = ?1 AND (minus_points, number) >= (?2, ?3)"
                  " ORDER BY minus_points, number LIMIT 1 OFFSET ?5",
                  {id, block.minusPoints, block.number, block.size - first, first});
    Resize(block, first);
}

/// Joins a small block to the one before it, if that has room.
void Ranking::Merge(const Block& block) {
    // A key just below the block's own beginning leads to the block before it.
    const Block before = BlockAt(block.minusPoints, block.number - 1);
    // Half the limit leaves room to grow: 127 and 129 are joined to 256, which takes 257 more
    // players to be split again.
    if (before.size + block.size > mostInBlock / 2)
        return;
    // The players' rows stay untouched: without this beginning, their keys fall to the block
    // before.
    database->Run("DELETE FROM ranking_blocks WHERE ranking = ?1 AND minus_points = ?2 AND number = ?3",
                  {id, block.minusPoints, block.number});
    Resize(before, before.size + block.size);
}

} // namespace Quarrow::Local
