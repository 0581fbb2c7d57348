// What happens to the cells of the stack: they lock, fall, rise, come as garbage, and are wiped away.
#include "game/board/MatrixView.h"
#include "game/board/ViewSlots.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/framework/DravixTheme.h"
#include "themes/framework/DravixThemeAudio.h"
#include "themes/framework/recipe/RecipeBoardObject.h"
#include "themes/framework/recipe/RecipeThemeBehaviour.h"

#include <set>

namespace Quarrow::Vexa::Theme {

void RecipeThemeBehaviour::LockTetrominoHandler(float duration, Engine::Tetromino& tetromino,
                                                Engine::Monominos monominos, bool /*createsFullLines*/) {
    PlaySound(Sounds().lockAudio);
    const Ref<TetrominoObject> piece = ViewOf(tetromino);
    if (!piece)
        return;
    // The views are paired with the monominos by index, so the piece needs at least as many views
    // as there are monominos; at() throws if one is missing.
    const std::vector<Ref<MonominoObject>>& views = piece->MonominoObjects();
    const auto [left, right] = std::ranges::minmax(tetromino.GetMatrixPoints(), {}, &Point2Int::x);
    const Ref<SpriteRenderer> sprite = SpriteOf(views.at(0));
    // Stored before the lock steps play, as they may wait by the distance from this piece and may
    // repaint the sprite whose colour is read here. The clear uses it afterwards.
    lastLock = {left.x, right.x, sprite ? sprite->color * GetMinoColor(tetromino.Letter()) : Color()};
    for (std::size_t i = 0; i < monominos.size(); ++i)
        Play(lock, Cell{views.at(i), monominos[i]->Point(), tetromino.Letter()}, {duration, moveDownDelayFactor});
}

void RecipeThemeBehaviour::MoveDownMonominosHandler(float duration, Engine::Monominos monominos) {
    const Timing timing{duration, moveDownDelayFactor};
    // Notes when the collapse will be over, so that a wipe that follows it can wait until then.
    clearAllStartTime = Time::Now() + timing(collapseEnd);
    Play(collapse, monominos, timing);
}

void RecipeThemeBehaviour::MoveUpMonominosHandler(float /*duration*/, Engine::Monominos monominos) {
    // The event's own duration is ignored here and in CreateMonominosHandler. Both use the garbage
    // intro's, so the stack rises in time with the new rows.
    Play(rise, monominos, {garbageIntroDuration, garbageIntroMoveFactor});
    MoveCamera(garbageCamera);
}

void RecipeThemeBehaviour::CreateMonominosHandler(float /*duration*/, Engine::CreateMonominoReason,
                                                  Engine::Monominos monominos) {
    Play(garbage, monominos, {garbageIntroDuration, garbageIntroMoveFactor});
}

void RecipeThemeBehaviour::ClearAllMonominosHandler(float duration, Engine::Monominos monominos) {
    PlaySound(Sounds().clearAllMonominosAudio);
    std::set<int> rows;
    for (const Engine::Monomino* monomino : monominos)
        rows.insert(monomino->Point().y);
    if (rows.empty())
        return;

    const int top = *rows.rbegin();
    // The time from one row to the next; vantorClearMinimum is its upper limit. With a limit of
    // 0.1 and a duration of 1, twenty rows go 0.05 apart, and five rows 0.1 instead of 0.2.
    const float interval = std::min(vantorClearMinimum, vantorClearDuration / float(rows.size()));
    // Waits for the end of the last collapse, but for at least 0.1 if that is already past.
    const float wait = std::max(float(clearAllStartTime - Time::Now()), 0.1f);
    // The pointers are copied because the span may not outlast this call. The monominos themselves
    // must live until ReturnViews has run for them.
    Delay(wait, [this, top, interval, duration, cells = std::vector(monominos.begin(), monominos.end())] {
        if (board)
            board->OnWipe();
        MoveCamera(wipeCamera);
        for (Engine::Monomino* cell : cells) {
            // The top row goes first. With the top at 9, a cell in row 6 has turn 3, shifted by
            // the random stagger; a turn below 0 counts as 0.
            const int turn = top - cell->Point().y + Random::Range(-vantorClearStagger, vantorClearStagger);
            Wipe(*cell, interval * float(std::max(turn, 0)), {duration, moveDownDelayFactor});
        }
    });
}

void RecipeThemeBehaviour::Wipe(Engine::Monomino& monomino, float wait, Timing timing) {
    if (vantorMinoBurstPrefab) {
        const Ref<ParticleSystem> burst = MakeBurst(monomino.Point());
        // Plays at once but holds back its particles for the wait. It comes from no pool, and so
        // removes itself when it stops.
        burst->startDelay = wait;
        burst->destroyWhenStopped = true;
        burst->Play();
    }
    const std::array cell{&monomino};
    Delay(wait, [this, cell, timing] { Play(wipe, cell, timing); });
    // Each delayed call keeps its own copy of the one-cell array, as the local one is gone by
    // then. A wipeEnd shorter than the wipe steps would cut them off, since ReturnViews drops
    // their motions.
    Delay(wait + timing(wipeEnd), [this, cell] { ReturnViews(cell); });
}

Ref<ParticleSystem> RecipeThemeBehaviour::MakeBurst(Point2Int point) {
    const Ref<ParticleSystem> burst = Instantiate(vantorMinoBurstPrefab, Root());
    burst->Object().SetPosition(MatrixView()->MapGridToWorld(point));
    return burst;
}

void RecipeThemeBehaviour::ReturnViews(Engine::Monominos monominos) {
    // Dropped before the monominos are destroyed, while ViewOf can still find their views.
    for (const Engine::Monomino* monomino : monominos)
        motions.Drop(ViewOf(*monomino));
    Theme()->DestroyMonominos(monominos);
}

} // namespace Quarrow::Vexa::Theme
