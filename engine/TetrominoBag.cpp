/*
 * Deals pieces from an array of seven pointers into the piece set, which is shuffled again
 * whenever it has been dealt to its end. The constructor finds the piece for each letter, and the
 * seed alone then decides the order of the rounds.
 */
#include "engine/TetrominoBag.h"

#include "engine/DravixEngineException.h"

#include <utility>

namespace Quarrow::Vexa::Engine {

namespace {

// Goes through the whole set even after a match, so that a second definition of the letter is
// noticed.
const TetrominoData& FindOnly(const TetrominoSetData& data, TetrominoLetter letter) {
    const TetrominoData* found = nullptr;
    for (const TetrominoData& piece : data.tetrominoDatas) {
        if (piece.letter != letter)
            continue;
        if (found)
            throw DravixEngineException("The piece set defines " + NameOf(letter) + " more than once.");
        found = &piece;
    }
    if (!found)
        throw DravixEngineException("The piece set doesn't define " + NameOf(letter) + ".");
    return *found;
}

} // namespace

// The index starts at the end of the bag, so the first call already shuffles.
TetrominoBag::TetrominoBag(TetrominoBagAlgorithm algorithm, const TetrominoSetData& data, std::int32_t seed)
    : algorithm(algorithm), random7index(bag.size()), randomizer(seed) {
    using enum TetrominoLetter;
    // This order is what the first shuffle starts from, so changing it changes the pieces that a
    // seed deals.
    constexpr std::array letters{I, O, S, Z, L, J, T};
    for (std::size_t i = 0; i < letters.size(); ++i)
        bag[i] = &FindOnly(data, letters[i]);
}

const TetrominoData& TetrominoBag::GetNextTetromino() {
    switch (algorithm) {
    case TetrominoBagAlgorithm::Random7:
        return GetNextRandom7();
    }
    throw DravixEngineException("The algorithm '" + NameOf(algorithm) + "' has not been defined.");
}

const TetrominoData& TetrominoBag::GetNextRandom7() {
    if (random7index == bag.size()) {
        random7index = 0;
        // Shuffles the last round's order; every piece changes its place.
        for (std::int32_t i = 0; i < 6; ++i)
            std::swap(bag[i], bag[randomizer.Next(i + 1, 7)]);
    }
    return *bag[random7index++];
}

} // namespace Quarrow::Vexa::Engine
