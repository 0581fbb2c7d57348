// The screen manager with its controllers, views and transitions, in an application that has nothing else.
#include "app/views/UIManager.h"

#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "app/pools/VexaPoolManager.h"
#include "app/views/UIController.h"
#include "app/views/UIScreenLoadingContainer.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/Image.h"
#include "runtime/controls/Button.h"
#include "runtime/format/Format.h"
#include "runtime/scene/FieldList.h"
#include "tests/support/Finger.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using Lines = std::vector<std::string>;

// The smallest application that can show a view. LoadManagers never waits, which lets the fixture
// fetch the screen manager right after adding this component. The pool manager has to be made
// first because the screen manager is initialized with it.
class ScreensOnlyApp : public AppManager {
    void LoadInitScene() override {}
    Routine LoadManagers() override {
        poolManager = CreateManager<VexaPoolManager>();
        uiManager = CreateManager<Vexa::UIManager>();
        uiManager->Initialize({{}, poolManager});
        co_return;
    }
};

class UIProbeView : public UIView {
public:
    Ref<Button> button;
    static void Fields(FieldList& f) { f("button", &UIProbeView::button); }

private:
    void Initialize() override {}
};
// Makes the type known by name before any test runs, as the views are built from XML that mentions
// it.
const Registered<UIProbeView> registeredUIManagerTest;

// The story is the fixture's own list, held by reference. As the probes of a test write into the
// same one, it shows the order of steps across views; it must outlive each model.
struct ProbeModel : UIModel {
    ProbeModel(std::string name, Lines& story, bool background) : UIModel(name, background), story(story) {}
    Lines& story;
};

/// Tells of its hooks and of presses on its button, which fills the view.
class Probe : public UIController<UIProbeView, ProbeModel> {
public:
    // Called after a step has been recorded, so the step is in the story even if this closes the
    // view or throws.
    std::function<void(const std::string& step)> at;
    // Holds the load back for as long as it is true, and may be set after the view was asked for,
    // since loading needs frames to get on.
    bool slow = false;

    Routine LoadView(Ref<UIScreenLoadingContainer> container) override {
        co_await WaitForAssets(container, [] {});
        co_await Until([this] { return !slow; });
        co_await UIController::LoadView(container);
    }

private:
    void Tell(const std::string& step) {
        Model()->story.push_back(Model()->AssetId + " " + step);
        if (at)
            at(step);
    }
    void Pressed() { Tell("pressed"); }

    void OnInitializeView() override { Tell("new"); }
    void OnShowStart() override { Tell("comes"); }
    void OnShowEnd() override {
        // The probe listens only once it stands, so a press during the way in is not told.
        Listen(View()->button->OnClick, &Probe::Pressed);
        Tell("stands");
    }
    void OnHideStart() override {
        UIController::OnHideStart();
        Tell("goes");
    }
    void OnHideEnd() override {
        // If the hook throws here, the base class is not reached; HooksThatThrowStopNoChange
        // relies on the manager clearing up all the same.
        Tell("gone");
        UIController::OnHideEnd();
    }
};
// Behaves like Probe but is another type, for checking that slots compare exact types and not base
// classes.
class OtherProbe : public Probe {};

// Sets up the application with five views and records what the manager reports. A, B and C take
// 0.3 seconds to come and 0.2 to go, Slow takes 2 to come, and Sudden has no transition at all.
// Ask starts a show without running a frame; Show adds half a second, enough for each view but
// Slow to stand.
class Screens : public StageTest {
protected:
    Screens() {
        for (const char* name : {"A", "B", "C"})
            WriteView(name, 0.3);
        WriteView("Slow", 2);
        WriteView("Sudden", 0);
        SceneObject::Create("App")->AddComponent<ScreensOnlyApp>();
        ui = App().UIManager();
        ui->OnScreenChange.Add(
            [this](Ref<IView> from, Ref<IView> to) { changes.push_back(NameOf(from) + " to " + NameOf(to)); });
        ui->OnSecondaryViewChange.Add([this](Ref<IView> from, Ref<IView> to, Ref<IView> screen) {
            changes.push_back(NameOf(from) + " to " + NameOf(to) + " on " + NameOf(screen));
        });
    }

    void WriteView(const std::string& name, double inSeconds) {
        const std::string transition = Format(
            R"(<UIAnimationTransition> <animationIn length="{0}"/> <animationOut length=".2"/> </UIAnimationTransition>)",
            inSeconds);
        // The button lies on the same object as the view, so the whole 100 by 100 area can be
        // pressed. With zero seconds the transition is left out altogether, not given a length of
        // zero.
        resources.Write("UI/" + name + ".xml",
                        Format(R"(<Object name="{0}" size="100 100"> <UIProbeView button="#"/> <Image/> <Button/> {1}
                                  </Object>)",
                               name, inSeconds > 0 ? transition : ""));
    }

    static std::string NameOf(const Ref<IView>& view) { return view ? view->ViewObject().Name() : "none"; }

    Ref<Probe> Ask(ViewLayer layer, std::string name, bool background = false) {
        const auto model = std::make_shared<ProbeModel>(name, story, background);
        switch (layer) {
        case ViewLayer::Screen:
            return ui->ShowScreen<Probe>(model);
        case ViewLayer::Overlay:
            return ui->ShowOverlay<Probe>(model);
        case ViewLayer::Popup:
            return ui->ShowPopup<Probe>(model);
        default:
            return ui->ShowAlert<Probe>(model);
        }
    }
    Ref<Probe> Show(ViewLayer layer, std::string name) {
        const Ref<Probe> probe = Ask(layer, name);
        Play(0.5);
        return probe;
    }

    /// From the back to the front.
    Lines Shown() const {
        Lines names;
        for (const Ref<UIView>& view : ui->Object().GetComponentsInChildren<UIView>())
            names.push_back(NameOf(view));
        return names;
    }
    // A container left under the manager after its view has gone would show up in this count.
    std::size_t Containers() const { return ui->Object().GetComponentsInChildren<UIScreenLoadingContainer>().size(); }
    Lines Story() { return std::exchange(story, {}); }
    Lines Changes() { return std::exchange(changes, {}); }
    /// Whether a tap in the middle of the screen presses this view's button.
    bool Reaches(const Ref<UIProbeView>& view) {
        bool pressed = false;
        const Subscription subscription = view->button->OnClick.Add([&] { pressed = true; });
        Finger(*this).Tap({240, 519});
        // The listener writes to a local variable, so it must not outlive this call.
        view->button->OnClick.Remove(subscription);
        return pressed;
    }

    Lines story, changes;
    Ref<UIManager> ui;
};

using enum ViewLayer;

TEST(ViewModelID, NamesItsAsset) {
    EXPECT_EQ(AssetIdOf(ViewModelID(0)), "UIGameSelectionView");
    EXPECT_EQ(AssetIdOf(ViewModelID::UINotificationAskForPermission), "UINotificationAskForPermission");
    EXPECT_EQ(AssetIdOf(ViewModelID(41)), "UIDLCConsentPopupView");
}

TEST_F(Screens, AScreenStaysUntilTheNextHasComeIn) {
    const Ref<Probe> first = Show(Screen, "A");
    EXPECT_EQ(Story(), (Lines{"A new", "A comes", "A stands"}));
    EXPECT_EQ(first->View()->AnalyticsId(), "Probe");
    // Asking for the view that is already current gives back its controller and loads nothing.
    EXPECT_EQ(Ask(Screen, "A"), first);

    const Ref<Probe> second = Ask(Screen, "B");
    // The slot changes hands at once, but the visible screen stays A until the view of B has
    // loaded.
    EXPECT_EQ(ui->GetCurrentUIController<Probe>(), second);
    EXPECT_EQ(NameOf(ui->CurrentScreenView()), "A");
    Play(0.2);
    EXPECT_EQ(Shown(), (Lines{"A", "B"}));
    EXPECT_EQ(second->View()->State(), ViewState::OnTransition);
    Play(0.2);
    EXPECT_EQ(Shown(), Lines{"B"});
    // A begins to go before B comes, yet is gone only after B stands, so the screen is never empty
    // in between.
    EXPECT_EQ(Story(), (Lines{"B new", "A goes", "B comes", "B stands", "A gone"}));
    EXPECT_EQ(Changes(), (Lines{"none to A", "A to B"}));
    EXPECT_FALSE(first);

    Show(Screen, "A");
    // No "A new" this time: the pooled view keeps its initialization, while the controller is a
    // new one.
    EXPECT_EQ(Story(), (Lines{"B goes", "A comes", "A stands", "B gone"})) << "the view is used again";
}

TEST_F(Screens, SlotsKnowTheExactType) {
    EXPECT_THROW(ui->GetCurrentUIController<Probe>(), VexaException);
    ui->ShowScreen<OtherProbe>(std::make_shared<ProbeModel>("A", story, true));
    Ask(Popup, "B");
    EXPECT_TRUE(ui->IsScreenActive<OtherProbe>());
    EXPECT_FALSE(ui->IsScreenActive<Probe>());
    // An OtherProbe is a Probe, and still the slot throws when asked for its base type.
    EXPECT_THROW(ui->GetCurrentUIController<Probe>(), VexaException);
    EXPECT_TRUE(ui->IsPopupActive<Probe>());
    EXPECT_FALSE(ui->IsAlertActive<Probe>());
}

TEST_F(Screens, AScreenThatIsReplacedOnItsWayInLeavesNothingBehind) {
    Show(Screen, "A");
    Show(Screen, "Slow");
    Show(Screen, "B");
    // A was to leave when Slow had come in, which takes 2 seconds, so it is still here after one.
    // Slow itself has already gone.
    EXPECT_EQ(Shown(), (Lines{"A", "B"}));
    Ask(Screen, "Slow"); // the same view, whose first transition still runs
    Play(2.5);
    EXPECT_EQ(Shown(), Lines{"Slow"});
    EXPECT_EQ(Containers(), 1u);
}

TEST_F(Screens, TheScreenThatLoadsLastComesInFront) {
    const Ref<Probe> late = Ask(Screen, "A");
    late->slow = true;
    Show(Screen, "B");
    late->slow = false;
    Frames(2);
    // The place in front follows the end of loading, not the order of asking: A was asked for
    // first but held back until B stood.
    EXPECT_EQ(Shown(), (Lines{"B", "A"}));
    Play(0.5);
    Show(Screen, "B");
    EXPECT_EQ(Shown(), Lines{"B"});
}

TEST_F(Screens, LayersStackAndOnlyTheForemostMovesTheFocus) {
    Show(Screen, "A");
    // Shown from the front layer to the back, so the layers themselves must put the views in
    // order. The popup and the overlay arrive behind the alert and therefore report no change.
    const Ref<Probe> alert = Show(Alert, "B"), popup = Show(Popup, "C"), overlay = Show(Overlay, "Sudden");
    EXPECT_EQ(Shown(), (Lines{"A", "Sudden", "C", "B"}));
    EXPECT_EQ(Changes(), (Lines{"none to A", "A to B on A"}));

    ui->CloseAlert(alert);
    ui->CloseOverlay(overlay);
    EXPECT_EQ(Shown(), (Lines{"A", "C", "B"})) << "only the view without a transition goes at once";
    ui->ClosePopup(popup);
    // The focus moves as soon as a view is closed, not when its way out ends. Closing the overlay
    // reports nothing because the popup stood in front of it.
    EXPECT_EQ(Changes(), (Lines{"B to C on A", "C to A on A"}));
    EXPECT_EQ(NameOf(ui->CurrentTopView()), "A");
    Play(0.3);
    EXPECT_EQ(Shown(), Lines{"A"});
    EXPECT_FALSE(alert || popup || overlay);
}

TEST_F(Screens, AScreenThatClosesAPopupAsItLoadsIsToldOfOnce) {
    Show(Screen, "A");
    const Ref<Probe> popup = Show(Popup, "B");
    Changes();
    Ask(Screen, "C")->OnViewLoaded = [&] { ui->ClosePopup(popup); };
    Play(0.5);
    // Focus goes to none instead of back to A, since A is just being replaced; the screen change
    // is then reported once, by itself.
    EXPECT_EQ(Changes(), (Lines{"B to none on A", "A to C"}));
    EXPECT_EQ(NameOf(ui->CurrentTopView()), "C");
}

TEST_F(Screens, WhichWayOfClosingEmptiesTheSlot) {
    const Ref<Probe> a = Show(Popup, "A"), b = Show(Popup, "B"), c = Show(Popup, "C");
    // Dismiss leaves the slot alone. ClosePopup empties it even when, as with b here, a later
    // popup holds it.
    ui->Dismiss(a);
    EXPECT_TRUE(ui->IsPopupActive<Probe>());
    ui->ClosePopup(b);
    EXPECT_FALSE(ui->IsPopupActive<Probe>());
    ui->ClosePopup(c);

    const Ref<Probe> held = Show(Popup, "A");
    ui->CloseSecondaryView(held);
    Play(0.5);
    EXPECT_EQ(Shown(), Lines{});
    // The view has left, but the slot still owns the controller and keeps it alive until
    // ClosePopup lets go.
    EXPECT_TRUE(held && ui->IsPopupActive<Probe>());
    ui->ClosePopup(held);
    Frame();
    EXPECT_FALSE(held || ui->IsPopupActive<Probe>());
}

TEST_F(Screens, ClosingAgainSparesTheViewsNextUser) {
    const Ref<Probe> first = Show(Overlay, "A");
    const Ref<UIView> view = first->View();
    ui->CloseSecondaryView(first); // its slot keeps it alive
    ui->CloseSecondaryView(first);
    Play(0.5);
    const Ref<Probe> second = Show(Popup, "A");
    // The pool has handed the same view to the second controller, so hiding it through the first
    // would now hit a stranger.
    ASSERT_EQ(second->BaseView(), view);
    Story();

    // By the second round the first controller may be destroyed, and the calls must put up with
    // that too. As it was already closed, ClosePopup leaves the slot of the second one filled.
    for (int i = 0; i < 2; ++i) {
        ui->ClosePopup(first);
        ui->CloseOverlay(first);
        Play(0.3);
    }
    EXPECT_FALSE(first);
    EXPECT_TRUE(ui->IsPopupActive<Probe>());
    EXPECT_TRUE(Reaches(second->View()));
    EXPECT_EQ(Story(), Lines{"A pressed"}) << "heard by the second alone";
}

TEST_F(Screens, APopupMayBeClosedAtAnyStepOfItsShow) {
    // The order of the rows matters: "new" is the first case to build the view, and those after it
    // get that view from the pool, so "A new" does not come again. A popup closed before "comes"
    // tells nothing of going; one closed later always tells both "goes" and "gone".
    const std::vector<std::pair<std::string, Lines>> cases{{"asked", {}},
                                                           {"waiting", {}},
                                                           {"new", {"A new"}},
                                                           {"loaded", {}},
                                                           {"comes", {"A comes", "A goes", "A gone"}},
                                                           {"coming", {"A comes", "A goes", "A gone"}},
                                                           {"stands", {"A comes", "A stands", "A goes", "A gone"}}};
    for (const auto& [when, expected] : cases) {
        SCOPED_TRACE(when);
        const Ref<Probe> popup = Ask(Popup, "A");
        const auto closeAt = [&, when = when](const std::string& step) {
            if (step == when)
                ui->ClosePopup(popup);
        };
        popup->at = closeAt;
        popup->OnViewLoaded = [&] { closeAt("loaded"); };
        // In this case the load is never released, so closing has to end the waiting routine as
        // well.
        popup->slow = when == "waiting";
        closeAt("asked");
        Frames(5);
        closeAt("waiting");
        // Five frames are enough to load but shorter than the 0.3 seconds of the way in.
        closeAt("coming");
        Play(2);
        EXPECT_EQ(Story(), expected);
        EXPECT_EQ(Containers(), 0u);
        EXPECT_FALSE(popup || ui->CurrentTopView());
        // A load or transition that outlived its popup would still be counted here.
        EXPECT_EQ(Routines::Current().Count() + Tweens::Current().Count(), 0u);
    }
}

TEST_F(Screens, NoPressGetsPastAViewThatLoadsOrLeaves) {
    const Ref<UIProbeView> screen = Show(Screen, "A")->View();
    const Ref<Probe> popup = Ask(Popup, "B");
    popup->slow = true;
    EXPECT_FALSE(Reaches(screen));
    popup->slow = false;
    Play(0.5);
    EXPECT_TRUE(Reaches(popup->View()));
    ui->ClosePopup(popup);
    // A leaving view takes no press, and keeps what lies behind it blocked until it has gone.
    EXPECT_FALSE(Reaches(popup->View()));
    EXPECT_FALSE(Reaches(screen));
    Play(0.3);
    EXPECT_TRUE(Reaches(screen));

    for (const bool background : {true, false}) {
        const Ref<Probe> aside = Ask(Overlay, "Sudden", background);
        Frames(2);
        // Moved 200 away, the view of 100 by 100 no longer lies under the tap, so what stops a
        // press now is the blocking of the layer and not the view.
        aside->View()->Object().SetAnchoredPosition({0, 200});
        EXPECT_EQ(Reaches(screen), !background);
        ui->CloseOverlay(aside);
    }
}

TEST_F(Screens, OnlyASlowLoadIsSeen) {
    const Ref<Probe> popup = Ask(Popup, "A", true);
    popup->slow = true;
    const SceneObject& container = popup->LoadingContainer()->Object();
    const Ref<SceneObject> spinner = container.Find("LoadingSpinner"), ground = container.Find("LoadingBackground");
    const auto darkness = [&] { return CanvasGroup::StateOf(*ground).alpha * ground->GetComponent<Image>()->color.a; };

    // The check comes before each frame, so the very first moment is covered as well.
    for (int frame = 0; frame < 15; ++frame, Frame())
        EXPECT_EQ(darkness(), 0);
    Play(1.2);
    EXPECT_GT(darkness(), 0.5f);
    EXPECT_FALSE(spinner->IsActive());
    Play(0.1);
    EXPECT_TRUE(spinner->IsActive());
    popup->slow = false;
    Play(0.3);
    EXPECT_FALSE(spinner->IsActive());
    EXPECT_EQ(darkness(), 0);

    ui->ClosePopup(popup);
    Play(0.3);
    // The same container has to come back, otherwise the frames below would prove nothing about a
    // darkness or spinner left over from the slow load.
    ASSERT_EQ(&Ask(Popup, "A", true)->LoadingContainer()->Object(), &container);
    for (int frame = 0; frame < 120; ++frame, Frame())
        EXPECT_TRUE(darkness() == 0 && !spinner->IsActive());
}

TEST_F(Screens, AViewThatCannotBeMadeLeavesAllAsItWas) {
    resources.Write("UI/Bare.xml", "<Object/>");
    const Ref<Probe> screen = Show(Screen, "A");
    // A missing file and an object without the view component end alike: one error, a destroyed
    // controller and no blocking left behind. The failed screen must also hand its slot back to A.
    for (const auto& [layer, name] : {std::pair(Screen, "Missing"), std::pair(Popup, "Bare")}) {
        EXPECT_FALSE(Show(layer, name));
        const Lines errors = TakeErrors();
        ASSERT_EQ(errors.size(), 1u);
        EXPECT_NE(errors[0].find(std::string(name) + " has no component of type UIProbeView"), std::string::npos);
        EXPECT_EQ(ui->GetCurrentUIController<Probe>(), screen);
        EXPECT_TRUE(Reaches(screen->View()));
    }
}

TEST_F(Screens, HooksThatThrowStopNoChange) {
    for (const char* name : {"A", "B"}) {
        Ask(Screen, name)->at = [](const std::string& step) {
            if (step != "new")
                throw Exception(step);
        };
        Play(0.5);
    }
    // A throws when it comes, stands, goes and is gone; B when it comes and stands.
    EXPECT_EQ(TakeErrors().size(), 6u);
    EXPECT_EQ(Shown(), Lines{"B"});
    EXPECT_EQ(Containers(), 1u);
}

TEST_F(Screens, ACrossFadePlaysBothWays) {
    const Ref<UIView> from = Show(Popup, "A")->View(), to = Show(Popup, "B")->View();
    Story();
    UITransitionController transitions;
    // Played directly on two standing popups, past the manager. The way out ends at 0.2 and the
    // way in at 0.3, so at 0.25 the transition still runs although A has gone.
    transitions.PlayCrossFadeTransition(from, to);
    Play(0.25);
    EXPECT_TRUE(transitions.IsRunningTransition());
    Play(0.1);
    EXPECT_FALSE(transitions.IsRunningTransition());
    EXPECT_EQ(Story(), (Lines{"A goes", "B comes", "A gone", "B stands"}));
    EXPECT_FLOAT_EQ(to->GetTransitionTime(TransitionType::Out), 0.2f);
}

TEST_F(Screens, ThousandsOfViewsLeaveNothingBehind) {
    std::vector<Ref<Probe>> all;
    const auto playRounds = [&](int rounds) {
        for (int round = 0; round < rounds; ++round) {
            const Ref<Probe> popup = Ask(Popup, "C"), alert = Ask(Alert, "Sudden");
            all.insert(all.end(), {Ask(Screen, round % 2 ? "A" : "B"), popup, alert});
            // Running none to four frames makes the closing hit different stages, from before the
            // load to the middle of a transition.
            for (int frame = 0; frame < round % 5; ++frame)
                Frame(0.1);
            ui->ClosePopup(popup);
            ui->CloseAlert(alert);
            Frame(0.1);
        }
        Play(2);
        return Scene::ObjectCount();
    };
    // The first rounds fill the pools; a thousand more must then add no object. Both runs end on
    // an odd round, so both counts are taken with A on screen.
    const int objects = playRounds(50);
    EXPECT_EQ(playRounds(1000), objects);
    EXPECT_EQ(Shown(), Lines{"A"});
    // Of the 3150 controllers only that of the last screen is left.
    EXPECT_EQ(std::ssize(all) - std::ranges::count_if(all, &Ref<Probe>::IsDestroyed), 1);
    EXPECT_EQ(Routines::Current().Count() + Tweens::Current().Count(), 0u);
}

} // namespace
} // namespace Quarrow::Testing
