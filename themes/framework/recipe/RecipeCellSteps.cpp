// How a list of CellSteps is played on a cell.
#include "game/board/MatrixView.h"
#include "game/board/ViewSlots.h"
#include "runtime/core/Random.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {

namespace {

// Gives 0 for a column from left to right, both included. For the middle columns 4 and 5, column 2
// gives 2 and column 8 gives 3.
int ColumnsOutside(int column, int left, int right) {
    return std::max({left - column, column - right, 0});
}

} // namespace

// Holds references to the step and the cell, so it is valid only within one turn of the loop in
// Play. Whatever runs later has to copy what it needs, as Announce does.
struct RecipeThemeBehaviour::Beat {
    const CellStep& step;
    const Cell& cell;
    float wait, length;
};

// A monomino without a view gets no cell, so the result may be shorter than the input and can't be
// paired with it by index.
std::vector<RecipeThemeBehaviour::Cell> RecipeThemeBehaviour::CellsOf(Engine::Monominos monominos) {
    std::vector<Cell> cells;
    for (const Engine::Monomino* monomino : monominos)
        if (const Ref<MonominoObject> view = ViewOf(*monomino))
            cells.push_back({view, monomino->Point(), monomino->Letter()});
    return cells;
}

// Falls back to the first enabled renderer under the view, and gives null if there is none.
Ref<SpriteRenderer> RecipeThemeBehaviour::SpriteOf(const Ref<MonominoObject>& view) {
    if (const auto resettable = view.As<ResettableMonominoObject>())
        return resettable->MainRenderer();
    for (const Ref<SpriteRenderer>& sprite : view->Object().GetComponentsInChildren<SpriteRenderer>())
        if (sprite->Enabled())
            return sprite;
    return nullptr;
}

void RecipeThemeBehaviour::Play(const CellSteps& steps, Engine::Monominos monominos, Timing timing) {
    for (const Cell& cell : CellsOf(monominos))
        Play(steps, cell, timing);
}

void RecipeThemeBehaviour::Play(const CellSteps& steps, const Cell& cell, Timing timing) {
    if (HasEnded())
        return;
    // Colour and scale motions that still run are brought to their end first; otherwise the colour
    // read below as the cell's own could be one from the middle of a fade.
    for (const CellStep& step : steps) {
        if (step.color)
            motions.Complete(cell.view, CellAspect::Color);
        if (step.scale)
            motions.Complete(cell.view, CellAspect::Scale);
    }
    // Read once, before any step paints. A first step that sets "own@0" at once would otherwise
    // change what "own" means for the steps after it.
    const Ref<SpriteRenderer> sprite = SpriteOf(cell.view);
    const Color own = sprite ? sprite->color : Color();
    for (const CellStep& step : steps) {
        const Beat beat{step, cell, WaitOf(step, cell.point, timing), timing(step.length)};
        if (step.color)
            Paint(beat, own);
        if (step.scale)
            Resize(beat);
        if (step.moves)
            Move(beat);
        if (step.effect || !step.trigger.empty())
            Announce(beat);
    }
}

// With the last piece in columns 6 to 8, a cell at column 2, row 3 waits three times waitPerRow,
// twice waitPerColumn and four times waitPerColumnFromPiece. The random share is drawn anew for
// each step and cell, so two steps of one cell don't share it.
float RecipeThemeBehaviour::WaitOf(const CellStep& step, Point2Int point, Timing timing) const {
    return timing(step.wait) + timing(step.waitPerRow) * float(point.y)
           + timing(step.waitPerColumn) * float(ColumnsOutside(point.x, 4, 5))
           + timing(step.waitPerColumnFromPiece) * float(ColumnsOutside(point.x, lastLock.left, lastLock.right))
           + timing(step.waitByChance) * Random::Value();
}

void RecipeThemeBehaviour::Paint(const Beat& beat, Color own) {
    const Color from = beat.step.color->from.Resolve(own, lockFlashColor);
    const Color to = beat.step.color->to.Resolve(own, lockFlashColor);
    Animate(beat, CellAspect::Color, [sprites = PaintedSprites(beat.cell.view), from, to](float share) {
        for (const Ref<SpriteRenderer>& sprite : sprites)
            if (sprite)
                sprite->color = share == 1 ? to : Lerp(from, to, share);
    });
}

void RecipeThemeBehaviour::Resize(const Beat& beat) {
    Animate(beat, CellAspect::Scale, [view = beat.cell.view, scale = *beat.step.scale](float share) {
        if (view)
            view->Object().SetLocalScale(Lerp(scale.from, scale.to, share));
    });
}

// The target is fixed now, but the start is read when the motion first shows, since an earlier
// move may carry the view on until then. That first call also cancels the earlier moves, so that
// two of them don't pull at one view.
void RecipeThemeBehaviour::Move(const Beat& beat) {
    Animate(beat, CellAspect::Place,
            [view = beat.cell.view, earlier = motions.Of(beat.cell.view, CellAspect::Place),
             from = std::optional<Vector3>(), to = MatrixView()->MapGridToWorld(beat.cell.point)](float share) mutable {
                if (!view)
                    return;
                for (const Runtime::Tween& move : earlier)
                    move.Cancel();
                if (!from)
                    from = view->Object().Position();
                view->Object().SetPosition(share == 1 ? to : Lerp(*from, to, share));
            });
}

void RecipeThemeBehaviour::Announce(const Beat& beat) {
    // Copies the step and the cell, because the beat is gone by the time a delayed call runs.
    const auto announce = [this, step = beat.step, cell = beat.cell] {
        if (step.effect) {
            ParticleSystem& effect = TakeEffect(step.effect, MatrixView()->MapGridToWorld(cell.point));
            if (step.effectInLetterColor)
                effect.SetStartColor(GetMinoColor(cell.letter));
            effect.Play();
        }
        if (const auto animator = cell.view ? cell.view->Object().GetComponent<Animator>() : nullptr)
            animator->SetTrigger(step.trigger);
    };
    if (beat.wait <= 0)
        announce();
    else
        motions.Add(beat.cell.view, CellAspect::Effect, Delay(beat.wait, announce), announce);
}

void RecipeThemeBehaviour::Animate(const Beat& beat, CellAspect aspect, std::function<void(float)> show) {
    // Bound before show is moved into progress below. It hands 1 straight to show, past the curve
    // and the clamp, so the step ends on its "to" value whatever the curve gives last.
    const Action showEnd = std::bind_front(show, 1.0f);
    // With neither wait nor length the end is shown within this call, without a tween, so code
    // after Play already sees it.
    if (beat.wait <= 0 && beat.length <= 0)
        return showEnd();
    const auto progress = [show = std::move(show), curve = beat.step.curve, clamped = beat.step.clamped](float share) {
        // The curve may leave the range from 0 to 1: a place of 1.2 is passed on as it is, for an
        // overshoot, or as 1 if the step is clamped.
        const float place = curve ? (*curve)(share) : share;
        show(clamped ? std::clamp(place, 0.0f, 1.0f) : place);
    };
    motions.Add(beat.cell.view, aspect,
                Tween(0.0f, 1.0f, beat.length, beat.step.ease, progress, showEnd).After(beat.wait), showEnd);
}

} // namespace Quarrow::Vexa::Theme
