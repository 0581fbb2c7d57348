/*
 * Plays tweens in frames of 0.25 seconds and compares what their callbacks wrote with an expected
 * line of text. The callbacks from Noting and Saying append to the fixture's story, and Quarters
 * plays the frames and hands the story over emptied, so values and their order are checked
 * together. Easings, curves and gradients are parsed from text and compared at single points.
 */
#include "runtime/motion/Tween.h"

#include "runtime/core/Time.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

class TweenTest : public Testing::StageTest {
protected:
    auto Noting(std::string name) {
        return [this, name](float value) { story += name + std::to_string(std::lround(value)) + " "; };
    }
    auto Saying(std::string word) {
        return [this, word] { story += word + " "; };
    }
    /// What happens in so many frames of a quarter second.
    std::string Quarters(int count) {
        for (int frame = 0; frame < count; ++frame)
            Frame(0.25);
        return std::exchange(story, {});
    }

    std::string story;
};

TEST_F(TweenTest, StepInOrderOfCreationAndEndWithTheirCompletions) {
    Tween::Value(0.0f, 8.0f, 0.5f, Noting("a")).Then(Saying("first")).Then(Saying("second"));
    Tween::Value(0.0f, 8.0f, 0, Noting("b"));
    Tween::Value(0.0f, 8.0f, 0.5f, Noting("c")).Eased(Ease::QuadIn).After(0.5f).ThereAndBack();
    EXPECT_EQ(story, "");
    // c waits 0.5 seconds; half way, its quad-in gives 0.5 * 0.5 * 8 = 2, and the way back mirrors
    // that. The frames left over show that nothing follows the last c0.
    EXPECT_EQ(Quarters(9), "a4 b8 a8 first second c0 c2 c8 c2 c0 ");
    EXPECT_EQ(Tweens::Current().Count(), 0u);
}

TEST_F(TweenTest, OneMadeInAnUpdateShowsItsStartInThatFrameButDoesNotEndInIt) {
    struct Starter : Component {
        void OnStart() override { start(); }
        std::function<void()> start;
    };
    SceneObject::Create("")->AddComponent<Starter>()->start = [&] {
        Tween::Value(3.0f, 8.0f, 0.25f, Noting("a"));
        // A delay of 0 is due at once, yet it ends a frame later because it was made while a frame
        // was running.
        Tween::Delay(0, Saying("delay"));
    };
    EXPECT_EQ(Quarters(1), "a3 ");
    EXPECT_EQ(Quarters(1), "a8 delay ");
}

TEST_F(TweenTest, ACurveIsNeitherClampedNorSnapped) {
    // At half time the curve gives 2 * 10 = 20, beyond the target, and at the end its 0 stands
    // instead of a snap to 10.
    Tween::Value(0.0f, 10.0f, 0.5f, Noting("")).Along(Curve::Parse("0 0, .5 2, 1 0"));
    EXPECT_EQ(Quarters(3), "20 0 ");
}

TEST_F(TweenTest, EndingEarlyRunsNoCompletion) {
    const auto gone = SceneObject::Create("gone"), hidden = SceneObject::Create("hidden"),
               all = SceneObject::Create("all");
    const auto make = [&](const char* name) { return Tween::Value(0.0f, 2.0f, 0.5f, Noting(name)).Then(Saying(name)); };
    const Tween cancelled = make("a");
    make("b").Keyed("key");
    make("c").OwnedBy(*gone);
    make("d").OwnedBy(*all);
    make("e").Keyed(*hidden, "key");
    Tween::Progress(0.5f, [](float) { throw Exception("broken"); }).Then(Saying("f"));
    gone->Destroy();
    hidden->SetActive(false);
    // Destroy takes effect at the end of the frame, so c still shows a value here.
    EXPECT_EQ(Quarters(1), "a1 b1 c1 d1 e1 ");

    cancelled.Cancel();
    // The new tween takes the key from b, which falls silent. The same key on e belongs to an
    // object and is left alone, and hiding that object doesn't stop e either.
    make("g").Keyed("key");
    Tween::CancelAllOf(*all);
    EXPECT_EQ(Quarters(3), "e2 e g1 g2 g ");
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"broken"});
}

TEST_F(TweenTest, ACallbackMayEndTheOwnerAndWhatItHoldsMayMakeATween) {
    struct Owner : Trackable {};
    auto owner = std::make_unique<Owner>();
    const auto farewell = [this](void*) { Tween::Delay(0, Saying("farewell")); };
    // A shared pointer to null still calls its deleter when the last copy goes, so farewell makes
    // a tween while this callback is being let go.
    Tween::Delay(0, [&owner, held = std::shared_ptr<void>(nullptr, farewell)] { owner.reset(); })
        .OwnedBy(*owner)
        .Then(Saying("unreached"));
    Tween::Delay(0, Saying("next"));
    EXPECT_EQ(Quarters(2), "next farewell ");
}

TEST_F(TweenTest, ADelayCanPauseAndIgnoreTheTimeScale) {
    Time::SetScale(0);
    Tween::Delay(0.25f, Saying("scaled"));
    const Tween delay = Tween::Delay(0.5f, Saying("unscaled")).Unscaled();
    Quarters(1);
    delay.Pause();
    EXPECT_EQ(Quarters(4), "");
    delay.Resume();
    EXPECT_EQ(Quarters(1), "unscaled ");
}

TEST(Easing, HasTheStandardShapes) {
    const std::tuple<std::string_view, float, float> cases[] = {
        {"linear", .3f, .3f},
        {"quad-in", .5f, .25f},
        {"cubic-out", .5f, .875f},
        {"quart-in-out", .25f, .03125f},
        {"quint-in-out", .75f, .984375f},
        {"sine-out", .5f, .70711f},
        {"expo-in", .5f, .03125f},
        {"circ-out", .5f, .86603f},
        {"back-out", .5f, 1.0877f},
        {"back-out(2)", .5f, 1.125f},
        {"back-in-out", .25f, -.09968f},
        {"elastic-out", .15f, 1.35355f},
        {"bounce-out", .5f, .765625f},
        {"bounce-in", .1f, .011875f},
    };
    for (const auto& [name, progress, value] : cases) {
        const Easing easing = Easing::Parse(name);
        EXPECT_NEAR(easing(progress), value, 1e-4) << name;
        EXPECT_EQ(easing(0), 0) << name;
        EXPECT_EQ(easing(1), 1) << name;
    }
    EXPECT_EQ(Easing::Parse("bounce-in-out").ease, Ease::BounceInOut);
    EXPECT_THROW(Easing::Parse("cubic"), Exception);
}

TEST_F(TweenTest, CurvesAndGradientsGoThroughTheirKeys) {
    // A key is a time and a value; a name after them eases the way to that key, and numbers are
    // slopes. In the case with 9, the slopes 2 and -2 over 2 seconds give 0.5 + 0.5 = 1 in the
    // middle, while the 9 on the outer side of the first key has no effect. Of two keys at one
    // time the later wins.
    const std::tuple<std::string_view, float, float> cases[] = {
        {"", 1, 0},
        {"4", 9, 4},
        {"1 2, 3 6", 0, 2},
        {"1 2, 3 6", 2, 4},
        {"1 2, 3 6", 5, 6},
        {"0 0, 2 8 quad-in", 1, 2},
        {"0 0 0, 2 1 0", .5f, .15625f},
        {"0 0 9 2, 2 0 -2", 1, 1},
        {"0 0, 1 0, 1 5", 1, 5},
    };
    for (const auto& [keys, time, value] : cases)
        EXPECT_FLOAT_EQ(Curve::Parse(keys)(time), value) << keys;
    EXPECT_THROW(Curve::Parse("1 0, 0 1"), Exception);

    EXPECT_EQ(Gradient::Parse("0 white, .5 black@.5, 1 black@0")(.25f), (Color{.5f, .5f, .5f, .75f}));
    EXPECT_EQ(Gradient::Parse("black@.5")(.7f), (Color{0, 0, 0, .5f}));
}

} // namespace
} // namespace Quarrow::Runtime
