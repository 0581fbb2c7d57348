// What a board does when something happens in its game: all that it names, on each of its events.
//
//     <reaction on="four-rows" play="#Confetti" animators="#Birds, #Sun" trigger="Dravix"/>
//     <reaction on="few-rows" emit="#Meteors" count="2" countPerRow="1"/>
//     <reaction on="start, level-up" tinted="#Sky" tints="sun, coral, jade"/>
//     <reaction on="hard-drop"> <run sets="alpha" sprites="#Glow" curve="0 1, .3 0"/> </reaction>
#pragma once

#include "themes/framework/recipe/ValueRun.h"

namespace Quarrow::Runtime {
class AnimationPlayer;
class Animator;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa::Theme {

/// RowsCleared comes with either of the two after it.
enum class BoardEvent { Start, RowsCleared, FewRows, FourRows, HardDrop, LevelUp };
constexpr std::string_view NamesOf(BoardEvent) {
    return "start rows-cleared few-rows four-rows hard-drop level-up";
}

struct BoardReaction {
    std::vector<BoardEvent> on;

    std::vector<Ref<ParticleSystem>> play;
    std::vector<Ref<ParticleSystem>> emit;
    int count = 0, countPerRow = 0;
    std::vector<Ref<Animator>> animators;
    std::string trigger;
    std::vector<Ref<AnimationPlayer>> clips;
    std::vector<ValueRun> runs; // the field "run"

    // Each time the next of the tints, and the next of the patterns alone, round and round.
    std::vector<Ref<SpriteRenderer>> tinted;
    std::vector<Color> tints;
    std::vector<Ref<SceneObject>> patterns;
    std::size_t turn = 0;

    static void Fields(FieldList& f);
    void Finish() const;

    /// The runs are routines of the board.
    void Perform(Component& board, int rows);
};

} // namespace Quarrow::Vexa::Theme
