/*
 * Builds the views of pieces and cells from pooled objects and gives them back. Creation looks up
 * the letter's template, takes each view through TakeView, and then binds it to its engine object
 * with Setup. Destruction pushes the views to the pools again, the cells one by one. The factory
 * keeps no list of the views that it has handed out, so its caller must return them.
 */
#include "themes/framework/TetrominoFactory.h"

#include "app/pools/PoolMembers.h"
#include "app/pools/VexaPoolManager.h"

namespace Quarrow::Vexa::Theme {

namespace {
template <class View>
Ref<View> TakeView(VexaPoolManager& pools, const Ref<View>& original) {
    // A pooled view can still carry changes from its last use, so it is made like its template
    // before it is handed out.
    const Ref<View> view = pools.Get(original);
    PoolMembers::MakeLike(view->Object(), original->Object());
    return view;
}
} // namespace

TetrominoFactory::TetrominoFactory(const Engine::TetrominoSetData& data, Ref<TetrominoObject> prefab,
                                   std::vector<LetterMonominoObjectPair> minoPerLetterCollection,
                                   Ref<VexaPoolManager> pools)
    : data(&data), prefab(prefab), minoPerLetterCollection(std::move(minoPerLetterCollection)), pools(pools) {}

Ref<TetrominoObject> TetrominoFactory::CreateTetromino(const Engine::Tetromino& owner) const {
    // Both lookups can throw, so they come before anything is taken from a pool; a failure then
    // leaves no view behind.
    const Engine::TetrominoData& definition = DefinitionOf(owner.Letter());
    const Ref<MonominoObject>& cellTemplate = TemplateOf(owner.Letter());
    const Ref<TetrominoObject> view = TakeView(*pools, prefab);
    std::array<Ref<MonominoObject>, 4> cells;
    for (Ref<MonominoObject>& cell : cells)
        cell = TakeView(*pools, cellTemplate);
    view->Setup(owner, definition.monominosPoints, cells[0], cells[1], cells[2], cells[3]);
    return view;
}

Ref<MonominoObject> TetrominoFactory::CreateMonomino(Engine::Monomino& owner) const {
    const Ref<MonominoObject> view = TakeView(*pools, TemplateOf(owner.Letter()));
    view->Setup(owner);
    return view;
}

void TetrominoFactory::DestroyTetromino(const Ref<TetrominoObject>& tetrominoObject) const {
    const std::vector<Ref<MonominoObject>> cells = tetrominoObject->MonominoObjects(); // it forgets them in its pool
    pools->Push(tetrominoObject);
    DestroyMonominos(cells);
}

void TetrominoFactory::DestroyMonominos(std::span<const Ref<MonominoObject>> monominoObjects) const {
    for (const Ref<MonominoObject>& cell : monominoObjects)
        DestroyMonomino(cell);
}

void TetrominoFactory::DestroyMonomino(const Ref<MonominoObject>& monominoObject) const {
    pools->Push(monominoObject);
}

// The result refers into the rules' own data, so it is valid only while those entries stay where
// they are.
const Engine::TetrominoData& TetrominoFactory::DefinitionOf(Engine::TetrominoLetter letter) const {
    const auto found = std::ranges::find(data->tetrominoDatas, letter, &Engine::TetrominoData::letter);
    if (found == data->tetrominoDatas.end())
        throw Exception("The rules have no piece " + NameOf(letter));
    return *found;
}

// The first entry for the letter counts. One with a null template is treated as missing, and a
// later entry for the same letter isn't tried.
const Ref<MonominoObject>& TetrominoFactory::TemplateOf(Engine::TetrominoLetter letter) const {
    const auto found = std::ranges::find(minoPerLetterCollection, letter, &LetterMonominoObjectPair::first);
    if (found == minoPerLetterCollection.end() || !found->second)
        throw Exception("The theme has no cell for " + NameOf(letter));
    return found->second;
}

} // namespace Quarrow::Vexa::Theme
