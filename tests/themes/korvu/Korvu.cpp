/*
 * Tests the film on a cell and the reactions of the board object on small objects built from
 * markup, without a hub or an engine. The test therefore calls what a game would otherwise cause:
 * PoolActivate on the cell, and Initialize, OnLevelUp and OnClearLines on the board. The results
 * are read from shader data, particle systems and an animator.
 */
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"
#include "tests/support/StageTest.h"
#include "themes/korvu/FlipbookMonominoObject.h"
#include "themes/korvu/KorvuBoardObject.h"

namespace Quarrow::Vexa {
namespace {

using Runtime::Animator;
using Runtime::ParticleSystem;
using Runtime::SpriteRenderer;

class KorvuTest : public Testing::StageTest {};

TEST_F(KorvuTest, ACellFromThePoolPlaysItsFilmAtTheFirstSpeedAndInItsOwnPhase) {
    // The sheet is 32 by 16 and the frame 8 by 8, so _AtlasInfo has to end in 8 / 32 = 0.25 and 8
    // / 16 = 0.5.
    resources.Write("sprites/film.svg", "<svg width='32' height='16' data-frame='0 8 8 8'/>");
    resources.Write("materials/film.xml", "<Material shader='flipbook'><Float name='_AnimSpeed'>7</Float></Material>");
    const auto make = [&] {
        return Make(
                   "<Object> <FlipbookMonominoObject mainRenderer='#'/> <SpriteRenderer sprite='film' material='film'/>"
                   "</Object>")
            ->GetComponent<FlipbookMonominoObject>();
    };
    const auto first = make(), second = make();
    const SpriteRenderer& sprite = *first->MainRenderer();
    const auto start = sprite.shaderData;
    EXPECT_EQ(start->x, 7);
    // Both cells share film and material and so the speed of 7 in x; what differs is the rest of
    // the data, the phase.
    EXPECT_NE(start, second->MainRenderer()->shaderData);
    EXPECT_EQ(sprite.material->GetVector("_AtlasInfo"), Vector4(0, 0, 0.25f, 0.5f));

    first->SetFlipbookSpeed(0);
    EXPECT_EQ(sprite.shaderData->x, 0);
    // Coming out of the pool has to undo the stopped film. Comparing the whole data shows that the
    // cell gets back its old phase too, not a new one.
    first->PoolActivate();
    EXPECT_EQ(sprite.shaderData, start);
}

TEST_F(KorvuTest, ANewLevelDrivesTheCloudsAndFourRowsBringConfettiAndPlanes) {
    const Ref<SceneObject> object = Make(R"(<Object>
        <KorvuBoardObject clouds="#Near, #Far" confetti="#Confetti" boardControllers="#Planes"/>
        <Object name="Near"><ParticleSystem/></Object> <Object name="Far"><ParticleSystem/></Object>
        <Object name="Confetti"><ParticleSystem count="5"/></Object>
        <Object name="Planes"><Animator><machine>
            <state name="Idle"/> <state name="Fly"/> <transition to="Fly" when="Dravix"/></machine></Animator></Object>
        </Object>)");
    const auto board = object->GetComponent<Theme::KorvuBoardObject>();
    board->Initialize();
    board->OnLevelUp();
    double now = 0;
    // Speed and stretch jump up at once, hold for about two seconds and then return to 1. At 2.5
    // they are halfway: (10 + 1) / 2 = 5.5 and (1.33 + 1) / 2 = 1.165.
    for (const auto& [time, speed, stretch] :
         {std::tuple(0.0, 10.0f, 1.33f), {1.9, 10, 1.33f}, {2.5, 5.5f, 1.165f}, {3.2, 1, 1}}) {
        // The table has times since the level, but Play takes a duration: from 1.9 to 2.5 it is
        // 0.6. exchange hands out the old time while storing the new one.
        Play(time - std::exchange(now, time));
        for (const char* name : {"Near", "Far"}) {
            const auto cloud = object->Find(name)->GetComponent<ParticleSystem>();
            EXPECT_NEAR(cloud->simulationSpeed, speed, 0.3f) << time;
            EXPECT_NEAR(cloud->lengthScale, stretch, 0.02f) << time;
        }
    }

    board->OnClearLines(3);
    Frame();
    EXPECT_EQ(object->Find("Confetti")->GetComponent<ParticleSystem>()->LiveCount(), 0);
    board->OnClearLines(4);
    Frame();
    EXPECT_EQ(object->Find("Confetti")->GetComponent<ParticleSystem>()->LiveCount(), 5);
    EXPECT_EQ(object->Find("Planes")->GetComponent<Animator>()->State(), "Fly");
}

} // namespace
} // namespace Quarrow::Vexa
