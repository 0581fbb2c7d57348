// Reads the views that the engine's pieces and cells carry in their untyped slots. A slot is filled by assigning a Ref
// of the type that is read here, and emptied with reset().
#pragma once

#include "engine/Monomino.h"
#include "engine/Tetromino.h"
#include "game/board/TetrominoObject.h"

namespace Quarrow::Vexa {

/// Null if the slot is empty or holds something else.
template <class View>
Ref<View> ViewIn(const std::any& slot) {
    const Ref<View>* view = std::any_cast<Ref<View>>(&slot);
    return view ? *view : nullptr;
}

inline Ref<TetrominoObject> ViewOf(const Engine::Tetromino& tetromino) {
    return ViewIn<TetrominoObject>(tetromino.tetrominoObject);
}

inline Ref<TetrominoObject> PreviewOf(const Engine::Tetromino& tetromino) {
    return ViewIn<TetrominoObject>(tetromino.previewObject);
}

inline Ref<MonominoObject> ViewOf(const Engine::Monomino& monomino) {
    return ViewIn<MonominoObject>(monomino.monominoObject);
}

} // namespace Quarrow::Vexa
