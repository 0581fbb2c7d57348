// What a board does when something happens in its game. A reaction does all that it names, whenever one of its events
// happens:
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

/// RowsCleared is followed by either FewRows or FourRows.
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
    std::vector<ValueRun> runs; // written as <run> elements

    // Each time, the sprites take the next tint, and only the next pattern is shown, round and round.
    std::vector<Ref<SpriteRenderer>> tinted;
    std::vector<Color> tints;
    std::vector<Ref<SceneObject>> patterns;
    std::size_t turn = 0;

    static void Fields(FieldList& f);
    void Finish() const;

    /// The runs are routines of the board component.
    void Perform(Component& board, int rows);
};

} // namespace Quarrow::Vexa::Theme
