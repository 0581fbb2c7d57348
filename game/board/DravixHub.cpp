/*
 * Connects a game's engine with what is seen of it. Setup subscribes handlers to the engine's
 * events. They ask the theme to make or destroy views, and keep these in the engine's own objects:
 * a piece carries its view and its preview, a cell its own view. With a queue, a piece gets its
 * preview when it is queued and its view when it spawns, and it loses both when it locks, while
 * its cells stay. A piece that is put aside is hidden and shown again, not made anew.
 */
#include "game/board/DravixHub.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "game/board/HolderView.h"
#include "game/board/MatrixView.h"
#include "game/board/NextQueueView.h"
#include "game/board/ViewSlots.h"
#include "runtime/device/Host.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/WorldText.h"
#include "themes/framework/DravixTheme.h"

namespace Quarrow::Vexa {

const Registered<DravixHub> registeredDravixHub;

void DravixHub::Fields(FieldList& f) {
    f("idLabel", &DravixHub::idLabel)("theme", &DravixHub::theme)("matrixView", &DravixHub::matrixView);
    f("nextQueue", &DravixHub::nextQueue)("holder", &DravixHub::holder);
}

// The unnamed number isn't used. The components have to be stored before SetupNextQueue and
// SetupHolder, which read them.
void DravixHub::Setup(int hubId, HubComponents parts, const Engine::DravixPlayer& owner, int,
                      std::shared_ptr<const Engine::DravixData> rules,
                      std::shared_ptr<const Vexa::Theme::DravixThemeData> look,
                      Ref<Vexa::Theme::CameraController> camera, Ref<VexaPoolManager> pools,
                      Ref<AudioManager> audioManager) {
    constexpr float themeStartDuration = 1;
    L::Class("Setup");
    id = hubId;
    components = parts;
    player = owner;
    data = std::move(rules);
    themeData = std::move(look);
    idLabel->SetContent(std::to_string(id));

    // Before the theme, which finds the views made and placed.
    Bus().OnSpawnTetromino.Add(this, &DravixHub::SpawnTetrominoHandler);
    Bus().OnDestroyTetromino.Add(this, &DravixHub::DestroyTetrominoHandler);
    Bus().OnCreateMonominos.Add(this, &DravixHub::CreateMonominosHandler);
    SetupNextQueue();
    SetupHolder();
    // A hub that gets no camera doesn't vibrate.
    if (camera)
        SetupVibration();
    Bus().OnUpdateTetromino.Add(this, &DravixHub::UpdateTetrominoHandler);

    theme->Setup(Object(), data->tetrominoSet, data->gameMode, themeData, owner.Engine(), matrixView, camera, pools,
                 audioManager);
    theme->SubscribeEvents(Bus());
    theme->StartTheme(themeStartDuration);

    // After the theme, which finds the cells still in their piece.
    Bus().OnLockTetromino.Add(this, &DravixHub::LockTetrominoHandler);
}

void DravixHub::SetupNextQueue() {
    if (HubTypeExtensions::HasNextQueue(components)) {
        nextQueue->Setup();
        Bus().OnQueue.Add(this, &DravixHub::QueueHandler);
        Bus().OnDequeue.Add(this, &DravixHub::DequeueHandler);
        Bus().OnQueueUpdate.Add(this, &DravixHub::UpdateQueueHandler);
    } else if (nextQueue)
        nextQueue->Object().Destroy();
}

void DravixHub::SetupHolder() {
    if (HubTypeExtensions::HasHolder(components)) {
        Bus().OnHold.Add(this, &DravixHub::HoldHandler);
        Bus().OnReturnHeld.Add(this, &DravixHub::ReturnHeldHandler);
        return;
    }
    // Without a box, a piece that is put aside leaves the board all the same.
    Bus().OnHold.Add(this, [](float, Engine::Tetromino& tetromino) { ViewOf(tetromino)->Object().SetActive(false); });
    if (holder)
        holder->Object().Destroy();
}

void DravixHub::SetupVibration() {
    // Read once here: a later change of the setting doesn't reach this hub.
    if (!App().VibrationEnabled())
        return;
    // These four events share one signature, so a loop can serve them. The hard drop has more
    // arguments and needs its own handler.
    for (auto* moved : {&Bus().OnMoveLeftTetromino, &Bus().OnMoveRightTetromino, &Bus().OnRotateClockwiseTetromino,
                        &Bus().OnRotateCounterClockwiseTetromino})
        moved->Add(this, &DravixHub::VibrateMove);
    Bus().OnHardDropTetromino.Add(this, &DravixHub::VibrateHardDrop);
}

void DravixHub::SetupZentide() {
    theme->SetupZentide(Bus());
}

void DravixHub::ResetZentide() {
    theme->ResetZentide();
}

void DravixHub::Dispose() {
    theme->EndTheme(0);
    theme->DestroyAllViews();
}

Ref<Theme::BoardObject> DravixHub::Board() const {
    return theme->Board();
}

void DravixHub::SpawnTetrominoHandler(Engine::Tetromino& tetromino) {
    // A piece that comes back from the hold still has its view, hidden by HoldHandler, which is
    // then shown again instead of made twice.
    if (!ViewOf(tetromino))
        tetromino.tetrominoObject = theme->CreateTetromino(tetromino);
    ViewOf(tetromino)->Object().SetActive(true);
}

void DravixHub::DestroyTetrominoHandler(Engine::Tetromino& tetromino) {
    if (const Ref<TetrominoObject> view = ViewOf(tetromino))
        theme->DestroyTetromino(view);
    // Cleared, so that a later spawn of the piece would make a new view.
    tetromino.tetrominoObject.reset();
}

void DravixHub::CreateMonominosHandler(float, Engine::CreateMonominoReason, Engine::Monominos monominos) {
    for (Engine::Monomino* monomino : monominos) {
        const Ref<MonominoObject> view = theme->CreateMonomino(*monomino);
        monomino->monominoObject = view;
        // No piece's view places these cells, so each goes straight to its grid point.
        view->Object().SetPosition(matrixView->MapGridToWorld(monomino->Point()));
    }
}

void DravixHub::QueueHandler(Engine::Tetromino& tetromino) {
    if (!PreviewOf(tetromino))
        tetromino.previewObject = theme->CreatePreview(tetromino);
    PreviewOf(tetromino)->Object().SetActive(true);
}

void DravixHub::DequeueHandler(Engine::Tetromino& tetromino) {
    // Hidden and kept, because HoldHandler shows it again if the piece is put aside.
    PreviewOf(tetromino)->Object().SetActive(false);
}

void DravixHub::UpdateQueueHandler(Engine::Tetrominos queue) {
    std::vector<Ref<TetrominoObject>> previews;
    for (const Engine::Tetromino* tetromino : queue)
        previews.push_back(PreviewOf(*tetromino));
    nextQueue->UpdateQueue(std::move(previews));
}

void DravixHub::HoldHandler(float, Engine::Tetromino& tetromino) {
    ViewOf(tetromino)->Object().SetActive(false);
    QueueHandler(tetromino); // a hub without a queue has made no preview yet
    // The box gets the preview and not the view, which waits hidden for the piece's return.
    holder->Hold(PreviewOf(tetromino));
}

/// The piece shows again with its spawn, which follows at once unless there is no room for it.
void DravixHub::ReturnHeldHandler(float, Engine::Tetromino& tetromino) {
    PreviewOf(tetromino)->Object().SetActive(false);
}

void DravixHub::UpdateTetrominoHandler(Engine::Tetromino& tetromino) {
    matrixView->UpdateTetrominoObject(ViewOf(tetromino));
}

void DravixHub::LockTetrominoHandler(float, Engine::Tetromino& tetromino, Engine::Monominos monominos, bool) {
    const Ref<TetrominoObject> view = ViewOf(tetromino);
    // Cells are paired by their place in the list: the view's cell 2 becomes that of monominos[2].
    // The view needs at least as many cells as there are monominos, or at() throws.
    for (std::size_t i = 0; i < monominos.size(); ++i) {
        const Ref<MonominoObject> cell = view->MonominoObjects().at(i);
        cell->Setup(*monominos[i]);
        monominos[i]->monominoObject = cell;
    }
    // The piece's view is brought up to date before the matrix takes it over.
    matrixView->UpdateTetrominoObject(view);
    matrixView->ApplyTetromino(view);
    // The cells have to leave the piece's view before it is destroyed, because the monominos refer
    // to them from now on.
    view->DetachMonominoObjects();
    theme->DestroyTetromino(view);
    theme->DestroyPreview(PreviewOf(tetromino));
    // With the reference gone, DestroyTetrominoHandler finds no view to destroy a second time.
    tetromino.tetrominoObject.reset();
    tetromino.previewObject.reset();
}

void DravixHub::VibrateMove(Engine::Tetromino&) {
    Host::Current().Vibrate(Haptic::LightImpact);
}

void DravixHub::VibrateHardDrop(float, Engine::Tetromino& tetromino, Engine::Point2Int, Engine::Point2Int, bool) {
    VibrateMove(tetromino);
}

} // namespace Quarrow::Vexa
