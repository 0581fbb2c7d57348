/*
 * Plays strokes, taps and keys into the gesture controller and compares what it calls with a short
 * string of signs. Begin sets the controller up and adds listeners that append one sign per event
 * to a shared string; Take reads that string and empties it, so each check sees only what came
 * since the last. Most strokes stand in tables that run once by finger and once by mouse. Soft
 * drops are also passed on to the engine. Thresholds live in the templates, and tests that change
 * them call Begin again. The last test checks a fading touch trace by itself.
 */
#include "app/profile/ProfileManager.h"
#include "engine/DravixEngine.h"
#include "game/input/GestureController.h"
#include "game/input/SwipeGestureControl.h"
#include "game/input/UITouchRenderer.h"
#include "protocol/config.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/input/Input.h"
#include "runtime/text/Text.h"
#include "tests/support/Finger.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using Testing::Finger;

/// The manager's template alone, on a screen of two pixels a canvas unit, with an engine whose first piece stands
/// still.
class GesturesTest : public Testing::StageTest {
protected:
    // In pixels with y upwards, so a stroke down has a negative y. The middle between left and
    // right is at 320.
    static constexpr Vector2 left{100, 700}, right{500, 700}, holdBox{570, 1110}, pauseButton{570, 1250};

    GesturesTest() : StageTest(Vector2(640, 1384)) {
        canvas = Make(R"(<Object> <Canvas mode="overlay"/> <Object template="Managers/GestureController"/>
                           <Object rect="0 0 40 40"> <TouchArea/> <Button/> </Object> </Object>)");
        gestures = canvas->GetComponentInChildren<GestureController>();
        swipe = gestures->GestureControl().As<SwipeGestureControl>();
        variants.emplace_back("swipe", "3");
        // Thresholds are fractions of the screen's width. Dividing by 640 lets the tables speak in
        // pixels: a tap may stray less than 20, a column takes 40.
        variants[0].clickMaxDistance = 20 / 640.0;
        variants[0].swipeMinDistance = 30 / 640.0;
        variants[0].sideMoveDistance = 40 / 640.0;
        variants[0].downMoveDistance = 80 / 640.0;
        variants[0].clickMaxTime = 0.3;
        variants[0].swipeMaxTime = variants[0].swipeMaxTimeSides = 0.21;
        variants[0].sideMoveMaxYFactor = 1.5;
        // The engine needs its first step before Begin, so that a piece is there.
        engine.AdvanceStep();
        Begin();
    }

    /// Gestures are noted as < > for moves, L R for turns, v ^ for a soft drop's start and end, D for a hard drop and H
    /// for hold.
    void Begin() {
        // Begin runs more than once in some tests. The signs expected there count on Setup letting
        // go of the earlier listeners, or each gesture would be noted twice.
        gestures->Setup(templates, engine, nullptr, nullptr);
        GestureController& g = *gestures;
        for (const auto& [event, sign] : {std::pair{&g.OnMoveLeft, '<'},
                                          {&g.OnMoveRight, '>'},
                                          {&g.OnRotateLeft, 'L'},
                                          {&g.OnRotateRight, 'R'},
                                          {&g.OnSoftDropStart, 'v'},
                                          {&g.OnSoftDropEnd, '^'},
                                          {&g.OnHardDrop, 'D'},
                                          {&g.OnHold, 'H'}})
            event->Add([this, sign = sign] { heard += sign; });
        // Keeps the engine's soft drop in step with the controller, which a later test relies on
        // when it ends the drop from the engine's side.
        g.OnSoftDropStart.Add([this] { engine.ApplyEvent(Engine::DravixEventType::SoftDropStart); });
        g.OnSoftDropEnd.Add([this] { engine.ApplyEvent(Engine::DravixEventType::SoftDropEnd); });
        Frame();
    }
    std::string Take() { return std::exchange(heard, {}); }

    // One part of a stroke, in pixels and frames. A leg without a way is a rest with the finger
    // down.
    struct Leg {
        Vector2 way;
        int frames = 1;
    };
    struct Track {
        const char* what;
        Vector2 from;
        std::vector<Leg> legs;
        const char* gestures;
    };
    // Takes the signs after lifting, so gestures that are decided by the release are included.
    // Each stroke starts afresh, with nothing left pressed by the one before.
    void Expect(const std::vector<Track>& tracks) {
        for (const Track& track : tracks)
            for (Finger* hand : {&finger, &mouse}) {
                hand->Down(track.from);
                for (const Leg& leg : track.legs)
                    hand->MoveBy(leg.way, leg.frames * frameTime);
                hand->Up();
                EXPECT_EQ(Take(), track.gestures) << track.what << (hand == &mouse ? ", by mouse" : "");
            }
    }
    void SetKey(Key key, bool down) {
        // The report alone does nothing visible; the frame that follows is when the key is read.
        Input::Current().Report(KeyInput{key, down});
        Frame();
    }

    GestureControlTemplates templates;
    // Refers into the map above, so it must be declared after it.
    std::vector<Config::GestureControlTemplate>& variants = templates["swipe"];
    Engine::DravixEngine engine{std::make_shared<Engine::DravixData>(), 1};
    Ref<SceneObject> canvas;
    Ref<GestureController> gestures;
    Ref<SwipeGestureControl> swipe;
    Finger finger{*this}, second{*this, 1}, mouse{*this, Finger::mouse};
    Testing::Keyboard keyboard{*this};
    std::string heard;
};

TEST_F(GesturesTest, TapsTurnAndHoldByTheirArea) {
    // A tap counts by where it starts and ends: both must lie in the same area, so 315 to 325
    // crosses the middle and gives nothing. Straying 12 by 12 is about 17 pixels and still a tap,
    // while exactly 20 is too far. A press on a control is left to that control.
    Expect({{"left", left, {}, "L"},
            {"right", right, {}, "R"},
            {"the screen's corner", {640, 1384}, {}, "R"},
            {"beyond the edge", {2, 700}, {{{-10, 0}}}, "L"},
            {"the hold box", holdBox, {}, "H"},
            {"the pause button's place", pauseButton, {}, ""},
            {"a control", {20, 1370}, {}, ""},
            {"a little unsteady", right, {{{12, 12}, 17}}, "R"},
            {"too far", right, {{{20, 0}, 10}}, ""},
            {"too long", right, {{{}, 19}}, ""},
            {"from one half to the other", {315, 700}, {{{10, 0}}}, ""},
            {"out of the hold box", {525, 1110}, {{{-10, 0}}}, ""}});
}

TEST_F(GesturesTest, DragsMoveAndFlicksDropOrHold) {
    // A move needs more than its distance: exactly 40 pixels give nothing, 126 give three columns.
    // A stroke of 50 by 76 has a slope of 1.52, above the factor of 1.5, and is no move. Flicks
    // are decided when the finger lifts: 300 pixels down give DD if it lifts at once, but a soft
    // drop if it stays.
    Expect({{"just the distance", left, {{{40, 0}, 20}}, ""},
            {"three columns, and a rest", left, {{{126, 0}, 63}, {{}, 60}}, ">>>"},
            {"there and back is no tap", left, {{{42, 0}, 2}, {{-42, 0}, 2}}, "><"},
            {"the first move is one column", right, {{{-200, 0}}}, "<"},
            {"a fast finger needs less", left, {{{48, 0}}, {{72, 0}}}, ">>>>"},
            {"too steep", left, {{{50, 76}, 25}}, ""},
            {"a short flick down", left, {{{0, -90}, 5}}, "D"},
            {"a long one is armed on its way", left, {{{0, -300}, 6}}, "DD"},
            {"too short", left, {{{0, -79}, 4}}, ""},
            {"a flick up", left, {{{20, 90}, 5}}, "H"},
            {"too slow", left, {{{0, 200}, 13}}, ""},
            {"no flick up after a move", left, {{{45, 0}, 2}, {{0, 200}, 4}}, ">"},
            {"no short flick down after a move", left, {{{45, 0}, 2}, {{0, -100}, 4}}, ">"},
            {"a slow drag down", left, {{{0, -100}, 25}, {{}, 30}}, "v^"},
            {"a flick that stays down", left, {{{0, -300}, 6}, {{}, 20}}, "v^"},
            {"a long drag down that comes to rest", left, {{{0, -500}, 30}, {{}, 15}}, "v^"},
            {"and then goes sideways", left, {{{0, -500}, 30}, {{}, 15}, {{42, 0}, 21}}, "v>^"},
            {"a move ends the soft drop", left, {{{0, -84}, 21}, {{42, 0}, 21}}, "v>^"},
            {"a move, then a flick without lifting", left, {{{42, 0}, 21}, {{0, -300}, 6}}, ">v^D"},
            {"a move, then a jump down", left, {{{42, 0}}, {{0, -100}}}, ">"},
            {"a tap", right, {{{}, 3}}, "R"},
            {"a flick up that begins below it", {500, 400}, {{{0, 270}, 3}}, "H"}});
}

TEST_F(GesturesTest, TheOtherModeMovesOneColumnForAQuickStroke) {
    // Enlarges the button, so that the tap below hits it.
    canvas->Find("Variant")->SetSizeDelta({320, 100});
    const Ref<Text> label = canvas->GetComponentInChildren<Text>(Inactive::Include);
    EXPECT_EQ(label->Content(), "Swipe (Variant:Drag)");
    finger.Tap({300, 1300});
    EXPECT_EQ(label->Content(), "Swipe (Variant:FlickPlusDragPreMove)");
    // The same strokes read differently here: 35 pixels, less than a column, already move one, and
    // a quick stroke of 200 moves just one. The flick that gave two drops in the first mode gives
    // one.
    Expect({{"a long stroke", right, {{{-200, 0}, 10}}, "<"},
            {"one too short for a move", left, {{{35, 0}, 4}}, ">"},
            {"the same to the left", left, {{{-35, 0}, 4}}, "<"},
            {"a drag catches up", left, {{{120, 0}, 10}, {{}, 10}}, ">>>"},
            {"nothing is armed so early", left, {{{0, -300}, 6}}, "D"}});
    // A second tap leads back to the first mode, where 35 pixels are too short again. The last
    // mode is set directly.
    finger.Tap({300, 1300});
    Expect({{"the first mode again", left, {{{35, 0}, 4}}, ""}});
    swipe->SetMode(SwipeGestureControl::Mode::Final);
    Expect({{"the last mode", left, {{{0, -300}, 6}}, ""}});
}

TEST_F(GesturesTest, ASecondFingerEndsTheTrackAndAPenMakesNone) {
    finger.Down(left);
    finger.MoveBy({0, -100}, 0.5);
    // The second finger ends the soft drop at once, and the first finger's further way counts for
    // nothing while both are down.
    second.Down(right);
    EXPECT_EQ(Take(), "v^");
    finger.MoveBy({200, 0}, 0.5);
    EXPECT_EQ(Take(), "");
    second.Up();
    // With the second finger gone, the one that stayed starts a new track, which the next landing
    // ends as a flick.
    finger.MoveBy({0, -300}, 0.1);
    second.Down(right);
    EXPECT_EQ(Take(), "D");
    Input::Current().CancelAll();
    Frame();

    // The pen presses where a finger's tap would turn the piece to the left, yet no sign may come.
    Input::Current().Report(PointerInput{PointerInput::Kind::Down, left, 0, 0, TouchKind::Stylus});
    Frame();
    finger.Up();
    EXPECT_EQ(Take(), "");
}

TEST_F(GesturesTest, ASoftDropEndsWhenTwoMoreFingersLandAtOnce) {
    const auto reportTwo = [&](PointerInput::Kind kind) {
        // Both fingers are reported before a single frame, so the count goes from one to three
        // without ever being seen at two.
        for (const int number : {1, 2})
            Input::Current().Report(PointerInput{kind, right, number});
        Frame();
        return Take();
    };
    finger.Down(left);
    finger.MoveBy({0, -100}, 0.5);
    EXPECT_EQ(Take(), "v");
    EXPECT_EQ(reportTwo(PointerInput::Kind::Down), "^");
    EXPECT_EQ(reportTwo(PointerInput::Kind::Up), "");
    finger.MoveBy({0, -100}, 0.5);
    finger.Up();
    EXPECT_EQ(Take(), "v^") << "the finger that stayed makes a new track";
}

TEST_F(GesturesTest, ASelectedControlStopsOnlyTheTrackThatIsUnderWay) {
    finger.Down(left);
    // The tap lands on the button in the corner and selects it while the first finger is still
    // down.
    second.Tap({20, 1370});
    ASSERT_TRUE(EventSystem::Selected());
    finger.MoveBy({200, 0}, 0.5);
    finger.Up();
    // Keys are still read while the control is selected; just the track under way has ended.
    keyboard.Press(Key::Space);
    EXPECT_EQ(Take(), "D");
    Expect({{"the next press", right, {}, "R"}});
}

TEST_F(GesturesTest, NothingIsReadInAPauseAndNothingOutlastsIt) {
    // Returns what is heard after the pause. Signs from before are thrown away, and during the
    // pause itself none may come. Two frames then give leftovers the time to show.
    const auto pause = [&](const std::function<void()>& meanwhile) {
        Take();
        gestures->SetGestureEnabled(false);
        meanwhile();
        EXPECT_EQ(Take(), "");
        gestures->SetGestureEnabled(true);
        Frames(2);
        return Take();
    };
    EXPECT_EQ(pause([&] { mouse.Tap(left), keyboard.Press(Key::Space); }), "");
    mouse.Down(left);
    EXPECT_EQ(pause([&] { mouse.Up(); }), "") << "a press from before is no tap";
    finger.Down(left);
    finger.MoveBy({0, -100}, 0.5);
    // The finger lifts unseen during the pause, so the end of the soft drop is told on resuming.
    // Without it the piece would go on falling fast. The same holds for the key below.
    EXPECT_EQ(pause([&] { finger.Up(); }), "^");
    SetKey(Key::Down, true);
    EXPECT_EQ(pause([&] { SetKey(Key::Down, false); }), "^");
    // Reported after the last frame of the pause, so the press is still waiting when gestures are
    // switched on. It must not drop a piece.
    EXPECT_EQ(pause([&] { Frame(), Input::Current().Report(KeyInput{Key::Space}); }), "") << "the key that resumes";

    SetKey(Key::Down, true);
    Input::Current().CancelAll();
    Frame();
    EXPECT_EQ(Take(), "v^") << "when the window loses the focus";
}

TEST_F(GesturesTest, KeysMakeTheSameCallsAndOnlyMovesRepeat) {
    // Several keys share a call: Up and X turn right, C and both Shift keys hold. The last one, A,
    // has no meaning and leaves no sign.
    for (const Key key : {Key::Left, Key::Right, Key::Up, Key('x'), Key('z'), Key::Down, Key::Space, Key('c'),
                          Key::LeftShift, Key::RightShift, Key('a')})
        keyboard.Press(key);
    EXPECT_EQ(Take(), "<>RRLv^DHHH");

    SetKey(Key::Up, true);
    SetKey(Key::Left, true);
    // Up is held too but turns just once. Left moves on the press and has not begun to repeat
    // after 0.15 seconds.
    Frame(0.15);
    EXPECT_EQ(Take(), "R<");
    Play(0.2);
    EXPECT_EQ(Take(), "<<<<<");
    // A single long frame makes one move, not all the repeats that would fit into two seconds.
    Frame(2);
    EXPECT_EQ(Take(), "<") << "after a stall";
    SetKey(Key::Right, true);
    Frame(0.17);
    EXPECT_EQ(Take(), ">>") << "the later key wins";
    SetKey(Key::Right, false);
    // With Right released, Left is still held and takes over again, until it is let go as well.
    Frame(0.17);
    SetKey(Key::Left, false);
    Play(0.5);
    EXPECT_EQ(Take(), "<");

    SetKey(Key::Down, true);
    engine.ApplyEvent(Engine::DravixEventType::SoftDropEnd);
    Frames(2);
    EXPECT_EQ(Take(), "vv") << "the end of a cup's gate ends the soft drop, but the key is still held";
}

TEST_F(GesturesTest, EachPressInALongFrameCountsInItsOrder) {
    // Every key goes down and up again before the one frame runs, so reading the state at the end
    // would find nothing pressed. The frame is longer than the wait for a repeat, yet each press
    // counts once.
    for (const Key key :
         {Key::Left, Key::Left, Key::Space, Key::Up, Key('z'), Key::Right, Key('x'), Key('c'), Key::Left})
        for (const bool down : {true, false})
            Input::Current().Report(KeyInput{key, down});
    Frame(0.2);
    EXPECT_EQ(Take(), "<<DRL>RH<");
}

TEST_F(GesturesTest, ThresholdsFollowTheSensitivityAndTheScreen) {
    // With a sensitivity of 7 the template for 5 is nearer than that for 3. Its column is 0.03125
    // * 640 = 20 pixels, so 66 pixels make three moves.
    variants.emplace_back("swipe", "5").sideMoveDistance = 0.03125;
    Profile::Player player;
    player.playerPreferences.emplace().touchSensitivity = 7;
    ProfileManager::Instance().ApplyUpdate(player);
    Begin();
    Expect({{"the nearest template", left, {{{66, 0}, 33}}, ">>>"}, {"which has no values for a tap", left, {}, "L"}});
    // On twice the width a column takes 40 pixels, so the same stroke makes one move. No new Begin
    // is needed for this.
    Resize({1280, 2768});
    Expect({{"twice the width", left, {{{66, 0}, 33}}, ">"}});

    // A distance of 0 switches moves and soft drops off, instead of giving one for every pixel or
    // without end. Taps have their own limits and still work.
    variants.back().sideMoveDistance = variants.back().downMoveDistance = 0;
    Begin();
    Expect({{"distances of 0", left, {{{200, -200}, 30}}, ""}, {"leave the taps", left, {{{0, -1}}}, "L"}});

    // Empties the map that variants refers into, so variants must not be used from here on. Setup
    // reports the lack and goes on with values of its own.
    templates = {};
    Begin();
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"The touch control 'swipe' has no gesture templates."});
    Expect({{"no template at all", left, {{{100, 0}, 50}}, ">"}});
}

TEST_F(GesturesTest, ATouchTraceFadesAndSwitchesItselfOff) {
    const Ref<SceneObject> object = Make(R"(<Object active="false"> <UITouchRenderer/> </Object>)");
    // The object starts inactive; drawing switches it on and fills the line.
    object->GetComponent<UITouchRenderer>()->DrawCircle(5, 7, 1, 0.1f, 0.3f, true);
    const Ref<LineRenderer> line = object->GetComponent<LineRenderer>();
    ASSERT_EQ(line->points.size(), 91u);
    // 91 points make 90 steps of 4 degrees, the last closing the circle. Point 15 is at 60
    // degrees, counted from the top towards the left: x is 5 - 0.866 and y is 7 + 0.5.
    EXPECT_TRUE(Testing::Near(line->points[15], Vector3(5 - 0.866f, 7.5f, -1)));
    Play(0.5);
    EXPECT_NEAR(line->gradient(0).a, 0.5, 0.02);
    Play(0.45);
    // After 0.95 seconds the far end of the line still has an alpha of 0.2 and the object is
    // active; by 1.05 seconds it has switched itself off.
    EXPECT_FLOAT_EQ(line->gradient(1).a, 0.2f);
    EXPECT_TRUE(object->IsActive());
    Play(0.1);
    EXPECT_FALSE(object->IsActive());
}

} // namespace
} // namespace Quarrow::Vexa
