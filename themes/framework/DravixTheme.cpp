/*
 * Keeps the views of one board's pieces and cells, and hands the calls about its course on to a
 * copy of the theme's behaviour. Setup must come first: it builds three factories over one pool
 * manager, for pieces, for the ghost and for previews, fills the pools and instantiates the
 * behaviour. Each Create method takes a view from a factory and puts it below the root, and being
 * there is what marks a view as in use. The Destroy methods for pieces, ghosts and previews test
 * that mark, so that a second return does nothing. StartTheme has to run before Board has an
 * object to give.
 */
#include "themes/framework/DravixTheme.h"

#include "app/media/AudioManager.h"
#include "app/pools/VexaPoolManager.h"
#include "engine/DravixEngine.h"
#include "game/board/ViewSlots.h"
#include "runtime/scene/FieldList.h"
#include "themes/framework/BoardObject.h"
#include "themes/framework/DravixThemeBehaviour.h"
#include "themes/framework/DravixThemeData.h"
#include "themes/framework/GarbageMarkerView.h"
#include "themes/framework/RenderAhead.h"

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<DravixTheme> registeredDravixTheme;

// Pairs each letter of the theme with the cell template that cellOf picks for it. Because of
// std::invoke, cellOf can be a pointer to a data member as well as a lambda.
template <class CellOf>
std::vector<LetterMonominoObjectPair> CellsByLetter(const DravixThemeData& theme, CellOf cellOf) {
    std::vector<LetterMonominoObjectPair> cells;
    for (const TetrominoThemeData& entry : theme.Tetrominos())
        cells.emplace_back(entry.letter, std::invoke(cellOf, entry));
    return cells;
}

} // namespace

void DravixTheme::Fields(FieldList& f) {
    f("previewSpawnPosition", &DravixTheme::previewSpawnPosition)("previewScale", &DravixTheme::previewScale);
}

void DravixTheme::Setup(Ref<SceneObject> viewRoot, const Engine::TetrominoSetData& tetrominoSet,
                        Engine::GameMode gameMode, std::shared_ptr<const DravixThemeData> data,
                        Engine::DravixEngine& engine, Ref<MatrixView> matrixView, Ref<CameraController> camera,
                        Ref<VexaPoolManager> poolManager, Ref<AudioManager> audioManager) {
    root = viewRoot;
    pools = poolManager;
    themeData = data;

    // The ghost looks the same for every letter, so the entry is ignored and each letter is paired
    // with the one ghost cell.
    const auto ghostCell = [&](const TetrominoThemeData&) { return data->Ghost().monomino; };
    tetrominoFactory.emplace(tetrominoSet, data->TetrominoPrefab(), CellsByLetter(*data, &TetrominoThemeData::monomino),
                             pools);
    ghostFactory.emplace(tetrominoSet, data->Ghost().ghost, CellsByLetter(*data, ghostCell), pools);
    previewFactory.emplace(tetrominoSet, data->TetrominoPrefab(),
                           CellsByLetter(*data, &TetrominoThemeData::previewMonomino), pools);
    // Reads themeData and pools, so it can't move above their assignment.
    FillPools(engine.HasTrials());
    audioManager->UseThemeClips(data->AudioData()->music, data->AudioData()->Sounds());

    themeBehaviour = Instantiate(data->Behaviour(), root);
    themeBehaviour->Setup(root, gameMode, this, data, engine, matrixView, camera, pools, audioManager);
}

// Adds up the need for each template first and asks for its pool once, with the total. The 16
// preview cells are four previews of four cells, and the 4 ghost cells make up the single ghost.
void DravixTheme::FillPools(bool withGarbage) {
    // Falling and held, each with its preview, and the queue with the one that is about to leave it.
    constexpr int pieces = 8;
    // A letter's even share of a full board is 29 cells, and no more than four of its pieces have a preview at a time.
    constexpr int boardCells = 64, previewCells = 16, ghostCells = 4;
    constexpr int garbageCells = 200;

    std::vector<std::pair<Ref<Component>, int>> counts; // in a fixed order, on which the drawing of the cells depends
    const auto count = [&](const Ref<Component>& original, int more) {
        const auto found = std::ranges::find(counts, original, &std::pair<Ref<Component>, int>::first);
        if (found == counts.end())
            counts.emplace_back(original, more);
        else
            found->second += more; // a template may serve several letters and roles
    };
    count(themeData->TetrominoPrefab(), pieces);
    count(themeData->Ghost().ghost, 1);
    count(themeData->Ghost().monomino, ghostCells);
    for (const TetrominoThemeData& entry : themeData->Tetrominos())
        if (IsTetromino(entry.letter)) {
            // If a letter uses one template for both its cells and its preview cells, that entry
            // gets 64 + 16 = 80.
            count(entry.monomino, boardCells);
            count(entry.previewMonomino, previewCells);
        } else if (withGarbage)
            count(entry.monomino, garbageCells);

    // A template that the theme leaves null may have been counted above, and gets no pool.
    for (const auto& [original, total] : counts)
        if (original) {
            pools->AddNewPool(original, total);
            pools->Prune(original);
        }
}

void DravixTheme::SubscribeEvents(Engine::DravixEngineObservables& observables) {
    themeBehaviour->SubscribeToEvents(observables);
}

void DravixTheme::StartTheme(float duration) {
    themeBehaviour->StartThemeBehaviour(duration);

    // The behaviour makes the board object in the call above, so this can't come earlier.
    RenderAhead(Board());
    RenderAhead(themeData->Ghost().monomino);
    for (const TetrominoThemeData& entry : themeData->Tetrominos()) {
        // Gives six sizes: 1, 0.86, 0.74, 0.64, 0.55 and 0.47. The next would be 0.40, which is
        // below the limit.
        for (float scale = 1; scale > 0.45f; scale *= 0.86f) // cleared cells shrink
            RenderAhead(entry.monomino, scale);
        RenderAhead(entry.previewMonomino, previewScale.x);
    }
}

void DravixTheme::EndTheme(float duration) {
    themeBehaviour->EndThemeBehaviour(duration);
}

void DravixTheme::SetupZentide(Engine::DravixEngineObservables& observables) {
    themeBehaviour->SetupZentide(observables);
    RenderAhead(themeData->GarbageMarkerPrefab());
}

void DravixTheme::ResetZentide() {
    themeBehaviour->ResetZentide();
}

// Null until StartTheme has run.
Ref<BoardObject> DravixTheme::Board() const {
    return themeBehaviour->BaseBoardObject();
}

// The new parent is more than a matter of position: IsOut and DestroyAllViews know a view in use
// by its place below the root.
Ref<TetrominoObject> DravixTheme::CreateTetromino(const Engine::Tetromino& owner) {
    const Ref<TetrominoObject> view = tetrominoFactory->CreateTetromino(owner);
    view->Object().SetParent(root);
    return view;
}

Ref<MonominoObject> DravixTheme::CreateMonomino(Engine::Monomino& owner) {
    const Ref<MonominoObject> view = tetrominoFactory->CreateMonomino(owner);
    view->Object().SetParent(root);
    return view;
}

Ref<TetrominoObject> DravixTheme::CreateGhost(const Engine::Tetromino& owner) {
    const Ref<TetrominoObject> view = ghostFactory->CreateTetromino(owner);
    view->Object().SetParent(root);
    return view;
}

// Centres the piece by shifting its cells, not the piece itself, so that the piece's own position
// is the middle of the preview.
Ref<TetrominoObject> DravixTheme::CreatePreview(const Engine::Tetromino& owner) {
    const Ref<TetrominoObject> view = previewFactory->CreateTetromino(owner);
    view->Object().SetParent(root);
    view->Object().SetPosition(previewSpawnPosition);
    view->Object().SetLocalScale(previewScale);
    const Engine::Point2 centre = previewFactory->DefinitionOf(owner.Letter()).minosCenteringOffset;
    // The offset is in unscaled cell units, since local positions are scaled along with the
    // parent. With a centre of (1.5, 0.5), a cell at (2, 0) goes to (0.5, -0.5).
    for (const Ref<MonominoObject>& cell : view->MonominoObjects())
        cell->Object().SetLocalPosition(cell->Object().LocalPosition() - Vector3(centre.x, centre.y, 0));
    return view;
}

void DravixTheme::DestroyTetromino(const Ref<TetrominoObject>& tetrominoObject) {
    if (IsOut(tetrominoObject))
        tetrominoFactory->DestroyTetromino(tetrominoObject);
}

void DravixTheme::DestroyGhost(const Ref<TetrominoObject>& ghost) {
    if (IsOut(ghost))
        ghostFactory->DestroyTetromino(ghost);
}

void DravixTheme::DestroyPreview(const Ref<TetrominoObject>& previewObject) {
    if (!IsOut(previewObject))
        return;
    // Previews and falling pieces share a template and the pools, and CreateTetromino sets no
    // scale, so the preview's scale must not go back into the pool with the view.
    previewObject->Object().SetLocalScale(Vector3(1));
    previewFactory->DestroyTetromino(previewObject);
}

void DravixTheme::DestroyMonominos(Engine::Monominos monominos) {
    for (Engine::Monomino* monomino : monominos) {
        // Once it has been in its pool, a view stands for another cell or for none.
        if (const Ref<MonominoObject> view = ViewOf(*monomino); view && view->Monomino() == monomino)
            tetrominoFactory->DestroyMonomino(view);
        // Emptied even if the view was left alone above, so that the cell doesn't go on pointing
        // to a view that now stands for another.
        monomino->monominoObject.reset();
    }
}

// Goes by what is below the root and not by the engine's cells, so it also finds inactive views
// and those that no cell refers to.
void DravixTheme::DestroyAllViews() {
    for (const Ref<TetrominoObject>& piece : root->GetComponentsInChildren<TetrominoObject>(Inactive::Include))
        tetrominoFactory->DestroyTetromino(piece);
    // Searched for only after the pieces are gone. They took their own cells along, so this finds
    // just the loose ones, and no cell is returned twice.
    tetrominoFactory->DestroyMonominos(root->GetComponentsInChildren<MonominoObject>(Inactive::Include));
}

// Relies on a returned view no longer being below this root. A null view counts as not out.
bool DravixTheme::IsOut(const Ref<TetrominoObject>& view) const {
    return view && view->Object().IsInside(*root);
}

} // namespace Quarrow::Vexa::Theme
