// The engine's enumerations. Recorded games and rule sets call the values by their names here.
#pragma once

#include "base/Enumeration.h"

#include <cstdint>

namespace Quarrow::Vexa::Engine {

/// What made a cell: a piece, a garbage row (G) or an unremovable row (U).
enum class TetrominoLetter : std::int32_t { I, O, S, Z, L, J, T, G, U };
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

enum class TSpinType : std::int32_t { NoTSpin, TSpin, MiniTSpin };

enum class HorizontalDirection : std::int32_t { Left, Right };

enum class RotationDirection : std::int32_t { Clockwise, CounterClockwise };

/// What blocked a sideways move.
enum class HitType : std::int32_t { Wall, Mino };

enum class GameMode : std::int32_t { Marathon, Vantor, Zentide, Replay };

/// What advances the level.
enum class LevelMode : std::int32_t { StepsPerLevel, LinesPerLevel };

enum class GatePenaltyType : std::int32_t { NoPenalty, GarbageRandom, GarbageWell, GarbageUnremovable };

/// What happens to the falling piece when a gate ends.
enum class FallingTetrominoAction : std::int32_t { Discard, MoveToQueue };

enum class ChangeBoardReason : std::int32_t {
    LockTetromino,
    ClearLines,
    VantorClear,
    AddGarbage,
    AddUnremovable,
    AddMonomino,
    MoveMonominos
};

enum class CreateMonominoReason : std::int32_t { AddGarbage };

enum class GameOverReason : std::int32_t { BlockOut, LockOut };

enum class DravixPhaseLabel : std::int32_t { None, Empty, Generation, Falling, Lock, Pattern, Eliminate, Completion };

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

} // namespace Quarrow::Vexa::Engine
