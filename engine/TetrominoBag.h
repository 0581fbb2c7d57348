// Deals the seven pieces in shuffled rounds.
#pragma once

#include "engine/SeededRandom.h"
#include "engine/TetrominoData.h"

#include <array>

namespace Quarrow::Vexa::Engine {

enum class TetrominoBagAlgorithm : std::int32_t { Random7 };

class TetrominoBag {
public:
    /// The set must define each of the seven letters exactly once, and outlive the bag.
    TetrominoBag(TetrominoBagAlgorithm algorithm, const TetrominoSetData& data, std::int32_t seed);

    const TetrominoData& GetNextTetromino();

private:
    const TetrominoData& GetNextRandom7();

    TetrominoBagAlgorithm algorithm;
    std::array<const TetrominoData*, 7> bag{};
    std::size_t random7index; // of the next piece; at the end of the bag a new shuffle is due
    SeededRandom randomizer;
};

class SpawnController {
public:
    SpawnController(std::int32_t seed, const TetrominoSetData& tetrominoSet)
        : bag(TetrominoBagAlgorithm::Random7, tetrominoSet, seed) {}

    const TetrominoData& GetNextTetromino() { return bag.GetNextTetromino(); }

private:
    TetrominoBag bag;
};

} // namespace Quarrow::Vexa::Engine
