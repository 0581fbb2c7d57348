// What a board does when something happens in its game. A reaction does all that it names, whenever one of its events
// happens:
//
//     <reaction on="four-rows" play="#Confetti" animators="#Birds, #Sun" trigger="Dravix"/>
//     <reaction on="few-rows" emit="#Meteors" count="2" countPerRow="1"/>
//     <reaction on="start, level-up" tinted="#Sky" tints="sun, coral, jade"/>
//     <reaction on="hard-drop"> <run sets="alpha" sprites="#Glow" curve="0 1, .3 0"/> </reaction>
//     <reaction on="four-rows" wait=".3" call="#Trails" operation="Burst"/>
#pragma once

#include "themes/framework/recipe/ValueRun.h"

namespace Quarrow::Runtime {
class AnimationPlayer;
class Animator;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa::Theme {

/// RowsCleared is followed by either FewRows or FourRows. At Wipe, a battle begins to clear the whole board.
enum class BoardEvent { Start, RowsCleared, FewRows, FourRows, HardDrop, LevelUp, Spawn, Wipe };

struct BoardReaction {
    std::vector<BoardEvent> on;
    float wait = 0; // seconds from the event to the reaction

    std::vector<Ref<ParticleSystem>> play;
    std::vector<Ref<ParticleSystem>> emit;
    int count = 0, countPerRow = 0;
    std::vector<Ref<Animator>> animators;
    std::string trigger;
    std::vector<Ref<AnimationPlayer>> clips;
    std::vector<ValueRun> runs; // written as <run> elements

    // Calls the components' operation of this name with the number of cleared rows. See FieldList::Operation.
    std::vector<Ref<SceneObject>> call;
    std::string operation;

    // Each time, the objects take the next tint, round and round. A tint colours sprites, meshes, texts and new
    // particles.
    std::vector<Ref<SceneObject>> tinted;
    std::vector<Color> tints;
    std::size_t turn = 0;

    static void Fields(FieldList& f);
    void Finish() const;

    /// Shows the board as it is between reactions.
    void Rest() const;
    /// What takes time is a routine of the board component, which must hold the reaction at the same place until then.
    void Perform(Component& board, int rows);

private:
    static Routine PerformLater(BoardReaction* reaction, Component* board, int rows);
    void PerformNow(Component& board, int rows);
};

} // namespace Quarrow::Vexa::Theme
