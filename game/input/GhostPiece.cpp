/*
 * Keeps a ghost object in step with the falling piece through the engine's events: a spawn creates
 * it, an update turns it and puts it at the drop point, and a lock, a destroyed piece or a hold
 * removes it.
 */
#include "game/input/GhostPiece.h"

#include "engine/DravixEngine.h"
#include "game/board/MatrixView.h"
#include "game/board/TetrominoObject.h"
#include "themes/framework/DravixTheme.h"

namespace Quarrow::Vexa {

GhostPiece::GhostPiece(Engine::DravixEngine& engine, Ref<MatrixView> view, Ref<Theme::DravixTheme> theme)
    : engine(engine), view(std::move(view)), theme(std::move(theme)) {
    Engine::DravixEngineObservables& bus = engine.Observables();
    const auto destroy = [this](auto&&...) { Destroy(); };
    bus.OnSpawnTetromino.Add(this, &GhostPiece::Create);
    bus.OnUpdateTetromino.Add(this, &GhostPiece::Follow);
    bus.OnLockTetromino.Add(this, destroy);
    bus.OnDestroyTetromino.Add(this, destroy);
    bus.OnHold.Add(this, destroy);
}

Ref<TetrominoObject> GhostPiece::Object() const {
    // The object counts only while it still shows this ghost's piece; otherwise Follow and Destroy
    // leave it alone.
    return object && object->Tetromino() == &*piece ? object : nullptr;
}

void GhostPiece::Create(const Engine::Tetromino& falling) {
    Destroy(); // a handler that throws on a lock keeps that event from the ghost
    // The object must be made from the stored copy, not from the falling piece, because Object()
    // compares addresses.
    object = theme->CreateGhost(piece.emplace(falling.Data()));
}

void GhostPiece::Follow(const Engine::Tetromino& falling) {
    if (!Object())
        return;
    piece->SetRotationFromTetromino(falling);
    piece->SetPoint(engine->CalculateDropPoint(falling));
    view->UpdateTetrominoObjectSilent(object);
}

void GhostPiece::Destroy() {
    if (Object())
        theme->DestroyGhost(object);
    object = nullptr;
}

} // namespace Quarrow::Vexa
