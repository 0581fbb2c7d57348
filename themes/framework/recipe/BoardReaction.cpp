#include "themes/framework/recipe/BoardReaction.h"

#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

void BoardReaction::Fields(FieldList& f) {
    using Self = BoardReaction;
    f("on", &Self::on)("play", &Self::play)("emit", &Self::emit)("count", &Self::count);
    f("countPerRow", &Self::countPerRow)("animators", &Self::animators)("trigger", &Self::trigger);
    f("clips", &Self::clips)("run", &Self::runs);
    f("tinted", &Self::tinted)("tints", &Self::tints)("patterns", &Self::patterns);
}

void BoardReaction::Finish() const {
    if (on.empty())
        throw Exception("the reaction is on no event");
    if (tinted.empty() != tints.empty() || animators.empty() != trigger.empty())
        throw Exception("tinted goes with tints, and animators with a trigger");
}

void BoardReaction::Perform(Component& board, int rows) {
    for (const Ref<ParticleSystem>& effect : play)
        effect->Play();
    for (const Ref<ParticleSystem>& effect : emit)
        effect->Emit(count + countPerRow * rows);
    for (const Ref<Animator>& animator : animators)
        animator->SetTrigger(trigger);
    for (const Ref<AnimationPlayer>& player : clips)
        player->Play();
    for (ValueRun& run : runs)
        run.Start(board);
    for (const Ref<SpriteRenderer>& sprite : tinted)
        sprite->color = tints[turn % tints.size()];
    for (std::size_t i = 0; i < patterns.size(); ++i)
        patterns[i]->SetActive(i == turn % patterns.size());
    ++turn;
}

} // namespace Quarrow::Vexa::Theme
