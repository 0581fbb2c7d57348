/*
 * Builds particle systems from markup, plays them for a known time and checks how many particles
 * live, where they are and what the screen shows. Build makes the system and counts its stops, and
 * Fire also plays it through its first frame, so later times count from there. Looks are measured
 * on a screenshot, through the box that Lit finds around the bright pixels.
 */
#include "runtime/particles/ParticleSystem.h"
#include "runtime/drawing/Camera.h"
#include "runtime/scene/Resources.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

class Particles : public StageTest {
protected:
    /// One unit is one pixel, and the origin is in the middle.
    Particles() : StageTest({240, 240}) {
        // Half the view is 5 world units high, so 240 pixels show 10 of them and one world unit is
        // 24 pixels. Hence a speed of 48 in the settings moves a particle 2 world units a second.
        Make("<Object tag='MainCamera' at='0 0 -10'> <Camera orthographicSize='5'/> </Object>");
    }

    void Build(const std::string& settings, const std::string& children = "") {
        system = Make("<Object> <ParticleSystem " + settings + "/>" + children + "</Object>")
                     ->GetComponent<ParticleSystem>();
        system->OnStopped.Add([this] { ++stops; });
    }
    /// Up to the end of the frame that is its time 0.
    void Fire(const std::string& settings, const std::string& children = "") {
        Build(settings, children);
        system->Play();
        Frame();
    }
    /// The box around all that isn't black.
    Rect Lit() {
        const Bitmap picture = Screenshot();
        // Both corners start beyond the picture, so the first lit pixel sets them both. The upper
        // one takes the far edge of a pixel, 119 instead of 120, so that a single pixel has size
        // 1.
        Vector2 min(1000), max(-1000);
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x)
                if (picture.Pixel(x, y)[0] > 20)
                    min = glm::min(min, Vector2(x, y) - 120.0f), max = glm::max(max, Vector2(x, y) - 119.0f);
        return Rect::Between(min, max);
    }

    Ref<ParticleSystem> system;
    // Build doesn't reset this, so a test that builds two systems sees the sum of their stops.
    int stops = 0;
};

TEST_F(Particles, ComeWhenTheirSettingsSay) {
    // The lifetime of 9 seconds keeps particles from dying while they are counted. For the looping
    // case with a burst, 2 come at 0, 1 at 0.1, 2 at 0.5, 1 at 0.6 and 2 at 1.0, which makes 8.
    // The case with a rate of 1e9 shows that the rate yields nothing at time 0.
    const struct {
        const char* settings;
        int atOnce, afterOneSecond; // and a little
    } cases[] = {
        {"count='5'", 5, 5},
        {"count='5' startDelay='.5'", 0, 5},
        {"count='1' bursts='.5 2, 3 4'", 1, 3},
        {"rate='10' duration='.55'", 0, 5},
        {"rate='10' looping='true'", 0, 10},
        {"rate='10' looping='true' simulationSpeed='2'", 0, 20},
        {"count='2' bursts='.1 1' duration='.5' looping='true'", 2, 8},
        {"count='2' rate='1e9' looping='true' maxCount='7'", 2, 7},
        {"count='2' rate='10' looping='true' emitting='false'", 0, 0},
    };
    for (const auto& each : cases) {
        Fire(std::string("lifetime='9' ") + each.settings);
        EXPECT_EQ(system->LiveCount(), each.atOnce) << each.settings;
        Frames(61);
        EXPECT_EQ(system->LiveCount(), each.afterOneSecond) << each.settings;
    }
}

TEST_F(Particles, PrewarmedBeginInFullFlow) {
    Build("playOnEnable='true' prewarm='true' looping='true' rate='10' lifetime='4' speed='24' spread='0'");
    Frame();
    // A rate of 10 over a life of 4 seconds keeps about 40 alive. The first in the list is the
    // oldest, which has risen for nearly 4 seconds at one world unit a second.
    EXPECT_NEAR(system->LiveCount(), 40, 1);
    EXPECT_NEAR(system->Positions().front().y, 4, 0.11);
}

TEST_F(Particles, FlyTheSameWayAtAnyFrameRate) {
    for (const int frames : {4, 60}) {
        Fire("count='1' lifetime='2' speed='48' angle='0' spread='0' gravity='240'");
        for (int frame = 0; frame < frames; ++frame)
            Frame(1.0 / frames);
        EXPECT_TRUE(Near(system->Positions().at(0), {2, -5, 0})) << frames;
    }
    Fire("count='1' lifetime='9' speed='96' spread='0' drag='4' delay='.5'");
    Play(0.5);
    EXPECT_TRUE(Near(system->Positions().at(0), {0, 0, 0}));
    Play(3);
    // With drag the way has a limit, speed / drag: 96 / 24 = 4 units a second, divided by 4, is 1.
    EXPECT_TRUE(Near(system->Positions().at(0), {0, 1, 0}));
}

TEST_F(Particles, FallDownHoweverTheEmitterIsTurnedAndStayBehindInTheWorld) {
    for (const bool inWorld : {false, true}) {
        Build(std::string("lifetime='2' speed='24' angle='0' spread='0' gravity='12' space=")
              + (inWorld ? "'world'" : "'local'"));
        system->Object().SetLocalRotation(FromDegrees({0, 0, 90}));
        system->Object().SetLocalScale(Vector3(2));
        system->EmitAt({1, 1, 0}, 1);
        system->Object().SetPosition({10, 0, 0});
        Play(1);
        // The turn makes the particle fly up, and the scale doubles both its speed and the pull: 1
        // + 2 * 1 - 2 * 0.5 * 0.5 = 2.5. Only in local space does it follow the later move by 10.
        EXPECT_TRUE(Near(system->Positions().at(0), {inWorld ? 1 : 11, 2.5f, 0})) << inWorld;
    }
}

TEST_F(Particles, StartInTheirScaledShape) {
    Fire("count='200' shape='box' shapeScale='4 2 0' offset='0 24'");
    Vector3 min(9), max(-9);
    for (const Vector3& position : system->Positions())
        min = glm::min(min, position), max = glm::max(max, position);
    EXPECT_TRUE(Near(min, {-2, 0, 0}, 0.15f));
    EXPECT_TRUE(Near(max, {2, 2, 0}, 0.15f));

    Fire("count='20' shape='ring' area='48' outward='true' spread='0' speed='48'");
    Play(0.5);
    for (const Vector3& position : system->Positions())
        EXPECT_NEAR(glm::length(position), 2, 1e-3);
}

TEST_F(Particles, StopOnceWhenThoseBelowAreGoneToo) {
    Fire("count='1' lifetime='.2' startDelay='.5' destroyWhenStopped='true'",
         "<Object> <ParticleSystem count='1' lifetime='1'/> </Object>");
    // The parent's start delay holds for the child too: 0.5 + 1 = 1.5 seconds, between the two
    // checks. The parent's own particle is gone at 0.7.
    Play(1.4);
    EXPECT_EQ(stops, 0);
    Play(0.2);
    EXPECT_EQ(stops, 1);
    EXPECT_TRUE(system.IsDestroyed());

    Fire("looping='true' rate='30' lifetime='.5'");
    Play(1);
    system->Stop();
    Play(0.25);
    EXPECT_GT(system->LiveCount(), 0);
    system->Clear();
    Frames(3);
    EXPECT_EQ(stops, 2);
    EXPECT_FALSE(system->IsAlive());
}

TEST_F(Particles, EndSilentlyWhenHiddenAndTakeTheirTemplatesSettingsAgain) {
    const auto original = Resources::LoadTemplate("effects/four-rows")->GetComponent<ParticleSystem>();
    system = Instantiate(original);
    system->OnStopped.Add([this] { ++stops; });
    const auto sweep = system->Object().Find("Sweep1")->GetComponent<ParticleSystem>();
    system->SetStartColor(Color::Black());
    sweep->startDelay = 3;
    system->Play();
    Frame();
    system->Object().SetActive(false);
    // The reset reaches the child systems as well, which brings the start delay of Sweep1 back
    // from 3 to 0.
    system->ResetTo(*original);
    system->Object().SetActive(true);
    Frames(2);
    EXPECT_EQ(system->LiveCount() + stops, 0);
    EXPECT_EQ(system->colors, original->colors);
    EXPECT_EQ(sweep->startDelay, 0);
}

TEST_F(Particles, ShowTheirSizeAndColourOverLife) {
    Fire("count='1' size='40' height='10' sizeScale='1 2' widthOverLife='0 1, 1 3' color='#FFFF00'"
         " colorOverLife='0 white, 1 #FF0000'");
    Play(0.5);
    // Half way through life the width factor is 2, so the width is 40 * 1 * 2 = 80 and the height
    // 10 * 2 = 20.
    EXPECT_TRUE(Near(Lit().size, {80, 20}, 1.5f));
    EXPECT_NEAR(Screenshot().At(120, 120).g, 0.5, 0.02);
    system->Clear();

    Fire("count='1' size='4' speed='100' spread='0' stretched='true' lengthScale='5' speedStretch='.1'");
    // The length along the flight is 4 * 5 + 100 * 0.1 = 30.
    EXPECT_TRUE(Near(Lit().size, {4, 30}, 1.5f));
}

TEST_F(Particles, OnACanvasTakeItsUnitsClipsAndAlpha) {
    Make(R"(<Object> <Canvas referenceWidth="120"/> <Object size="100 10"> <RectClip/> <CanvasGroup alpha=".5"/>
        <Object at="0 10"> <ParticleImage/> <Object> <ParticleSystem playOnEnable="true" count="1" size="40"/>
        </Object> </Object> </Object> </Object>)");
    Frame();
    // The canvas is 120 units on 240 pixels, so the particle is 80 pixels wide and high and sits
    // 20 pixels up. The clip leaves the 20 pixels around the middle, which the particle still
    // covers.
    EXPECT_TRUE(Near(Lit().size, {80, 20}, 1.5f));
    EXPECT_NEAR(Screenshot().At(120, 120).r, 0.5, 0.02);
}

TEST_F(Particles, AllPresetsShowInOneDrawCallAndEndUnlessTheyLoop) {
    for (const std::string& path : Resources::List("effects", ".xml")) {
        system = Instantiate(Resources::LoadTemplate(path)->GetComponent<ParticleSystem>());
        system->Play();
        int mostCalls = 0;
        // These frames add up to 0.1 + 3 = 3.1 seconds, by which a preset that doesn't loop must
        // have ended.
        for (int frame = 0; frame < 30; ++frame)
            mostCalls = std::max(mostCalls, int(DrawnFrame(frame < 5 ? 0.02 : 0.12).drawCalls));
        EXPECT_EQ(mostCalls, 1) << path;
        EXPECT_EQ(system->IsAlive(), system->looping) << path;
        system->Object().Destroy();
        Frame();
    }
}

} // namespace
} // namespace Quarrow::Testing
