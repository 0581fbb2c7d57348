/*
 * Checks clips, which drive fields of objects over time, and state machines, which choose the clip
 * to play. Markup builds the objects and clips; a clip finds its targets by object name and by the
 * field names that a component registers. The player remembers the values from before a clip and
 * gives them back on Stop, on another clip or when hidden. An Animator adds triggers, bools and
 * numbers that its transitions test from frame to frame. Expected values are worked out from the
 * keys at the time reached.
 */
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/core/Time.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/motion/Animator.h"
#include "runtime/motion/Tween.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Runtime;
using Texts = std::vector<std::string>;

// A target with a colour, a number and a text to animate, a method for events to call, and a count
// of how often it was told of a new pose. The names given in Fields are what tracks and calls use.
struct Lamp : Component {
    static void Fields(FieldList& f) {
        f("color", &Lamp::color)("power", &Lamp::power)("label", &Lamp::label).Operation("Note", &Lamp::Note);
    }
    void Note(const std::string& note) {
        notes.push_back(note);
        // Raised after the note is stored, so a listener that replaces the clip can't lose the
        // note.
        onNote();
    }
    void OnAnimated() override { ++animated; }

    Color color;
    float power = 5;
    std::string label = "rest";
    Texts notes;
    Event<> onNote;
    int animated = 0;
};

// Writes its state's life as a text: an opening bracket on entry, a dot for an update, a closing
// one on exit.
struct Witness : StateBehaviour {
    void OnStateEnter(Animator&) override { seen += "("; }
    void OnStateUpdate(Animator&) override { seen += "."; }
    void OnStateExit(Animator&) override { seen += ")"; }

    std::string seen;
};

// Sets the trigger during its own creation, when an Animator on a child may not have started.
struct EagerLamp : Component {
    void OnCreate() override { Object().GetComponentInChildren<Animator>()->SetTrigger("Go"); }
};

// Registers the components when the program starts, so that markup in the tests can name them.
const Registered<Lamp, Witness, EagerLamp> registeredAnimation;

class Clips : public StageTest {
protected:
    // Clips meet known starting values: position (10, 20), scale 2, power 5 and label rest. Off is
    // inactive, which matters for tracks on all children.
    void Build(const std::string& clips) {
        root = Make("<Object name='Root' at='10 20' scale='2'> <Lamp/> <AnimationPlayer>" + clips
                    + "</AnimationPlayer> <Object name='A'/> <Object name='Off' active='false'/> <Object name='B'/>"
                      "<Object name='C'/> </Object>");
        player = root->GetComponent<AnimationPlayer>();
        lamp = root->GetComponent<Lamp>();
    }
    float Y(std::string_view name) { return root->Find(name)->AnchoredPosition().y; }

    Ref<SceneObject> root;
    Ref<AnimationPlayer> player;
    Ref<Lamp> lamp;
};

// At half time the position adds (4, -8) to (10, 20), quad-in gives 0.25 of the scale 2, and 540
// degrees have come to 270. Two tracks share the colour: one sets it and the other multiplies its
// alpha. Brackets let the first label contain a comma.
TEST_F(Clips, DriveEveryKindOfValue) {
    Build(R"x(<clip>
        <track add="position">0 (0 -16), 1 (8 0)</track>
        <track multiply="scale">0 0, 1 1 quad-in</track>
        <track set="rotation">0 0, 1 540</track>
        <track on="A" set="size.y">0 0 0, 1 10 0</track>
        <track set="Lamp.color">0 #FF0000, 1 black</track>
        <track multiply="color.a">0 1, 1 0</track>
        <track step="label">0 (Ready, set), .4 Go</track>
        <track on="Off" step="active">0 false, .4 true</track>
    </clip>)x");
    player->Play();
    EXPECT_TRUE(Near(root->AnchoredPosition(), {10, 4}));
    EXPECT_EQ(lamp->label, "Ready, set");

    Play(0.5);
    EXPECT_TRUE(Near(root->AnchoredPosition(), {14, 12}));
    EXPECT_TRUE(Near(root->LocalScale(), Vector3(0.5f)));
    EXPECT_TRUE(Near(root->LocalRotation() * Vector3(1, 0, 0), {0, -1, 0}));
    EXPECT_TRUE(Near(root->Find("A")->Size(), {0, 5}));
    EXPECT_TRUE(Near(Vector3(lamp->color.r, lamp->color.g, lamp->color.a), {0.5f, 0, 0.5f}));
    EXPECT_EQ(lamp->label, "Go");
    EXPECT_TRUE(root->Find("Off")->IsActive());

    // Everything the clip touched returns to its value from before, whether it was set, added,
    // multiplied or stepped.
    player->Stop();
    EXPECT_EQ(root->AnchoredPosition(), Vector2(10, 20));
    EXPECT_EQ(root->LocalScale(), Vector3(2));
    EXPECT_TRUE(Near(root->LocalRotation() * Vector3(1, 0, 0), {1, 0, 0}));
    EXPECT_EQ(lamp->color, Color::White());
    EXPECT_EQ(lamp->label, "rest");
    EXPECT_FALSE(root->Find("Off")->IsActive());
}

TEST_F(Clips, ShowTheFirstPoseInTheFrameOfTheCallAndEndOnTheLastKey) {
    Build("<clip> <track set='power'>0 1, .1 3 back-out</track> </clip>");
    // Starts the clip from within a frame, to see whether the first pose is still shown in that
    // same frame.
    Tween::Delay(0, [&] { player->Play(); });
    Frame();
    EXPECT_EQ(lamp->power, 1);
    // A clip of .1 seconds takes six frames, so it is still playing after five.
    Frames(5);
    EXPECT_TRUE(player->IsPlaying());
    Frame();
    EXPECT_FALSE(player->IsPlaying());
    // Back-out shoots past its goal on the way, yet the end must be exactly the value of the last
    // key.
    EXPECT_EQ(lamp->power, 3);
    // One call for the first pose and one for each of the six frames.
    EXPECT_EQ(lamp->animated, 7);
}

TEST_F(Clips, FollowSpeedAndTheirClock) {
    Build("<clip> <track set='power'>0 0, 10 10</track> </clip>");
    player->Play();
    player->speed = 0;
    Play(1);
    // Speed 0 holds the clip without ending it.
    EXPECT_EQ(lamp->power, 0);
    EXPECT_TRUE(player->IsPlaying());
    player->speed = 2;
    Time::SetScale(0.25f);
    Play(1);
    // One second at speed 2 and a time scale of 0.25 moves the clip on by 0.5. Without the scale
    // the next second adds 2.
    EXPECT_NEAR(lamp->power, 0.5, 1e-3);
    player->unscaled = true;
    Play(1);
    EXPECT_NEAR(lamp->power, 2.5, 1e-3);
}

TEST_F(Clips, StaggerOverTheActiveChildren) {
    Build("<clip> <track on='*' except='C' stagger='.5' add='position.y'>0 -10, 1 0</track> </clip>");
    // Off is inactive and C excepted, so only A and B count, and the length is 1 + .5. A skipped
    // child leaves no gap in the stagger.
    EXPECT_FLOAT_EQ(player->Length(), 1.5f);
    player->Play();
    Play(0.75);
    // A is at .75 of its way and B, which began .5 later, at .25.
    EXPECT_TRUE(Near(Vector4(Y("A"), Y("Off"), Y("B"), Y("C")), {-2.5f, 0, -7.5f, 0}));
    Play(0.75);
    EXPECT_EQ(Y("B"), 0);
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(Clips, BuildOnWhatTheGameWritesMeanwhileAndNeverDrift) {
    Build("<clip> <track on='A' add='position.y'>0 -10, 1 0</track> </clip>");
    player->Play();
    // Written after the clip has posed A, so the player must take 100 as the new base instead of
    // covering it. The track drives y alone, so the 3 in x stays.
    root->Find("A")->SetAnchoredPosition({3, 100});
    for (int replay = 0; replay < 3; ++replay) {
        Play(0.5);
        EXPECT_NEAR(Y("A"), 95, 1e-3);
        // Starting again must not take the animated 95 for the base, or each replay would sink A
        // further.
        player->Play();
    }
    Play(1);
    EXPECT_EQ(root->Find("A")->AnchoredPosition(), Vector2(3, 100));
}

TEST_F(Clips, MoveWhatALayoutPlacesEvenWhereTheirPoseIsItsPlace) {
    root = Make(R"(<Object size="100"> <VerticalLayoutGroup/> <Object name="A" size="32"/>
        <AnimationPlayer playOnEnable="true"> <clip> <track on="A" add="position.y">0 -16, .5 -16, 1 0</track> </clip>
        </AnimationPlayer> </Object>)");
    Frame();
    // The offset of -16 points down and comes on top of the layout's place at the top. It is the
    // same up to .5, so the pose must hold there even while its value doesn't change.
    EXPECT_FLOAT_EQ(root->Find("A")->Inset(Edge::Top), 16);
    Play(1);
    EXPECT_FLOAT_EQ(root->Find("A")->Inset(Edge::Top), 0);
}

TEST_F(Clips, LeaveNothingBehindForTheNextClipOrShowing) {
    Build("<clip name='In'> <track on='A' add='position.y'>0 -10, 1 0</track> </clip>"
          "<clip name='Out'> <track set='power'>0 5, .1 0</track> </clip>");
    player->Play("Out");
    Play(1);
    // A clip that has ended leaves its last pose in place.
    EXPECT_EQ(lamp->power, 0);
    player->Play("In");
    // The next clip doesn't drive power, so the value from before the first one must return within
    // the call, without waiting for a frame.
    EXPECT_EQ(lamp->power, 5);
    EXPECT_TRUE(player->IsPlaying("In"));

    root->SetActive(false);
    root->SetActive(true);
    // Hiding ends the clip for good and takes its offset back. Showing again doesn't resume it.
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(Y("A"), 0);
    EXPECT_THROW(player->Play("Sideways"), Exception);
}

TEST_F(Clips, CallEachEventOnceALap) {
    Build("<clip loop='true' length='.5'> <event at='.5' call='#.Note(c)'/> <event call='#.Note(a)'/>"
          "<event at='.2' call='#.Note(b)'/> </clip>");
    player->Play();
    Play(1.1);
    // The events are written out of order and called by time, one without a time at 0. The end of
    // a lap and the start of the next fall together, and there c comes before a. After 1.1 seconds
    // the third lap has only reached a.
    EXPECT_EQ(lamp->notes, (Texts{"a", "b", "c", "a", "b", "c", "a"}));
}

TEST_F(Clips, SurviveEventsThatReplaceThemOrDestroyTheirTargets) {
    Build("<clip> <event at='.1' call='#.Note(first)'/> <event at='.1' call='#.Note(never)'/> </clip>"
          "<clip name='Next'> <track on='A' set='position.y'>0 7, 1 8</track> </clip>");
    // Called from inside the event: the clip that is being played is replaced, and the target of
    // the new one is destroyed. The second event of the old clip, due at the same time, must not
    // follow.
    lamp->onNote.Add([&] {
        player->Play("Next");
        root->Find("A")->Destroy();
    });
    player->Play();
    Play(0.5);
    EXPECT_EQ(lamp->notes, Texts{"first"});
    EXPECT_TRUE(player->IsPlaying("Next"));
    // Stop would give A its old place back, but A no longer exists, so this must get by without
    // it.
    player->Stop();
}

TEST_F(Clips, ReportWhatLeadsNowhereOnceAndPlayTheRest) {
    Build(R"x(<clip name="Odd">
        <track on="Nobody" set="scale">0 1</track> <track set="Lamp.watts">0 1</track> <track set="label">0 1</track>
        <track set="power.y">0 1</track> <event call="#A.Note(x)"/> <track set="power">0 9</track>
        <track step="color">0 nocolour</track> <track on="A" step="active">0 maybe</track>
    </clip>)x");
    player->Play();
    player->Play();
    Frames(3);
    const Texts errors = TakeErrors();
    // Five tracks fail on their object, field or part of it or on a text that can't be read, one
    // on a text that can't be blended, and one event calls an object without that method. Playing
    // twice must not report them again, and the good track still sets power to 9.
    ASSERT_EQ(errors.size(), 7u);
    EXPECT_EQ(errors[0], R"(The clip "Odd" on "Root" can't drive "scale" of "Nobody": there is no such object)");
    EXPECT_EQ(lamp->power, 9);
}

TEST_F(Clips, RefuseWhatIsWrittenWrongly) {
    // In order: no field, two ways of applying, no keys, a key without a value, times running
    // backwards, values of different sizes, an unknown easing, and a text with a space outside
    // brackets. Such errors throw on loading, unlike targets that are missing when the clip plays.
    for (const std::string track :
         {"<track>0 1</track>", "<track set='a' add='a'>0 1</track>", "<track set='a'/>", "<track set='a'>0</track>",
          "<track set='a'>1 0, 0 1</track>", "<track set='a'>0 (1 2), 1 (1 2 3)</track>",
          "<track set='a'>0 0, 1 1 wobbly</track>", "<track step='a'>0 two words</track>"})
        EXPECT_THROW(Build("<clip>" + track + "</clip>"), MarkupException) << track;
}

TEST_F(Clips, OfTheGameAllPlayAndThoseThatBringSomethingInEndAtRest) {
    // Offers the objects that the clips address by name. Sheet rests at y 7, so a clip that ends
    // on a fixed place instead of its resting place is found out.
    root = Make(R"(<Object> <AnimationPlayer/> <Image/> <Object name="Dim"/> <Object name="Sheet" at="0 7"/>
        <Object name="Backdrop"/> <Object name="Wordmark"/> <Object name="Waiting"/>
        <Object name="Page"> <Object/> </Object> </Object>)");
    player = root->GetComponent<AnimationPlayer>();
    for (const std::string& path : Resources::List("animations", ".xml")) {
        if (path.starts_with("animations/views/")) // each is for the parts of one view
            continue;
        if (Resources::ReadMarkup(path + ".xml")->name == "StateMachine") {
            // For a state machine, loading without an exception is the whole check.
            Resources::Require<StateMachine>(path);
            continue;
        }
        const auto clip = Resources::Require<AnimationClip>(path);
        player->PlayClip(clip);
        // The length depends on the object, because a stagger grows with the number of children.
        // After it, only looping clips may still play.
        Play(clip->LengthOn(*root) + 0.1);
        EXPECT_EQ(player->IsPlaying(), clip->Loops()) << path;
        if (path.ends_with("-in")) {
            const Ref<SceneObject> sheet = root->Find("Sheet");
            // Position, scale and opacity must be back at rest, or a view would stay shifted or
            // half visible after coming in.
            EXPECT_EQ(Vector3(Y("Sheet"), sheet->Scale().x, CanvasGroup::StateOf(*sheet).alpha), Vector3(7, 1, 1))
                << path;
        }
    }
}

class Machines : public StageTest {
protected:
    Machines() {
        // Idle is the first state and the one to begin with. A transition without a from applies
        // in any state, Flash to Flash included. Flash plays its clip of one second at double
        // speed and goes on to Idle after .5.
        resources.Write("machine.xml", R"(<StateMachine>
            <state name="Idle"/>
            <state name="Flash" then="Idle" speed="2"> <clip> <track set="power">0 0, 1 1</track> </clip> </state>
            <state name="Blink"> <clip loop="true"> <track set="color.a">0 0, 1 1</track> </clip> </state>
            <state name="Two"/>
            <transition from="Idle" to="Flash" when="Go"/>
            <transition to="Flash" when="Force"/>
            <transition to="Blink" when="blink"/>
            <transition from="Blink" to="Idle" when="!blink" after="1"/>
            <transition from="Idle" to="Two" when="Start, Players=2"/>
        </StateMachine>)");
        root = Make("<Object> <Lamp/> <Animator machine='machine'/> <Witness state='Flash'/> </Object>");
        animator = root->GetComponent<Animator>();
        lamp = root->GetComponent<Lamp>();
    }

    Ref<SceneObject> root;
    Ref<Animator> animator;
    Ref<Lamp> lamp;
};

TEST_F(Machines, HoldATriggerUntilATransitionUsesIt) {
    animator->SetTrigger("Go");
    Frame();
    EXPECT_EQ(lamp->power, 0);
    // Flash has no transition for Go, so this trigger has to wait until the machine is back in
    // Idle.
    animator->SetTrigger("Go");
    Play(0.5);
    EXPECT_EQ(animator->State(), "Idle");
    // Idle has no clip, so power returns to its value from before Flash.
    EXPECT_EQ(lamp->power, 5);
    Frame();
    EXPECT_EQ(animator->State(), "Flash");
    Play(1);
    // The trigger was used up by the transition, so Flash ends in Idle and isn't entered a third
    // time.
    EXPECT_EQ(animator->State(), "Idle");
}

TEST_F(Machines, NeedAllConditions) {
    animator->SetTrigger("Start");
    // No transition knows this name, and setting it must do no harm.
    animator->SetTrigger("Unheard of");
    animator->SetInt("Players", 3);
    // Start alone doesn't suffice, but it is kept while the number is wrong, so it needs no second
    // call.
    Frames(2);
    EXPECT_EQ(animator->State(), "Idle");
    animator->SetInt("Players", 2);
    Frame();
    EXPECT_EQ(animator->State(), "Two");
    // Taking the transition uses up the trigger, while the number keeps its value.
    EXPECT_FALSE(animator->GetBool("Start"));
    EXPECT_EQ(animator->GetInt("Players"), 2);
}

TEST_F(Machines, RestartAStateByATriggerButNotByABool) {
    animator->Play("Flash");
    Play(0.25);
    animator->SetTrigger("Force");
    Frame();
    // Force leads from Flash to itself and starts its clip over. Without that, power would be
    // about .5 by now.
    EXPECT_EQ(lamp->power, 0);

    animator->SetBool("blink", true);
    Frame();
    Play(1.5);
    // The bool stays true from frame to frame. If it restarted Blink each time, alpha would never
    // get beyond the start; 1.5 seconds in, the second lap is half done.
    EXPECT_NEAR(lamp->color.a, 0.5, 1e-3);
    animator->SetBool("blink", false);
    Play(0.4);
    // With after set to 1 the transition waits for the end of the current lap, not for one second
    // since the start: at 1.9 Blink still plays, and at 2 it ends.
    EXPECT_EQ(animator->State(), "Blink");
    Play(0.1);
    EXPECT_EQ(animator->State(), "Idle");
}

TEST_F(Machines, BeginAnewWhenShownAgain) {
    animator->SetBool("blink", true);
    Play(0.5);
    root->SetActive(false);
    animator->SetTrigger("Go");
    Frame();
    root->SetActive(true);
    // Hiding gives the alpha back that Blink had driven.
    EXPECT_EQ(lamp->color.a, 1);
    Frames(2);
    // Neither the bool from before hiding nor the trigger set before a frame passed in hiding
    // counts any more.
    EXPECT_EQ(animator->State(), "Idle");

    root->SetActive(false);
    // With no frame between the call and the showing, the trigger is kept and works.
    animator->SetTrigger("Go");
    root->SetActive(true);
    Frame();
    EXPECT_EQ(animator->State(), "Flash");
}

TEST_F(Machines, TakeATriggerFromACreationHook) {
    // The parent sets the trigger on its child's Animator while the tree is being created, and the
    // Animator's own start must not wipe it out.
    root = Make("<Object> <EagerLamp/> <Object> <Lamp/> <Animator machine='machine'/> </Object> </Object>");
    Frame();
    EXPECT_EQ(root->GetComponentInChildren<Animator>()->State(), "Flash");
}

TEST_F(Machines, TellBehavioursOfTheirStates) {
    Frames(2);
    animator->SetTrigger("Go");
    Frames(3);
    animator->Play("Two");
    Frames(2);
    // Of the three frames after Go, the first enters and the other two update. The two idle frames
    // before it write nothing, as the behaviour belongs to Flash alone.
    EXPECT_EQ(root->GetComponent<Witness>()->seen, "(..)");
}

} // namespace
} // namespace Quarrow::Testing
