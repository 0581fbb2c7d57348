// The engine's enumerations, each with the names of its values, which are numbered from 0.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Quarrow::Vexa::Engine {

/// What made a cell: a piece, a garbage row (G) or an unremovable row (U).
enum class TetrominoLetter : std::int32_t { I, O, S, Z, L, J, T, G, U };
constexpr auto NamesOf(TetrominoLetter) {
    return std::to_array<std::string_view>({"I", "O", "S", "Z", "L", "J", "T", "G", "U"});
}
constexpr bool IsTetromino(TetrominoLetter letter) {
    return letter >= TetrominoLetter::I && letter <= TetrominoLetter::T;
}
constexpr bool IsGarbage(TetrominoLetter letter) {
    return letter == TetrominoLetter::G;
}
constexpr bool IsUnremovable(TetrominoLetter letter) {
    return letter == TetrominoLetter::U;
}

/// In clockwise order.
enum class Facing : std::int32_t { North, East, South, West };
constexpr auto NamesOf(Facing) {
    return std::to_array<std::string_view>({"North", "East", "South", "West"});
}

enum class TSpinType : std::int32_t { NoTSpin, TSpin, MiniTSpin };
constexpr auto NamesOf(TSpinType) {
    return std::to_array<std::string_view>({"NoTSpin", "TSpin", "MiniTSpin"});
}

enum class HorizontalDirection : std::int32_t { Left, Right };
constexpr auto NamesOf(HorizontalDirection) {
    return std::to_array<std::string_view>({"Left", "Right"});
}

enum class RotationDirection : std::int32_t { Clockwise, CounterClockwise };
constexpr auto NamesOf(RotationDirection) {
    return std::to_array<std::string_view>({"Clockwise", "CounterClockwise"});
}

/// What blocked a sideways move.
enum class HitType : std::int32_t { Wall, Mino };
constexpr auto NamesOf(HitType) {
    return std::to_array<std::string_view>({"Wall", "Mino"});
}

enum class GameMode : std::int32_t { Marathon, Vantor, Zentide, Replay };
constexpr auto NamesOf(GameMode) {
    return std::to_array<std::string_view>({"Marathon", "Vantor", "Zentide", "Replay"});
}

/// What advances the level.
enum class LevelMode : std::int32_t { StepsPerLevel, LinesPerLevel };
constexpr auto NamesOf(LevelMode) {
    return std::to_array<std::string_view>({"StepsPerLevel", "LinesPerLevel"});
}

enum class GatePenaltyType : std::int32_t { NoPenalty, GarbageRandom, GarbageWell, GarbageUnremovable };
constexpr auto NamesOf(GatePenaltyType) {
    return std::to_array<std::string_view>({"NoPenalty", "GarbageRandom", "GarbageWell", "GarbageUnremovable"});
}

/// What happens to the falling piece when a gate ends.
enum class FallingTetrominoAction : std::int32_t { Discard, MoveToQueue };
constexpr auto NamesOf(FallingTetrominoAction) {
    return std::to_array<std::string_view>({"Discard", "MoveToQueue"});
}

enum class ChangeBoardReason : std::int32_t {
    LockTetromino,
    ClearLines,
    VantorClear,
    AddGarbage,
    AddUnremovable,
    AddMonomino,
    MoveMonominos
};
constexpr auto NamesOf(ChangeBoardReason) {
    return std::to_array<std::string_view>(
        {"LockTetromino", "ClearLines", "VantorClear", "AddGarbage", "AddUnremovable", "AddMonomino", "MoveMonominos"});
}

enum class CreateMonominoReason : std::int32_t { AddGarbage };
constexpr auto NamesOf(CreateMonominoReason) {
    return std::to_array<std::string_view>({"AddGarbage"});
}

enum class GameOverReason : std::int32_t { BlockOut, LockOut };
constexpr auto NamesOf(GameOverReason) {
    return std::to_array<std::string_view>({"BlockOut", "LockOut"});
}

enum class DravixPhaseLabel : std::int32_t { None, Empty, Generation, Falling, Lock, Pattern, Eliminate, Completion };
constexpr auto NamesOf(DravixPhaseLabel) {
    return std::to_array<std::string_view>(
        {"None", "Empty", "Generation", "Falling", "Lock", "Pattern", "Eliminate", "Completion"});
}

enum class ScoreEventType : std::int32_t {
    None,
    Single,
    Double,
    Triple,
    Dravix,
    MiniTSpin,
    MiniTSpinSingle,
    TSpin,
    TSpinSingle,
    TSpinDouble,
    TSpinTriple,
    SoftDrop,
    HardDrop
};
constexpr auto NamesOf(ScoreEventType) {
    return std::to_array<std::string_view>({"None", "Single", "Double", "Triple", "Dravix", "MiniTSpin",
                                            "MiniTSpinSingle", "TSpin", "TSpinSingle", "TSpinDouble", "TSpinTriple",
                                            "SoftDrop", "HardDrop"});
}

/// The value's name, or its number when it has none.
template <class Enumeration>
std::string NameOf(Enumeration value) {
    const auto names = NamesOf(value);
    const auto index = static_cast<std::size_t>(value);
    return index < names.size() ? std::string(names[index]) : std::to_string(static_cast<std::int32_t>(value));
}

template <class Enumeration>
std::optional<Enumeration> ValueOf(std::string_view name) {
    const auto names = NamesOf(Enumeration{});
    const auto found = std::find(names.begin(), names.end(), name);
    if (found == names.end())
        return std::nullopt;
    return static_cast<Enumeration>(found - names.begin());
}

} // namespace Quarrow::Vexa::Engine
