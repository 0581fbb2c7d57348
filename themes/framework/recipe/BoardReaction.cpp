/*
 * Checks a reaction's settings and carries it out on its board. Finish rejects settings that lack
 * their counterpart, and PerformNow relies on that. Perform runs PerformNow at once or, through a
 * routine, after the wait. The number of rows is passed on to the particle count, the value runs
 * and the called operations.
 */
#include "themes/framework/recipe/BoardReaction.h"

#include "app/log/L.h"
#include "runtime/drawing/MeshRenderer.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/text/WorldText.h"

namespace Quarrow::Vexa::Theme {

namespace {

void Tint(const SceneObject& object, Color tint) {
    if (const auto sprite = object.GetComponent<SpriteRenderer>())
        sprite->color = tint;
    if (const auto mesh = object.GetComponent<MeshRenderer>())
        mesh->color = tint;
    if (const auto text = object.GetComponent<WorldText>())
        text->color = tint;
    if (const auto effect = object.GetComponent<ParticleSystem>())
        effect->SetStartColor(tint);
}

} // namespace

void BoardReaction::Fields(FieldList& f) {
    using Self = BoardReaction;
    f("on", &Self::on)("wait", &Self::wait)("play", &Self::play)("emit", &Self::emit)("count", &Self::count);
    f("countPerRow", &Self::countPerRow)("animators", &Self::animators)("trigger", &Self::trigger);
    f("clips", &Self::clips)("run", &Self::runs);
    f("call", &Self::call)("operation", &Self::operation)("tinted", &Self::tinted)("tints", &Self::tints);
}

void BoardReaction::Finish() const {
    if (on.empty())
        throw Exception("the reaction is on no event");
    if (tinted.empty() != tints.empty() || animators.empty() != trigger.empty())
        throw Exception("tinted goes with tints, and animators with a trigger");
    if (call.empty() != operation.empty())
        throw Exception("call goes with an operation");
}

void BoardReaction::Rest() const {
    for (const ValueRun& run : runs)
        run.Show(false);
}

void BoardReaction::Perform(Component& board, int rows) {
    // Without a wait, the reaction is carried out inside this call and needs no routine.
    if (wait > 0)
        board.StartRoutine(PerformLater(this, &board, rows));
    else
        PerformNow(board, rows);
}

Routine BoardReaction::PerformLater(BoardReaction* reaction, Component* board, int rows) {
    co_await Seconds(reaction->wait);
    reaction->PerformNow(*board, rows);
}

void BoardReaction::PerformNow(Component& board, int rows) {
    for (const Ref<ParticleSystem>& effect : play)
        effect->Play();
    // With count 2 and countPerRow 1, three rows emit 5 particles.
    for (const Ref<ParticleSystem>& effect : emit)
        effect->Emit(count + countPerRow * rows);
    for (const Ref<Animator>& animator : animators)
        animator->SetTrigger(trigger);
    for (const Ref<AnimationPlayer>& player : clips)
        player->Play();
    for (ValueRun& run : runs)
        run.Start(board, rows);
    // An object without the operation is logged, and the rest of the reaction still happens.
    for (const Ref<SceneObject>& object : call)
        if (!object->Send(operation, std::to_string(rows)))
            L::Error(object->Name() + " has no operation " + operation);
    // The turn changes only after the loop, so all objects get the same tint. With three tints,
    // turns 0 to 3 use tints 0, 1, 2 and 0. Finish has made sure that there is a tint if there is
    // an object, so the remainder never divides by zero.
    for (const Ref<SceneObject>& object : tinted)
        Tint(*object, tints[turn % tints.size()]);
    ++turn;
}

} // namespace Quarrow::Vexa::Theme
