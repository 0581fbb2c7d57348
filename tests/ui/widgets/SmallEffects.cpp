/*
 * Builds small scenes from markup and checks the little effect components in them: fades, pulses,
 * facing, random placement, event hooks, particle scaling, version switches and buttons. Most
 * tests follow one path: Show or Make creates the objects, a method or a message sent by name
 * changes a component, Frame or Play lets time pass, and the resulting colour, rotation or active
 * state is read back. Expected errors are collected with TakeErrors.
 */
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/Image.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/motion/Tween.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/text/Text.h"
#include "tests/runtime/controls/ControlsTest.h"
#include "ui/widgets/ButtonCheckbox.h"
#include "ui/widgets/HighlightToggleButton.h"
#include "ui/widgets/VersionEnable.h"
#include "ui/widgets/effects/Facing.h"
#include "ui/widgets/effects/Fades.h"
#include "ui/widgets/effects/Hooks.h"
#include "ui/widgets/effects/ParticleUIScaler.h"
#include "ui/widgets/effects/Pulses.h"
#include "ui/widgets/effects/RandomizeRectTransformPosition.h"

namespace Quarrow::Vexa {
namespace {

using Testing::Near;

class SmallEffectsTest : public Testing::ControlsTest {
protected:
    /// The alphas of the labels of these objects, as rounded tenths.
    std::string Alphas(const std::string& names) {
        // Tenths hide small timing differences: an alpha from 0.45 to 0.55 reads as 5. Heard hands
        // over the notes and starts afresh, so each call returns only its own names.
        for (const std::string_view name : Split(names))
            Note(std::to_string(std::lround(Get<Text>(name)->color.a * 10)));
        return Heard();
    }
};

TEST_F(SmallEffectsTest, ChildrenTakeTurnsAndThoseThatLeaveAreSkipped) {
    Show(R"(<Object name="Tips"> <FadeBetweenChildren/> <Object name="A"> <Text/> </Object> <Object name="Plain"/>
          <Object name="Off" active="false"> <Text color="white@.3"/> </Object> <Object name="B"> <Text/> </Object>
          <Object name="C"> <Text/> </Object> </Object>)");
    // Times add up over the calls: A is still full after 2.9 seconds, A and B are about halfway at
    // 3.48, and B alone is full at 4.08. Plain, which has no label, and Off, which is inactive,
    // get no turn, and Off keeps its own 0.3.
    const auto afterPlaying = [&](double seconds) {
        Play(seconds);
        return Alphas("A B C Off");
    };
    EXPECT_EQ(Alphas("A B C Off"), "10 0 0 3");
    EXPECT_EQ(afterPlaying(2.9), "10 0 0 3");
    EXPECT_EQ(afterPlaying(0.58), "5 5 0 3");
    EXPECT_EQ(afterPlaying(0.6), "0 10 0 3");
    // B is hidden in the middle of its turn. C is full 1.1 seconds later, so it doesn't wait for
    // the rest of a usual turn.
    Find("B")->SetActive(false);
    EXPECT_EQ(afterPlaying(1.1), "0 0 10 3") << "nothing is seen where B was";
    Find("A")->SetActive(false);
    EXPECT_EQ(afterPlaying(7), "0 0 10 3") << "C made room for children that aren't seen";
    Find("B")->SetActive(true);
    EXPECT_EQ(afterPlaying(4), "0 10 0 3");

    // Switching the parent off and on starts the round again at the first active child, which is A
    // now that it is back.
    Find("Tips")->SetActive(false);
    Find("A")->SetActive(true);
    Find("Tips")->SetActive(true);
    EXPECT_EQ(afterPlaying(0.1), "10 0 0 3");
    // One child is destroyed and another moved elsewhere while the routine may still refer to
    // them. Only A is left, so it has to be full after 12 seconds.
    Find("B")->Destroy();
    Find("C")->SetParent(canvas);
    Play(12);
    EXPECT_EQ(Alphas("A"), "10");
}

TEST_F(SmallEffectsTest, ASingleChildNeverFades) {
    Show(
        R"(<Object> <FadeBetweenChildren holdSeconds=".1" fadeSeconds="0"/> <Object name="A"> <Text/> </Object> </Object>
            <Object> <FadeBetweenChildren/> </Object>)");
    // The hold is short and the fade takes no time, so a wrong change of turn would fall within
    // these frames. Looking after each frame catches even a brief dip.
    for (int frame = 0; frame < 30; ++frame) {
        Frame();
        ASSERT_EQ(Alphas("A"), "10");
    }
    EXPECT_EQ(Routines::Current().Count(), 1u); // that of the empty one, until its first hold is over
}

TEST_F(SmallEffectsTest, ProgressFadesGroupsAndLabels) {
    Show(R"(<Object name="Group"> <CanvasGroup/> <FadeCanvasGroup/> </Object>
            <Object name="Any"> <Text color="sun"/> <FadeText/> </Object>
            <Object name="Canvas text"> <Text/> <FadeTextUGUI fade=".7"/> </Object>)");
    EXPECT_EQ(Alphas("Any"), "10");
    // Progress arrives as text and is limited to the range from 0 to 1: "-1" gives 0 and "2" gives
    // 1. The label's colour is compared whole, so its hue has to survive a fade to 0.
    for (const auto& [progress, alpha] : {std::pair("-1", 0.0f), {".5", 0.5f}, {"2", 1.0f}}) {
        for (const char* name : {"Group", "Any"})
            EXPECT_TRUE(Find(name)->Send("SetProgress", progress));
        Frame();
        EXPECT_EQ(Get<CanvasGroup>("Group")->alpha, alpha);
        EXPECT_EQ(Get<Text>("Any")->color, Parse<Color>("sun").WithAlpha(alpha));
    }
    // Nothing was sent to this label, so its alpha comes from the fade attribute alone.
    EXPECT_FLOAT_EQ(Get<Text>("Canvas text")->color.a, 0.7f);
}

TEST_F(SmallEffectsTest, AnImagePulsesOnceASecondUntilItIsStopped) {
    Show(R"(<Object name="Ring"> <Image color="jade@.6"/> <PulsingImage/> </Object>)");
    const Ref<PulsingImage> pulsing = Get<PulsingImage>("Ring");
    // A reference into the image, so each check below reads the current alpha without fetching it
    // again.
    const float& alpha = Get<Image>("Ring")->color.a;
    // A start with 0 doesn't begin a pulse: the alpha is still that of the markup after a frame.
    pulsing->StartPulse(0);
    Frame(0.25);
    EXPECT_FLOAT_EQ(alpha, 0.6f);
    pulsing->StartPulse(1);
    // The values are those of |sin(pi * t)| at steps of 0.25 seconds: 0, 0.7071, 1, 0.7071, and 0
    // again after one second. The first is checked before a frame runs, so StartPulse itself has
    // to set the alpha to 0.
    for (const float expected : {0.0f, 0.7071f, 1.0f, 0.7071f, 0.0f, 0.7071f}) {
        EXPECT_NEAR(alpha, expected, 1e-3);
        Frame(0.25);
    }
    // Only the first round hides the object, since only there is expected 0. Without a new start
    // the alpha would be 1 at that point, as 1.5 seconds have passed.
    for (const float expected : {0.0f, 0.7071f, 1.0f}) {
        Find("Ring")->SetActive(expected > 0); // It begins anew when it comes back.
        Find("Ring")->SetActive(true);
        EXPECT_NEAR(alpha, expected, 1e-3);
        Frame(0.25);
    }
    // The pulse stops 0.75 seconds in, at 0.7071. Hiding and showing the object must not start it
    // again, so that value stays.
    pulsing->StopPulse();
    Find("Ring")->SetActive(false);
    Find("Ring")->SetActive(true);
    Frame(0.25);
    EXPECT_NEAR(alpha, 0.7071f, 1e-3);
    EXPECT_EQ(Get<Image>("Ring")->color.WithAlpha(1), Parse<Color>("jade"));
}

TEST_F(SmallEffectsTest, AGlowRisesAndFallsBetweenItsEnds) {
    Show(R"(<Object name="Word"> <Text>Go</Text> <GlowingText minGlow=".2" maxGlow=".7" speed="1"/> </Object>)");
    for (int frame = 0; frame < 12; ++frame) {
        Frame(0.2);
        // The glow is a triangle wave over the global clock, not over the time since the component
        // began. With ends at 0.2 and 0.7, a fraction of 0.5 gives 0.7 and one of 0.6 gives 0.2 +
        // 0.4 = 0.6.
        const double way = std::fmod(Time::Now(), 1);
        EXPECT_NEAR(Get<Text>("Word")->FontMaterial().GetFloat("_GlowPower"), 0.2 + std::min(way, 1 - way), 1e-3);
    }
}

TEST_F(SmallEffectsTest, ACrossFadeHidesTheImageInFront) {
    Show(
        R"(<Object name="In"> <Image color="white@.4"/> <ImageCrossFade/> </Object> <Object name="Out"> <Image/> </Object>)");
    const Ref<ImageCrossFade> fade = Get<ImageCrossFade>("In");
    const RoutineHandle slow = fade->StartRoutine(fade->CrossFadeImages(Get<Image>("In"), Get<Image>("Out"), 0.5f));
    // After 0.27 of 0.5 seconds about 1 - 0.54 = 0.46 of the front image is left, which the
    // tolerance of 0.05 around 0.5 allows.
    Play(0.27);
    EXPECT_NEAR(Get<Image>("Out")->color.a, 0.5, 0.05);
    EXPECT_TRUE(slow.IsRunning());
    Play(0.3);
    EXPECT_EQ(Get<Image>("Out")->color.a, 0);
    EXPECT_FALSE(slow.IsRunning());

    Get<Image>("Out")->SetAlpha(1);
    // With no time to wait the routine finishes inside StartRoutine, and it accepts null for the
    // first image. The 0.4 checked below shows that a fade changes only the image in front.
    EXPECT_FALSE(fade->StartRoutine(fade->CrossFadeImages(nullptr, Get<Image>("Out"), 0)).IsRunning());
    EXPECT_EQ(Get<Image>("Out")->color.a, 0);
    EXPECT_FLOAT_EQ(Get<Image>("In")->color.a, 0.4f);
}

TEST_F(SmallEffectsTest, FacesFollowTheirTargetOrTheirDirection) {
    Make(R"(<Object name="Target" at="3 4 0" rotation="0 0 90"/>)");
    // The first three cases have no target, so face is a direction whose length doesn't matter.
    // With a target, face is an offset in the target's own space: '4 3 0' turned by 90 degrees is
    // (-3, 4, 0), which added to (3, 4, 0) gives (0, 8, 0), straight up from the object. An offset
    // of zero aims at the target itself, (3, 4, 0) / 5.
    const std::tuple<const char*, Vector3, Vector3> cases[] = {
        {"<AlwaysFace/>", {0, -1, 0}, {0, 0, 1}},
        {"<AlwaysFace face='2 0 0' up='0 1 0' mirrorX='true'/>", {-1, 0, 0}, {0, -1, 0}},
        {"<AlwaysFace face='2 0 0' up='0 1 0' mirrorX='true' mirrorY='true'/>", {1, 0, 0}, {0, -1, 0}},
        {"<AlwaysFace face='0 0 0'/>", {0.6f, 0.8f, 0}, {0, 0, 1}},
        {"<AlwaysFace face='4 3 0'/>", {0, 1, 0}, {0, 0, 1}},
    };
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        const auto& [face, forward, up] = cases[i];
        const Ref<SceneObject> object = Make("<Object>" + std::string(face) + "</Object>");
        if (i >= 3)
            object->GetComponent<AlwaysFace>()->target = Scene::Find("Target");
        Frame();
        EXPECT_TRUE(Near(object->Forward(), forward)) << face;
        EXPECT_TRUE(Near(object->Rotation() * Vector3(0, 1, 0), up)) << face;
    }
    const Ref<SceneObject> follower = Make("<Object> <AlwaysFace face='0 0 0'/> </Object>");
    follower->GetComponent<AlwaysFace>()->target = Scene::Find("Target");
    Frame();
    Scene::Find("Target")->SetPosition({-5, 0, 0});
    Frame();
    EXPECT_TRUE(Near(follower->Forward(), {-1, 0, 0}));
    // A rotation set from outside is overwritten in the next frame, even though the target hasn't
    // moved since.
    follower->SetRotation({});
    Frame();
    EXPECT_TRUE(Near(follower->Forward(), {-1, 0, 0}));
}

TEST_F(SmallEffectsTest, AFlyerFacesItsVelocity) {
    const Ref<SceneObject> parent = Make(R"(<Object rotation="0 0 90"> <Object name="Free"> <FaceVelocity/> </Object>
        <Object name="Turned"> <FaceVelocity zeroFace="0 90 0" localZero="true"/> </Object> </Object>)");
    const Ref<SceneObject> free = parent->Find("Free"), turned = parent->Find("Turned");
    // Velocity comes from the change in position, so this frame gives both flyers a place to
    // measure from before the first step.
    Frame();
    for (const Vector3& step : {Vector3(1, 0, 0), Vector3(0, 0, -2), Vector3(-3, 4, 0)}) {
        for (const auto& flyer : {free, turned})
            flyer->SetPosition(flyer->Position() + step);
        Frame();
        EXPECT_TRUE(Near(free->Forward(), glm::normalize(step)));
        // With localZero the result is a local rotation: the direction of the step in the world,
        // turned by zeroFace, is what the flyer faces within its parent. The parent's 90 degrees
        // are not taken out.
        EXPECT_TRUE(Near(turned->LocalRotation() * Vector3(0, 0, 1), FromDegrees({0, 90, 0}) * glm::normalize(step)));
    }
    const Quaternion before = free->Rotation();
    // While time stands still the flyer keeps its rotation. Once time runs again without movement,
    // it falls back to facing (0, 0, 1).
    Time::SetScale(0);
    Frame();
    EXPECT_EQ(free->Rotation(), before);
    Time::SetScale(1);
    Frame();
    EXPECT_TRUE(Near(free->Forward(), {0, 0, 1}));
}

TEST_F(SmallEffectsTest, ARandomPlaceKeepsSizeAndAnchors) {
    Show(R"(<Object name="Room" size="200 100" pivot="0 1">
          <Object name="Wide" anchors="top-fill" size="-40 20" pivot=".25 1"> <RandomizeRectTransformPosition randomizeAxisX="true"
            randomizeAxisY="true" normalizedAnchorMinX=".2" normalizedAnchorMaxX=".4" normalizedAnchorMinY=".9"/> </Object>
          <Object name="Still" at="7 8" size="5"> <RandomizeRectTransformPosition randomizeOnStart="true"/> </Object> </Object>)");
    const Ref<SceneObject> wide = Find("Wide");
    float least = 1, most = 0;
    // If the draws are even, each has a chance of 0.1 to fall within 0.02 of a given end of the
    // range from 0.2 to 0.4. Missing that end 200 times has a chance of 0.9^200, less than one in
    // a billion, so the checks on least and most hardly ever fail by luck.
    for (int time = 0; time < 200; ++time) {
        wide->Send("RandomizeLocation");
        const Rect rect = wide->RectInParent();
        // Wide fills the 200 of its parent less 40, hence 160. The size and the anchors have to
        // stay, so only the offset may carry the new place.
        EXPECT_TRUE(Near(rect.size, {160, 20}));
        const Vector2 share = rect.At(wide->Pivot()) / Vector2(200, 100);
        EXPECT_GE(share.y, 0.9f - 1e-3f);
        EXPECT_LE(share.y, 1 + 1e-3f);
        least = std::min(least, share.x);
        most = std::max(most, share.x);
    }
    EXPECT_NEAR(least, 0.2, 0.02);
    EXPECT_NEAR(most, 0.4, 0.02);
    EXPECT_EQ(wide->AnchorMax(), Vector2(1, 1));
    // Still asks for a random place on start but names no axis, so it stays where the markup put
    // it.
    EXPECT_EQ(Find("Still")->AnchoredPosition(), Vector2(7, 8));
}

TEST_F(SmallEffectsTest, AnAnimationsEventReachesWhoeverIsAbove) {
    // Registers its operation under the name that the hook sends, which is how the message finds
    // Hear.
    struct Listener : Component {
        static void Fields(FieldList& f) { f.Operation("AnimatorEventHook", &Listener::Hear); }
        void Hear(const std::string& word) { heard += word; }
        std::string heard;
    };
    Show(R"(<Object name="Card"> <Object name="Hook"> <AnimatorEventHook/> </Object> </Object>)");
    const Ref<AnimatorEventHook> hook = Get<AnimatorEventHook>("Hook");
    // Nobody listens yet, so the event is reported as one error. Taking the errors here also
    // clears them.
    hook->AnimatorEvent("lost");
    EXPECT_EQ(TakeErrors().size(), 1u);
    // One listener sits beside the hook and one on its parent. Both must hear the word once, so
    // the first to hear it doesn't stop it on its way up.
    const auto inner = Find("Hook")->AddComponent<Listener>(), outer = Find("Card")->AddComponent<Listener>();
    hook->AnimatorEvent("hop");
    EXPECT_EQ(inner->heard + "+" + outer->heard, "hop+hop");
}

TEST_F(SmallEffectsTest, AScriptSwitchesItsObjectsAndSwitchesThemOffWithItself) {
    Show(
        R"(<Object name="Script"> <ScriptEnable objects="#A, #B"/> </Object> <Object name="A" active="false"/> <Object name="B"/>)");
    const Ref<ScriptEnable> script = Get<ScriptEnable>("Script");
    // A starts inactive and B active, so the first step has to bring both to the same state.
    // Enable comes again before the last step, as switching the component off could otherwise
    // change nothing visible.
    const std::pair<std::function<void()>, bool> steps[] = {{[&] { script->Enable(); }, true},
                                                            {[&] { script->Disable(); }, false},
                                                            {[&] { script->Enable(); }, true},
                                                            {[&] { script->SetEnabled(false); }, false}};
    for (const auto& [step, active] : steps) {
        step();
        EXPECT_EQ(Find("A")->IsActive(), active);
        EXPECT_EQ(Find("B")->IsActive(), active);
    }
}

TEST_F(SmallEffectsTest, ATextureOutlivesItsObjectByASecond) {
    Show(R"(<Object name="Picture"> <HangTextureRef/> </Object>)");
    auto texture = std::make_shared<Texture>(1, 1);
    const std::weak_ptr<Texture> watched = texture;
    // The pointer is moved, not copied. A copy left in this test would keep the texture alive and
    // the last check would fail.
    Get<HangTextureRef>("Picture")->SetTextureRef(std::move(texture));
    Find("Picture")->Destroy();
    Play(0.9);
    EXPECT_FALSE(watched.expired());
    Play(0.2);
    EXPECT_TRUE(watched.expired());
}

TEST_F(SmallEffectsTest, ParticlesLearnWhereTheirCanvasIs) {
    Show(
        R"(<Object name="Sparks" at="10 20" scale="3"> <ParticleUIScaler/> <ParticleSystem maxCount="9"> <material/> </ParticleSystem>
        </Object>)");
    const Ref<ParticleSystem> sparks = Get<ParticleSystem>("Sparks");
    // A fresh material has no _Scaling yet, so the first draw can show that nothing is written
    // while there are no particles.
    sparks->material = std::make_shared<Material>();
    const Ref<Camera> camera = Make(R"(<Object at="1 2 -10"> <Camera/> </Object>)")->GetComponent<Camera>();
    const auto draw = [&] {
        sparks->OnWillDraw(*camera);
        return sparks->material->GetVector("_Scaling");
    };
    EXPECT_EQ(draw(), Vector4());
    sparks->Emit(1);
    EXPECT_TRUE(Near(draw(), {pixelsPerUnit, pixelsPerUnit, pixelsPerUnit, 0}));
    EXPECT_TRUE(Near(sparks->material->GetVector("_Center"), {340, 640, 0, 0}));
    // The point (1, 2, 0) lies 10 in front of the camera at (1, 2, -10), so it becomes (0, 0, 10)
    // in the camera's space, and the inverse has to bring it back.
    const Vector4 seen = sparks->material->GetMatrix("_Camera") * Vector4(1, 2, 0, 1);
    EXPECT_TRUE(Near(seen, {0, 0, 10, 1}));
    EXPECT_TRUE(Near(sparks->material->GetMatrix("_CameraInv") * seen, {1, 2, 0, 1}));

    Get<ParticleUIScaler>("Sparks")->ignoreScale = true;
    Get<ParticleUIScaler>("Sparks")->referenceCamera = camera;
    EXPECT_EQ(draw(), Vector4(1, 1, 1, 0));
    // With a reference camera the centre is relative to it: (340, 640, 0) - (1, 2, -10) = (339,
    // 638, 10).
    EXPECT_TRUE(Near(sparks->material->GetVector("_Center"), {339, 638, 10, 0}));
}

TEST_F(SmallEffectsTest, ARendererIsPutInFront) {
    Show(R"(<Object name="Cell"> <SpriteRenderer sortingOrder="4"/> <RendererLayer/> </Object>)");
    const Ref<RendererLayer> layer = Get<RendererLayer>("Cell");
    EXPECT_EQ(layer->SortingOrder(), 4);
    EXPECT_TRUE(Find("Cell")->Send("SetSortingLayerID", "Front") && Find("Cell")->Send("SetSortingOrder", "-2"));
    // Read from the renderer itself, so a layer that only kept the number to itself would fail.
    EXPECT_EQ(Get<Sorted>("Cell")->sortingOrder, -2);
    EXPECT_EQ(layer->SortingLayerID(), SortingLayer::Front);
}

TEST_F(SmallEffectsTest, ChildrenShowOnlyInTheirVersions) {
    host.facts.app.version = "2.10";
    const std::tuple<const char*, const char*, std::string> cases[] = {{"2.9.5", "LessThan", "on on"},
                                                                       {"2.10.0.7", "Equal", "on on"},
                                                                       {"2.10.1", "LessThanEqual", "off off"},
                                                                       {"3", "GreaterThan", "on on"},
                                                                       {"2.10", "GreaterThan", "off off"},
                                                                       {"2.10", "GreaterThanEqual", "on on"},
                                                                       {"1.0", "None", "off off"},
                                                                       {"", "None", "on off"},
                                                                       {"2.x", "LessThan", "on off"},
                                                                       {"2..1", "LessThan", "on off"},
                                                                       {"2.10", "LessThan", "off off"}};
    for (const auto& [version, operation, states] : cases) {
        const Ref<SceneObject> root = Make("<Object> <VersionEnable version='" + std::string(version) + "' operation='"
                                           + operation + "'/> <Object/> <Object active='false'/> </Object>");
        for (const Ref<SceneObject>& child : root->Children())
            Note(child->ActiveSelf() ? "on" : "off");
        EXPECT_EQ(Heard(), states) << version << " " << operation;
    }
    // Three of the cases leave the children alone, but only two errors are logged over the whole
    // table.
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(SmallEffectsTest, ACheckboxShowsItsTickWhenItIsRefreshed) {
    Show(R"(<Object name="Box"> <ButtonCheckbox tickIcon="#Tick"/> <Object name="Tick"/> </Object>)");
    const Ref<ButtonCheckbox> box = Get<ButtonCheckbox>("Box");
    box->Setup(false);
    EXPECT_FALSE(Find("Tick")->IsActive());
    EXPECT_TRUE(box->Toggle());
    EXPECT_TRUE(Find("Tick")->IsActive());
    EXPECT_FALSE(box->Toggle());
    // Writing the field directly doesn't touch the icon, unlike Setup and Toggle. RefreshCheckTick
    // has to follow.
    box->isChecked = true;
    EXPECT_FALSE(Find("Tick")->IsActive());
    box->RefreshCheckTick();
    EXPECT_TRUE(Find("Tick")->IsActive());
}

TEST_F(SmallEffectsTest, AHighlightButtonWritesAllItsLabelsAndSwitchesItsGround) {
    const auto show = [&](const std::string& text) {
        Show(R"(<Object name="Button"> <HighlightToggleButton regularBackground="#Off" highlightedBackground="#On"/>
              <Object name="Off"> <Text>?</Text> </Object>
              <Object name="On" active="false"> <Text>)"
             + text + "</Text> </Object> </Object>");
        return Get<HighlightToggleButton>("Button");
    };
    const Ref<HighlightToggleButton> button = show("Play {label}");
    // The second word must still find its place after the first has replaced {label}, so the
    // format has to outlive the text shown. Off, which began as "?", gets the same text as On,
    // whose format is used even while it is inactive.
    for (const char* word : {"Weekly", "Daily"})
        button->SetLabel(word);
    for (const char* name : {"On", "Off"})
        EXPECT_EQ(Get<Text>(name)->Content(), "Play Daily");
    // The repeated state shows that setting it isn't a toggle.
    for (const char* state : {"Highlighted", "Highlighted", "Regular"}) {
        Find("Button")->Send("SetButtonState", state);
        EXPECT_EQ(Find("On")->IsActive(), state == std::string("Highlighted"));
        EXPECT_EQ(Find("Off")->IsActive(), state == std::string("Regular"));
    }

    show("Play {label")->SetLabel("Daily");
    const std::vector<std::string> errors = TakeErrors();
    // Stops the test on a wrong count, so that errors[0] is read only when it exists. Its text
    // quotes the format after "label" has become "0", with the brace still unclosed.
    ASSERT_EQ(errors.size(), 4u);
    EXPECT_EQ(errors[0], "HighlightToggleButton label error with format 'Play {0'");
}

} // namespace
} // namespace Quarrow::Vexa
