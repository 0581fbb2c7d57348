/*
 * Checks the lobby's connectivity indicator and its seats by calling the widgets directly and
 * reading back which child objects are active. The indicator is driven in two ways: by dummy
 * connections whose reconnecting calls are made by hand, and by a BattleLink whose silence is set
 * before a frame runs. Setup and Teardown decide which connection counts, so the order of those
 * calls carries the first test.
 */
#include "realtime/connection/DummyRealTimeServerConnection.h"
#include "tests/support/StageTest.h"
#include "tests/support/game/BattleLink.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"
#include "ui/widgets/LobbyGridViewSlot.h"

namespace Quarrow::Vexa {
namespace {

using LobbyWidgetTest = Testing::StageTest;

Ref<DummyRealTimeServerConnection> MakeLink() {
    return SceneObject::Create("Link")->AddComponent<DummyRealTimeServerConnection>();
}

TEST_F(LobbyWidgetTest, TheIndicatorFollowsOneLinkFromSetupToTeardown) {
    const Ref<SceneObject> object = Make(R"(<Object template="widgets/ConnectivityIndicatorWidget"/>)");
    const Ref<ConnectivityIndicatorWidget> widget = object->GetComponent<ConnectivityIndicatorWidget>();
    const Ref<SceneObject> icon = object->Find("Restoring");
    const Ref<DummyRealTimeServerConnection> first = MakeLink(), second = MakeLink();
    // The icon is switched on by hand so that a Teardown without a Setup before it would be caught
    // if it hid the icon.
    icon->SetActive(true);
    widget->Teardown(first);
    EXPECT_TRUE(icon->ActiveSelf()) << "it wasn't set up yet";

    widget->Setup(first);
    EXPECT_FALSE(icon->ActiveSelf());
    // A second Setup doesn't replace the first: the widget stays with the link it has until
    // Teardown, so what second reports here changes nothing.
    widget->Setup(second);
    second->OnReconnecting(true);
    EXPECT_FALSE(icon->ActiveSelf());
    for (const bool reconnecting : {true, false, true}) {
        first->OnReconnecting(reconnecting);
        EXPECT_EQ(icon->ActiveSelf(), reconnecting);
    }

    widget->Teardown(first);
    EXPECT_FALSE(icon->ActiveSelf());
    first->OnReconnecting(true);
    EXPECT_FALSE(icon->ActiveSelf());

    widget->Setup(second);
    second->OnReconnecting(true);
    EXPECT_TRUE(icon->ActiveSelf());
    // Teardown with null still hides the icon while second is reconnecting.
    widget->Teardown(nullptr);
    EXPECT_FALSE(icon->ActiveSelf());
}

TEST_F(LobbyWidgetTest, TheIndicatorTellsOfSomeSecondsOfSilence) {
    const Ref<SceneObject> object = Make(R"(<Object template="widgets/ConnectivityIndicatorWidget"/>)");
    const Ref<ConnectivityIndicatorWidget> widget = object->GetComponent<ConnectivityIndicatorWidget>();
    const Ref<Testing::BattleLink> link = SceneObject::Create("Link")->AddComponent<Testing::BattleLink>();
    // Takes seconds and runs one frame, in which the widget can notice the new silence. Both icons
    // have to agree. The calls below put the limit above 2 and at most at 3 seconds, and a shorter
    // silence hides the icons again.
    const auto isTold = [&](double silence) {
        link->silence = std::chrono::duration_cast<Ticks>(std::chrono::duration<double>(silence));
        Frame();
        EXPECT_EQ(object->Find("Restoring")->IsActive(), object->Find("Lost")->IsActive());
        return object->Find("Lost")->IsActive();
    };
    EXPECT_FALSE(isTold(5));
    widget->Setup(link);
    EXPECT_FALSE(isTold(2));
    EXPECT_TRUE(isTold(3));
    EXPECT_FALSE(isTold(0.5));
    EXPECT_TRUE(isTold(5));
    widget->Teardown(link);
    EXPECT_FALSE(isTold(5));
}

TEST_F(LobbyWidgetTest, ASeatShowsOneLookAndItsName) {
    const Ref<SceneObject> seat = Make(R"(
        <Object>
          <LobbyGridViewSlot player="#Player" enemy="#Enemy" empty="#Empty" nameLabel="#Name"/>
          <Object name="Player"/> <Object name="Enemy"/> <Object name="Empty"/> <Object name="Name"> <Text/> </Object>
        </Object>)");
    const Ref<LobbyGridViewSlot> slot = seat->GetComponent<LobbyGridViewSlot>();
    // Joins the name and the active children in their order, so a leftover look from an earlier
    // state would show up as an extra word.
    const auto shown = [&] {
        std::string parts = slot->PlayerName() + ":";
        for (const Ref<SceneObject>& part : seat->Children())
            parts += part->ActiveSelf() ? " " + part->Name() : "";
        return parts;
    };
    slot->SetAsPlayer("Tess");
    EXPECT_EQ(shown(), "Tess: Player Name");
    slot->SetAsEnemy("Ann");
    EXPECT_EQ(shown(), "Ann: Enemy Name");
    EXPECT_EQ(seat->Find("Name")->GetComponent<Text>()->Content(), "Ann");
    slot->SetAsEmpty();
    EXPECT_EQ(shown(), ": Empty");
    slot->Hide();
    EXPECT_EQ(shown(), ":");
}

} // namespace
} // namespace Quarrow::Vexa
