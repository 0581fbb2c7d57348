/*
 * Tests the small effects that themes are built from: trails, lights, a countdown label, particle
 * helpers, landing sounds and pooled effects. A typical test builds an object from markup, calls
 * the component and steps time with Frame or Play before it reads the outcome from the line,
 * animator, text or particles. What callbacks change or read, such as the clock's time or the
 * count of completions, lives in the fixture. The sound test plays nothing and adds up samples
 * instead, while the pool test starts the app because it needs its pool.
 */
#include "app/pools/VexaPoolManager.h"
#include "runtime/audio/AudioClip.h"
#include "runtime/audio/AudioMixer.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/text/Text.h"
#include "tests/support/game/GameTest.h"
#include "themes/effects/ClockTimerText.h"
#include "themes/effects/LightTrailController.h"
#include "themes/effects/LineMinoTrail.h"
#include "themes/framework/DravixThemeAudio.h"

#include <set>

namespace Quarrow::Vexa::Theme {
namespace {

using Testing::Near;

class LineTrailTest : public Testing::StageTest {
protected:
    LineTrailTest() {
        trail->Setup(Gradient::Parse("0 sun, 1 coral"), 0.5f);
        trail->SetWidth(2);
        trail->SetPoints({3, 2}, {3, 10});
    }

    const Ref<SceneObject> object = Make("<Object> <LineMinoTrail/> <LineRenderer/> </Object>");
    const Ref<LineMinoTrail> trail = object->GetComponent<LineMinoTrail>();
    const Ref<LineRenderer> line = object->GetComponent<LineRenderer>();
    int completions = 0;
};

TEST_F(LineTrailTest, AFadeCompoundsAndTheNextUseBeginsAnew) {
    trail->FadeTrail([this] { ++completions; });
    Play(0.25);
    EXPECT_LT(line->gradient(0.5f).a, 0.2f); // a straight blend would be at a half
    EXPECT_GT(line->gradient(0.5f).a, 0);
    EXPECT_EQ(completions, 0);
    // By now 0.55 seconds have passed, more than the 0.5 given to Setup. The fade must end at
    // alpha 0 exactly, keep its colour and call back once.
    Play(0.3);
    EXPECT_EQ(line->gradient(0), Parse<Color>("sun@0"));
    EXPECT_EQ(completions, 1);

    trail->Setup(Gradient::Parse("jade"), 1);
    EXPECT_EQ(line->gradient(0), Parse<Color>("jade"));
}

TEST_F(LineTrailTest, ItRetractsIntoItsFootAndCompletesEvenWhenItIsGone) {
    trail->ShrinkTrail([this] { ++completions; });
    trail->FadeTrail([this] { ++completions; });
    Frame(0);
    // A quarter of a second is half the duration: the foot stays at y 2 and the top comes down
    // from 10 to 2 + 8 / 2 = 6.
    Frame(0.25);
    EXPECT_TRUE(Near(line->points[0], Vector3(3, 2, 0)));
    EXPECT_TRUE(Near(line->points[1], Vector3(3, 6, 0)));
    // A caller would wait for ever if its callback died with the object, so both must still come.
    object->Destroy();
    Play(0.3);
    EXPECT_EQ(completions, 2);
}

TEST_F(LineTrailTest, AnImpactCoversTheLineOrItsFoot) {
    // The line runs from y 2 to 10 and is 2 wide. Centred, the impact sits at (2 + 10) / 2 = 6
    // with a shape of 2 by 8. Otherwise it sits at the foot, and just the 9 becomes 2.
    for (const auto& [centred, place, scale] :
         {std::tuple(true, Vector3(3, 6, 0), Vector3(2, 8, 0)), {false, {3, 2, 0}, {2, 5, 7}}}) {
        const auto impact =
            Make(R"(<Object> <ParticleSystem shapeScale="9 5 7"/> </Object>)")->GetComponent<ParticleSystem>();
        trail->HardDropImpactVFX(*impact, centred);
        EXPECT_TRUE(Near(impact->Object().Position(), place));
        EXPECT_TRUE(Near(impact->shapeScale, scale));
        EXPECT_TRUE(impact->IsAlive());
    }
}

class LightTrailTest : public Testing::StageTest {
protected:
    LightTrailTest() {
        // A light runs when Fire comes while its Path is above 0, and goes back to Rest after 0.3
        // seconds. Half a second is therefore enough to find it at rest.
        resources.Write("Light.xml", R"(<Object> <SpriteRenderer/> <Object> <TrailRenderer/> </Object>
            <Animator> <machine>
              <state name="Rest"/> <state name="Run" then="Rest"> <clip length=".3"/> </state>
              <transition to="Run" when="Fire, Path>0"/>
            </machine> </Animator> </Object>)");
        std::string lights, list;
        for (const std::string name : {"A", "B", "C", "D", "E"}) {
            lights += "<Object name='" + name + "' template='Light'/>";
            list += "<BurstTrails Head='#" + name + "'/>";
        }
        board = Make("<Object> <LightTrailController>" + list + "<IdleTrails Head='#Idle'/> </LightTrailController>"
                     + lights + "<Object name='Idle' template='Light'/> </Object>");
        controller = board->GetComponent<LightTrailController>();
    }

    Animator& Light(std::string_view name) const { return *board->Find(name)->GetComponent<Animator>(); }
    // Counts after a frame, in which the animators can act on their triggers. The idle light's
    // animator is included, so the count would show if that one ran too.
    std::ptrdiff_t RunningAfterAFrame() {
        Frame();
        return std::ranges::count_if(board->GetComponentsInChildren<Animator>(),
                                     [](const Ref<Animator>& light) { return light->State() == "Run"; });
    }

    Ref<SceneObject> board;
    Ref<LightTrailController> controller;
};

TEST_F(LightTrailTest, ABurstFiresTwoLightsARowAndBlocksOthersForItsTime) {
    EXPECT_EQ(RunningAfterAFrame(), 5);
    EXPECT_EQ(Light("D").GetInt("Path"), 4);
    EXPECT_EQ(Light("Idle").speed, 1);
    Play(0.5);

    // A row is worth two lights: 1 gives 2 and 2 give 4, but 4 would want 8 and there are 5. With
    // 0 or -1 no light runs, yet the burst still takes its time.
    for (const auto& [rows, lights] : {std::pair(1, 2), {2, 4}, {4, 5}, {0, 0}, {-1, 0}}) {
        SCOPED_TRACE(rows);
        controller->BurstStart(rows);
        EXPECT_EQ(RunningAfterAFrame(), lights);
        Play(0.5);
        // The lights are at rest again but the burst still lasts, so this call must be dropped. It
        // must not prolong the burst either: 0.55 seconds on, the idle light is back at 1.5.
        controller->BurstStart(4);
        EXPECT_EQ(RunningAfterAFrame(), 0);
        EXPECT_EQ(Light("Idle").speed, 3);
        Play(0.55);
        EXPECT_EQ(Light("Idle").speed, 1.5f);
    }
}

TEST_F(LightTrailTest, ABurstThatWasHiddenBlocksNoOther) {
    Play(0.5);
    controller->BurstStart(1);
    // Hiding the board cuts the burst off. Its block must be lifted with it, or the last call of
    // this test would do nothing.
    board->SetActive(false);
    board->SetActive(true);
    EXPECT_EQ(Light("Idle").speed, 1.5f);
    controller->BurstStart(1);
    EXPECT_EQ(Light("Idle").speed, 3);
}

TEST_F(LightTrailTest, ATintColoursEveryHeadAndTrail) {
    controller->ChangeTrailColor({1, 0, 0, 1});
    for (const Ref<SceneObject>& light : board->Children()) {
        EXPECT_EQ(light->GetComponent<SpriteRenderer>()->color, (Color{1, 0, 0, 1}));
        const Gradient& gradient = light->GetComponentInChildren<TrailRenderer>()->gradient;
        // The trail starts at half the tint, alpha included, and ends in black. The idle light is
        // a child as well and takes the same colours.
        EXPECT_EQ(gradient(0), (Color{0.5f, 0, 0, 0.5f}));
        EXPECT_EQ(gradient(1), Color::Black());
    }
}

class ClockTextTest : public Testing::StageTest {
protected:
    void MakeClock(const std::string& pattern, const std::string& settings = "") {
        const auto object = Make("<Object> <Text>" + pattern + "</Text> <ClockTimerText " + settings + "/> </Object>");
        label = object->GetComponent<Text>();
        timer = object->GetComponent<ClockTimerText>();
        timer->timerSource = [this] { return left; };
    }
    // Takes 0.02 seconds off for each frame, whatever the frame's own length, and lands exactly on
    // the wanted value. Nothing happens unless left is above it.
    void RunDownTo(float seconds) {
        while (left > seconds) {
            left = std::max(left - 0.02f, seconds);
            Frame();
        }
    }
    float Scale() const { return label->Object().LocalScale().x; }

    float left = 0;
    Ref<Text> label;
    Ref<ClockTimerText> timer;
};

TEST_F(ClockTextTest, WritesTheTimeInThePatternOfItsLabel) {
    // 93784 is 86400 + 2 * 3600 + 3 * 60 + 4, hence 1 2 3 4, and the half second is 50 hundredths
    // or 500 thousandths. trimStr takes the leading 0 from 0:09. Being out of turns wins over a
    // clock with 5 seconds left.
    const std::tuple<const char*, const char*, float, const char*> cases[] = {
        {"{m:00}:{s:00}", "", 75.4f, "01:15"},
        {"{m}:{s:00}", "trimStr='0'", 9.2f, ":09"},
        {"{d} {h} {m} {s} {ts} {c} {f}", "", 93784.5f, "1 2 3 4 93784 50 500"},
        {"{s}", "", 0, "TIME UP"},
        {"{s}", "defeat='true'", -2, "DEFEAT"},
        {"{s}", "defeat='true' outOfTurns='true'", 5, "OUT OF\nTURNS"}};
    for (const auto& [pattern, settings, seconds, text] : cases) {
        MakeClock(pattern, settings);
        left = seconds;
        Frame();
        EXPECT_EQ(label->Content(), text);
    }
    MakeClock("{s}");
    timer->timerSource = {};
    Frame();
    EXPECT_EQ(label->Content(), "");
}

TEST_F(ClockTextTest, PulsesInTheLastSecondsAndTurnsGreyWhenTheTimeStopsInAPulse) {
    MakeClock("{s}");
    left = 12.5f;
    RunDownTo(11.9f);
    EXPECT_EQ(Scale(), 1);
    // Just below 10 the label is large but still white, and at 9.1 it is almost back to its size.
    // The pulse below 3 is coloured as well.
    RunDownTo(9.95f);
    EXPECT_GT(Scale(), 1.3f);
    EXPECT_EQ(label->color, Color::White());
    RunDownTo(9.1f);
    EXPECT_NEAR(Scale(), 1, 0.03f);
    timer->ForceUpdate(); // to the clock, the time has leapt up
    RunDownTo(2.95f);
    EXPECT_LT(label->color.g, 0.2f);

    // The time stands still in this frame, so the pulse is dropped and the label turns grey. It
    // pulses again as soon as the time runs on.
    Frame();
    EXPECT_EQ(Scale(), 1);
    EXPECT_EQ(label->color, timer->disabledColor);
    RunDownTo(2.9f);
    EXPECT_GT(Scale(), 1.3f);
}

using SmallEffectTest = Testing::StageTest;

TEST_F(SmallEffectTest, OperationsSteerParticles) {
    const Ref<SceneObject> object = Make(R"(<Object>
        <ParticleSystem size="4" color="1 0 0"/> <ParticleEmit systemA="#" systemB="#Child" b="3"/>
        <ParticleSetColor/> <ParticleSystemControl/> <ScaleParticle/> <TriggerParticles targets="#Child"/>
        <Object name="Child"> <ParticleSystem count="5" color=".5 0 0 .3"/> <ChildParticleColor/> </Object> </Object>)");
    const auto system = object->GetComponent<ParticleSystem>();
    const auto child = object->Find("Child")->GetComponent<ParticleSystem>();
    // EmitB with 0 falls back on b, which gives the child 3. One target means that just index 0
    // triggers, which adds its count of 5 and makes 8. Scales multiply: 4 * 2 * 3 = 24.
    const std::pair<const char*, const char*> calls[] = {{"EmitA", "0"},
                                                         {"EmitA", "2.7"},
                                                         {"EmitB", "0"},
                                                         {"SetParticleScale", "2"},
                                                         {"SetParticleScale", "3"},
                                                         {"SetColor", "0 0 1"},
                                                         {"EnableEmission", "false"},
                                                         {"TriggerParticleSystem", "-1"},
                                                         {"TriggerParticleSystem", "1"},
                                                         {"TriggerParticleSystem", "0"}};
    for (const auto& [operation, argument] : calls)
        object->Send(operation, argument);
    Frame();
    EXPECT_EQ(system->LiveCount(), 12);
    EXPECT_EQ(child->LiveCount(), 8);
    EXPECT_EQ(system->size.Max(), 24);
    EXPECT_FALSE(system->emitting);
    const Color color = child->StartColor();
    EXPECT_TRUE(Near(Vector4(color.r, color.g, color.b, color.a), Vector4(0, 0, 0.5f, 0.3f)));
}

TEST_F(SmallEffectTest, AnObjectSpinsUntilItsChildPassesOnAKill) {
    const Ref<SceneObject> object = Make(R"(<Object rotation="30"> <Spinner speed="-90"/> <KillToDestroy/>
        <Object> <TimedKill seconds="1.1"/> <KillUp/> </Object> </Object>)");
    // Sixty frames are one second: 30 - 90 = -60 degrees. The kill comes at 1.1 seconds, between
    // the two checks, and climbs from the child to its parent.
    Frames(60);
    EXPECT_TRUE(Near(object->Rotation() * Vector3(1, 0, 0), FromDegrees({0, 0, -60}) * Vector3(1, 0, 0)));
    Play(0.2);
    EXPECT_FALSE(object);
}

TEST_F(SmallEffectTest, ChanceSetsAParameterAndPicksTheNextStateAfterADelay) {
    const auto animator = Make(R"(<Object>
        <Animator> <machine>
          <state name="Idle"/> <state name="Hop"/> <state name="Peck"/> <transition to="Hop" when="Mood=99"/>
        </machine> </Animator>
        <RandomAnimationInt state="Idle" ints="3, 7" targetParameter="Mood"/>
        <RandomDelayedAnimation state="Idle" possibleStates="Hop, Peck" minMaxDelay=".2 .4"/> </Object>)")
                              ->GetComponent<Animator>();
    std::set<std::string> seen;
    // Mood becomes 3 or 7 and never 99, so Hop can't come from the transition. The checks lie on
    // both sides of the delay: 0.18 is before 0.2 and 0.48 after 0.4. Many rounds make it unlikely
    // that a choice never turns up.
    for (int round = 0; round < 20; ++round) {
        animator->Play("Idle");
        Play(0.18);
        EXPECT_EQ(animator->State(), "Idle");
        Play(0.3);
        seen.insert({std::string(animator->State()), std::to_string(animator->GetInt("Mood"))});
    }
    EXPECT_EQ(seen, (std::set<std::string>{"3", "7", "Hop", "Peck"}));
}

/// In parts, which run side by side.
class ThemeSoundTest : public Testing::StageTest, public testing::WithParamInterface<std::size_t> {};
constexpr std::size_t parts = 4;

TEST_P(ThemeSoundTest, TheBusiestLandingDoesNotClipOverTheLoudestMomentOfTheMusic) {
    // Adds the clips as if they began together and returns the largest swing. The sum is kept in
    // int because it may pass the range of one sample; a shorter clip counts as silence after its
    // end.
    const auto peakOf = [](const std::vector<std::string>& names) {
        std::vector<int> sum;
        for (const std::string& name : names) {
            const auto samples = Resources::Require<AudioClip>(name)->Samples();
            sum.resize(std::max(sum.size(), samples.size()));
            for (std::size_t i = 0; i < samples.size(); ++i) // far quicker than an algorithm in a debug build
                sum[i] += samples[i];
        }
        int loudest = 0;
        for (const int sample : sum)
            loudest = std::max(loudest, std::abs(sample));
        return loudest;
    };
    const std::vector<std::string> themes = Resources::List("themes", "/audio.xml");
    // Part 1 takes themes 1, 5, 9 and so on, so the parts share no theme and leave none out.
    for (std::size_t i = GetParam(); i < themes.size(); i += parts) {
        const auto audio = Resources::Require<DravixThemeAudio>(themes[i] + "/audio");
        const int music = peakOf({audio->music});
        for (const std::string& clear :
             {audio->clear1LineAudio, audio->clear2LinesAudio, audio->clear3LinesAudio, audio->clear4LinesAudio}) {
            const int landing =
                peakOf({audio->hardDropAudio, audio->lockAudio, audio->tSpinAudio, audio->levelUpAudio, clear});
            // The two peaks are added even if they would not meet, so the bound holds wherever in
            // the music the landing comes.
            EXPECT_LE(AudioMixer::headroom * float(music + landing), INT16_MAX) << clear;
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, ThemeSoundTest, testing::Range(std::size_t(0), parts));

using PooledEffectTest = Testing::GameTest;

TEST_F(PooledEffectTest, AnEffectReturnsWhenItStopsAndComesBackAsItsTemplate) {
    resources.Write("Puff.xml", R"(<Object name="Puff">
        <ParticleSystem count="2" lifetime=".2"/> <ReturnParticlesToPool/> <TriggerSFX/>
        <Object name="Late"> <ParticleSystem count="1" lifetime=".5"/> </Object> </Object>)");
    StartAtHome();
    const auto model = Resources::LoadTemplate("Puff")->GetComponent<ParticleSystem>();
    const Ref<ParticleSystem> puff = App().PoolManager()->Get(model);
    const auto late = puff->Object().Find("Late")->GetComponent<ParticleSystem>();
    puff->shapeScale.x = 4;
    late->SetStartColor(Color::Black());
    puff->Play();
    TakeSounds();
    puff->Object().Send("PlaySFX", "prize");
    EXPECT_EQ(TakeSounds(), std::vector<std::string>{"prize"});

    // The parent's particles live 0.2 seconds but those of Late 0.5, so the effect is still out at
    // 0.4 and back at 0.6.
    Play(0.4);
    EXPECT_TRUE(puff->Object().IsActive());
    Play(0.2);
    EXPECT_FALSE(puff->Object().IsActive());
    // The first Get hands out the returned object with the changes to parent and child undone.
    // While that one is out, the second must give another.
    EXPECT_EQ(App().PoolManager()->Get(model), puff);
    EXPECT_EQ(puff->shapeScale.x, 1);
    EXPECT_EQ(late->StartColor(), Color::White());
    EXPECT_NE(App().PoolManager()->Get(model), puff);
}

} // namespace
} // namespace Quarrow::Vexa::Theme
