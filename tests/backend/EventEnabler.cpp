/*
 * Checks the components that switch scene objects on and off, in small scenes built from markup.
 * EventEnabler hides the objects registered with it, while CheckVersion and ForceUpdateBehaviour
 * both open the same panel, the latter also ending the game.
 */
#include "backend/EventEnabler.h"

#include "backend/ForceUpdateBehaviour.h"
#include "runtime/device/Lifecycle.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using SceneSwitches = Testing::StageTest;

TEST_F(SceneSwitches, TheEnablerHidesWhatIsRegisteredAndForgetsWhatIsGone) {
    const auto enabler = Make("<Object><EventEnabler/></Object>")->GetComponent<EventEnabler>();
    const auto make = [&] {
        return Make("<Object><EventEnabledObject/></Object>")->GetComponent<EventEnabledObject>();
    };
    const auto kept = make(), gone = make();
    int calls = 0;
    kept->SetEvent({"season"}, Config::EventPhases::Main, [&](SceneObject&) { ++calls; });
    // An absent list of events is refused, unlike the empty list that is accepted further down.
    EXPECT_THROW(kept->SetEvent(VEXA::absent, Config::EventPhases::Main), Exception);

    // Registered and then destroyed, so that the next call to the enabler comes when one of its
    // objects is gone.
    enabler->RegisterEventEnabledObject(gone);
    gone->Object().Destroy();
    Frame();
    enabler->RegisterEventEnabledObject(kept);
    EXPECT_FALSE(kept->Object().ActiveSelf());
    kept->SetEvent({}, Config::EventPhases::Main, [&](SceneObject&) { ++calls; });
    // Both SetEvent() calls share this counter; exactly one callback has run by now.
    EXPECT_EQ(calls, 1);

    // Shown by hand first, so the check tells that unregistering doesn't hide it again.
    kept->Object().SetActive(true);
    enabler->UnregisterEventEnabledObject(kept);
    EXPECT_TRUE(kept->Object().ActiveSelf());
}

TEST_F(SceneSwitches, TheUpdatePanelShowsUpToTheCheckedVersionAndQuits) {
    const auto root = Make(R"(<Object> <CheckVersion target="#Panel"/> <ForceUpdateBehaviour panel="#Panel"/>
                                <Object name="Panel" active="false"/> </Object>)");
    const auto panel = root->Find("Panel");
    // The border lies between the two numbers: 154 leaves the panel shut and 153 opens it.
    root->GetComponent<CheckVersion>()->VersionCheck(154);
    EXPECT_FALSE(panel->ActiveSelf());
    root->GetComponent<CheckVersion>()->VersionCheck(153);
    EXPECT_TRUE(panel->ActiveSelf());

    // Shut again, so that the next check sees the panel opened by ForceUpdateBehaviour itself.
    panel->SetActive(false);
    root->GetComponent<ForceUpdateBehaviour>()->Active();
    EXPECT_TRUE(panel->ActiveSelf());
    root->GetComponent<ForceUpdateBehaviour>()->Quit();
    Frame();
    EXPECT_TRUE(Lifecycle::HasQuit());
}

} // namespace
} // namespace Quarrow::Vexa
