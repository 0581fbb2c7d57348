/*
 * Drives AndroidLocation against a simulated host whose permissions and service state the tests
 * set by hand. Ask sends a request and records its answer as text, and playing time forward lets
 * the pending fetch notice the new state or run out of time. The calls that the host received then
 * show how often the service was started and stopped.
 */
#include "app/device/AndroidLocation.h"

#include "app/location/LocationManager.h"
#include "runtime/format/Format.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using Words = std::vector<std::string>;
using State = LocationService::State;

struct LocationTest : Testing::GameTest {
    LocationTest() {
        host.status.location = {.enabledByUser = true, .latitude = -37, .longitude = 175};
        host.status.coarseLocation = Permission::Granted;
        // A started service stays in this state, so a fetch is pending until a test changes it or
        // the wait of 5 seconds is over.
        host.locationOnStart = State::Initializing;
        location->Initialize(500, 10, 5);
    }
    void Ask(std::string caller, Action then = {}) {
        location->GetLocationInfo([=, this](bool success, const auto& fix) {
            EXPECT_EQ(success, fix.has_value());
            // The answer is stored before then runs, so a callback that throws has still left its
            // text.
            answers.push_back(fix ? Format("{0} {1} {2}", caller, fix->longitude, fix->latitude) : caller + " none");
            if (then)
                then();
        });
    }

    // An optional lets a test destroy the object in the middle of a fetch.
    std::optional<AndroidLocation> location{std::in_place};
    std::vector<std::string> answers;
};

TEST_F(LocationTest, ThePermissionDependsOnTheAccuracyAndTheService) {
    host.status.fineLocation = Permission::ShouldAsk;
    EXPECT_EQ(location->GetPermissionState(), LocationAuthState::AUTHORIZED);
    host.status.location.enabledByUser = false;
    EXPECT_EQ(location->GetPermissionState(), LocationAuthState::DISABLED);
    Ask("early");
    EXPECT_EQ(answers, Words{"early none"});

    // An accuracy of 500 is content with the coarse permission, while 499 needs the fine one,
    // which hasn't been granted yet.
    location->Initialize(499, 10, 5);
    EXPECT_TRUE(location->NeedAskForPermission());
    host.status.location.enabledByUser = true;
    std::optional<bool> granted;
    location->RequestPermission([&](bool answer) { granted = answer; });
    Frame();
    EXPECT_EQ(granted, true);
    EXPECT_EQ(host.TakeCalls(), Words{"RequestPermission|FineLocation"});
    host.status.fineLocation = Permission::Denied;
    EXPECT_EQ(location->GetPermissionState(), LocationAuthState::NOT_AUTHORIZED);
}

TEST_F(LocationTest, TheConfigurationMayNameAnyWait) {
    // A wait of 1e300 is beyond the range of any integer clock. It must not wrap round to a moment
    // already past, so the fetch is expected to be pending still.
    server.ChangeConfig([](Config::Data& data) { data.locationSettings->maxWaitLocationTimeout = 1e300; });
    StartAtHome();
    EXPECT_TRUE(App().LocationManager()->IsGettingLocation());
}

TEST_F(LocationTest, AllWhoWaitGetTheOneFixWhateverTheOthersDoWithIt) {
    StartAtHome();
    // The app fetches a location of its own at the start. Its calls have to be gone before those
    // of this test are counted.
    PlayUntil([] { return !App().LocationManager()->IsGettingLocation(); });
    host.TakeCalls();
    Ask("first", [] { throw Exception("Broken"); });
    Play(1.5);
    location->GetLocationInfo({});
    Ask("second", [this] { Ask("again"); });
    EXPECT_EQ(answers, Words());

    // The state ends the fetch under way, and locationOnStart lets the one begun by "again"
    // succeed too. The three earlier requests share one start, hence two pairs of calls and not
    // four.
    host.status.location.state = host.locationOnStart = State::Running;
    Play(1);
    EXPECT_EQ(answers, (Words{"first 175 -37", "second 175 -37", "again 175 -37"}));
    EXPECT_EQ(host.TakeCalls(),
              (Words{"StartLocation|500|10", "StopLocation", "StartLocation|500|10", "StopLocation"}));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(LocationTest, OnlyARunningServiceGivesAFixAndItIsStoppedHoweverTheFetchEnds) {
    StartAtHome();
    for (const State state : {State::Failed, State::Stopped}) {
        Ask("broken");
        host.status.location.state = state;
        Play(1.1);
    }
    Ask("slow");
    Play(4.9);
    EXPECT_EQ(answers, (Words{"broken none", "broken none"}));
    Play(0.3);
    EXPECT_EQ(answers.back(), "slow none");
    EXPECT_EQ(host.status.location.state, State::Stopped);

    answers.clear();
    Ask("destroyed");
    // emplace destroys the old object before it builds the new one, which has to stop the service
    // and leave the request unanswered.
    location.emplace().Initialize(500, 10, 5);
    Play(1.1);
    EXPECT_EQ(host.status.location.state, State::Stopped);
    Ask("restarted");
    App().RestartApp();
    Frames(2);
    EXPECT_EQ(host.status.location.state, State::Stopped);
    EXPECT_EQ(answers, Words());
}

} // namespace
} // namespace Quarrow::Vexa
