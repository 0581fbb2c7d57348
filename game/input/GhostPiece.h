// A copy of an engine's falling piece that shows where it would land.
#pragma once

#include "app/Names.h"
#include "engine/Tetromino.h"

#include <optional>

namespace Quarrow::Vexa {

class MatrixView;
class TetrominoObject;
namespace Engine {
class DravixEngine;
}
namespace Theme {
class DravixTheme;
}

class GhostPiece : public Trackable {
public:
    /// The ghost is told of each piece after everybody who has subscribed before.
    GhostPiece(Engine::DravixEngine& engine, Ref<MatrixView> view, Ref<Theme::DravixTheme> theme);

    /// Null while no piece falls, and after the hub has returned its views.
    Ref<TetrominoObject> Object() const;

private:
    void Create(const Engine::Tetromino& falling);
    void Follow(const Engine::Tetromino& falling);
    void Destroy();

    Ref<Engine::DravixEngine> engine;
    Ref<MatrixView> view;
    Ref<Theme::DravixTheme> theme;
    std::optional<Engine::Tetromino> piece;
    Ref<TetrominoObject> object;
};

} // namespace Quarrow::Vexa
