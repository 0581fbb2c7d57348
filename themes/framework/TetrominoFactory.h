// Assembles views from pooled objects, and returns them to their pools. A board has one factory for falling pieces, one
// for ghosts and one for previews.
#pragma once

#include "engine/Monomino.h"
#include "engine/Tetromino.h"
#include "game/board/TetrominoObject.h"

namespace Quarrow::Vexa {
class VexaPoolManager;
}

namespace Quarrow::Vexa::Theme {

/// A letter and the template of its cells.
using LetterMonominoObjectPair = std::pair<Engine::TetrominoLetter, Ref<MonominoObject>>;

class TetrominoFactory {
public:
    /// `data` must outlive the factory.
    TetrominoFactory(const Engine::TetrominoSetData& data, Ref<TetrominoObject> prefab,
                     std::vector<LetterMonominoObjectPair> minoPerLetterCollection, Ref<VexaPoolManager> pools);

    // New views have the scale and rotation of their templates. These throw if a letter isn't known.
    Ref<TetrominoObject> CreateTetromino(const Engine::Tetromino& owner) const;
    Ref<MonominoObject> CreateMonomino(Engine::Monomino& owner) const;
    const Engine::TetrominoData& DefinitionOf(Engine::TetrominoLetter letter) const;

    /// Also returns the cells that the piece still holds.
    void DestroyTetromino(const Ref<TetrominoObject>& tetrominoObject) const;
    void DestroyMonominos(std::span<const Ref<MonominoObject>> monominoObjects) const;
    void DestroyMonomino(const Ref<MonominoObject>& monominoObject) const;

private:
    const Ref<MonominoObject>& TemplateOf(Engine::TetrominoLetter letter) const;

    const Engine::TetrominoSetData* data;
    Ref<TetrominoObject> prefab;
    std::vector<LetterMonominoObjectPair> minoPerLetterCollection;
    Ref<VexaPoolManager> pools;
};

} // namespace Quarrow::Vexa::Theme
