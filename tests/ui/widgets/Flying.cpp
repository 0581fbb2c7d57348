/*
 * Flies two widgets across a stage and checks their course frame by frame: a portrait that crosses
 * an area and a reaction that rises with a growing sway. FlightOf drives both: it steps the stage
 * and records positions until the landing callback sets a flag that the test holds. A test must
 * therefore start the animation with that callback before it calls FlightOf.
 */
#include "tests/support/StageTest.h"
#include "ui/widgets/flying/FlyngAvatarWidget.h"
#include "ui/widgets/flying/FlyngEmoticonWidget.h"

namespace Quarrow::Vexa {
namespace {

using FlyingTest = Testing::StageTest;

/// Where the widget is in each frame of its flight.
template <class Widget>
std::vector<Vector3> FlightOf(Testing::Stage& stage, const Ref<Widget>& widget, const bool& landed) {
    std::vector<Vector3> path{widget->Object().LocalPosition()};
    // The flag is held by reference, so the callback can change it inside Frame. The limit of 1000
    // positions ends the loop when no landing is reported.
    while (!landed && path.size() < 1000) {
        stage.Frame();
        path.push_back(widget->Object().LocalPosition());
    }
    return path;
}

TEST_F(FlyingTest, APortraitCrossesItsAreaAndFadesByItsCurve) {
    const Ref<SceneObject> area = Make(R"(<Object size="300 80" pivot="0 0"/>)");
    const auto portrait = Make(R"(<Object size="40" pivot="0 .5">
        <FlyngAvatarWidget alphaAnimationCurve="0 0, .5 1, 1 0" verticalAmplitude="4" speed="2"/> </Object>)")
                              ->GetComponent<FlyngAvatarWidget>();
    bool landed = false;
    portrait->PlayAnimation(area, 2, [&](FlyngAvatarWidget& widget) { landed = &widget == portrait.Get(); });
    const Ref<CanvasGroup> group = portrait->Object().GetComponent<CanvasGroup>();
    EXPECT_EQ(portrait->Object().Parent(), area);
    // The curve's first key is 0, and it must apply at once, before a frame has run.
    EXPECT_EQ(group->alpha, 0);

    const std::vector<Vector3> path = FlightOf(*this, portrait, landed);
    EXPECT_NEAR(double(path.size()), 2 * 60, 3);
    // The portrait starts flush with the right side, 300 - 40 = 260, and leaves at -40. That is
    // 300 units in two seconds, so frame 60 is halfway at 260 - 150 = 110.
    EXPECT_EQ(path.front().x, 260);
    EXPECT_NEAR(path[60].x, 110, 3);
    EXPECT_NEAR(path.back().x, -40, 4);
    for (const Vector3& position : path)
        EXPECT_NEAR(position.y, 80, 8.01);

    landed = false;
    portrait->PlayAnimation(area, 2, [&](auto&) { landed = true; });
    // One second is half the flight, where the curve's middle key gives full alpha.
    Play(1);
    EXPECT_NEAR(group->alpha, 1, 0.05);
    const Vector3 stopped = portrait->Object().LocalPosition();
    portrait->StopAnimation();
    // A stopped flight stays where it was and does not report a landing.
    Play(2);
    EXPECT_EQ(portrait->Object().LocalPosition(), stopped);
    EXPECT_FALSE(landed);
}

TEST_F(FlyingTest, AReactionRisesAndSwaysMoreAndMore) {
    const Ref<SceneObject> area = Make(R"(<Object size="300 200" pivot="0 0" at="50 20"/>)");
    const auto reaction = Make(R"(<Object size="20">
        <Image/> <FlyngEmoticonWidget emoticonImage="#" alphaAnimationCurve="0 1, 1 0" scaleAnimationCurve="1"
                                      colorPicker="coral, sun"/> </Object>)",
                               area)
                              ->GetComponent<FlyngEmoticonWidget>();
    const Ref<Image> image = reaction->Object().GetComponent<Image>();
    constexpr float initialSway = 24, finalSway = 60;
    std::set<float> reds;
    for (int flight = 0; flight < 8; ++flight) {
        bool landed = false;
        // The reaction is a child of the area, so its local positions are in the same units as the
        // points given to ToWorld.
        reaction->PlayAnimation(area->ToWorld({150, 10, 0}), area->ToWorld({0, 190, 0}), 10,
                                [&](auto&) { landed = true; });
        // The green channel is enough to tell coral from sun, so eight flights leave two values in
        // the set.
        reds.insert(image->color.g);
        const float size = reaction->Object().LocalScale().x;
        EXPECT_TRUE(size >= 0.5f && size <= 1) << size;
        const std::vector<Vector3> path = FlightOf(*this, reaction, landed);
        EXPECT_NEAR(path.front().y, 10, 0.01);
        EXPECT_NEAR(path.back().y, 190, 1);
        EXPECT_LT(image->color.a, 0.01);
        float widest = 0;
        for (std::size_t i = 0; i < path.size(); ++i) {
            // Sway is measured from the start's x of 150, since the target gives the height but
            // its x of 0 is not approached.
            const float sway = std::abs(path[i].x - 150);
            // The limit widens with the flight: halfway it is 42, plus 1 of tolerance.
            EXPECT_LE(sway, Lerp(initialSway, finalSway, float(i) / float(path.size())) + 1);
            widest = std::max(widest, sway);
        }
        EXPECT_GT(widest, initialSway);
    }
    EXPECT_EQ(reds.size(), 2u) << "the colours take turns";
}

} // namespace
} // namespace Quarrow::Vexa
