// Puts the views of one role together from the pools, and gives them back: falling pieces, ghosts or previews.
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
    /// The set must outlive the factory.
    TetrominoFactory(const Engine::TetrominoSetData& data, Ref<TetrominoObject> prefab,
                     std::vector<LetterMonominoObjectPair> minoPerLetterCollection, Ref<VexaPoolManager> pools);

    // Views come at the scale and rotation of their templates. These throw for a letter without template or definition.
    Ref<TetrominoObject> CreateTetromino(const Engine::Tetromino& owner) const;
    Ref<MonominoObject> CreateMonomino(Engine::Monomino& owner) const;
    const Engine::TetrominoData& DefinitionOf(Engine::TetrominoLetter letter) const;

    /// With the cells that it still holds.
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
