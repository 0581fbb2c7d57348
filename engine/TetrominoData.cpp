/*
 * Holds the built-in shapes and rotation tests as flat number lists and turns them into piece
 * definitions. Define passes each list to the two Create functions, which check its length and
 * group the numbers into points or into tests of four points.
 */
#include "engine/TetrominoData.h"

#include "engine/DravixEngineException.h"

#include <array>

namespace Quarrow::Vexa::Engine {

namespace {

// As (x, y) pairs: the two corners above the pivot, then the two below.
constexpr auto cornersOfT = std::to_array<std::int16_t>({-1, 1, 1, 1, -1, -1, 1, -1});

// The pivot moves by the entry of the old facing minus the entry of the new one.
constexpr auto testsOfI = std::to_array<std::int16_t>({
    0,  0, -1, 0,  -1, 1, 0, 1,  //
    -1, 0, 0,  0,  1,  1, 0, 1,  //
    2,  0, 0,  0,  -2, 1, 0, 1,  //
    -1, 0, 0,  1,  1,  0, 0, -1, //
    2,  0, 0,  -2, -2, 0, 0, 2,  //
});
// These entries cancel the shift that a turn gives the square. From north to east the pivot moves
// by (0, 0) - (0, -1) = (0, 1), and the piece covers the same four cells as before.
constexpr auto testsOfO = std::to_array<std::int16_t>({0, 0, 0, -1, -1, -1, -1, 0});
// Each row is one test, with a pair for each of north, east, south and west. In the second row,
// north to east gives (0, 0) - (1, 0) = (-1, 0), one column to the left.
constexpr auto testsOfOthers = std::to_array<std::int16_t>({
    0, 0, 0, 0,  0, 0, 0,  0,  //
    0, 0, 1, 0,  0, 0, -1, 0,  //
    0, 0, 1, -1, 0, 0, -1, -1, //
    0, 0, 0, 2,  0, 0, 0,  2,  //
    0, 0, 1, 2,  0, 0, -1, 2,  //
});

TetrominoData Define(TetrominoLetter letter, Point2 centre, const std::array<std::int16_t, 8>& cells,
                     std::span<const std::int16_t> tests, std::span<const std::int16_t> corners = {}) {
    return {letter, centre, CreateVector2IntList(cells), CreateVector2IntList(corners),
            CreateSuperRotationPointsList(tests)};
}

// The readers step through whole groups, so a list cut short would make them read past its end. An
// empty list passes and gives no points.
void CheckGroups(std::span<const std::int16_t> numbers, std::size_t size) {
    if (numbers.size() % size != 0)
        throw DravixEngineException("A list of points is cut short.");
}

} // namespace

std::vector<Point2Int> CreateVector2IntList(std::span<const std::int16_t> numbers) {
    CheckGroups(numbers, 2);
    std::vector<Point2Int> points;
    for (std::size_t i = 0; i < numbers.size(); i += 2)
        points.push_back({numbers[i], numbers[i + 1]});
    return points;
}

// Eight numbers make four points and so one test: the 40 numbers of testsOfI give five tests.
std::vector<SuperRotationPoints> CreateSuperRotationPointsList(std::span<const std::int16_t> numbers) {
    CheckGroups(numbers, 8);
    const std::vector<Point2Int> points = CreateVector2IntList(numbers);
    std::vector<SuperRotationPoints> tests;
    for (std::size_t i = 0; i < points.size(); i += 4)
        tests.push_back({points[i], points[i + 1], points[i + 2], points[i + 3]});
    return tests;
}

TetrominoSetData CreateDefaultTetrominoSet() {
    using enum TetrominoLetter;
    return {{
        Define(I, {0.5f, 0}, {0, 0, 1, 0, 2, 0, -1, 0}, testsOfI),
        Define(O, {0.5f, 0.5f}, {0, 0, 1, 0, 0, 1, 1, 1}, testsOfO),
        Define(T, {0, 0.5f}, {0, 0, -1, 0, 1, 0, 0, 1}, testsOfOthers, cornersOfT),
        Define(J, {0, 0.5f}, {0, 0, -1, 0, -1, 1, 1, 0}, testsOfOthers),
        Define(L, {0, 0.5f}, {0, 0, 1, 0, 1, 1, -1, 0}, testsOfOthers),
        Define(S, {0, 0.5f}, {0, 0, -1, 0, 0, 1, 1, 1}, testsOfOthers),
        Define(Z, {0, 0.5f}, {0, 0, 0, 1, -1, 1, 1, 0}, testsOfOthers),
    }};
}

} // namespace Quarrow::Vexa::Engine
