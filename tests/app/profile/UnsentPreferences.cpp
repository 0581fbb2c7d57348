// Changes of the preferences that the server doesn't hear of at once.
#include "app/profile/UnsentPreferences.h"

#include "app/notifications/NotificationsManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/requests/IServerConnection.h"
#include "runtime/device/Preferences.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using Local::Fault;
using Strings = std::vector<std::string>;

constexpr const char* path = "player/preferences/change";

bool WantsReminders() {
    return ProfileManager::Player()->playerPreferences->enabledZTNotifications;
}

// The tests end with the reminders switched off, so the server knows of the change when its own
// copy says off. This holds for a last change to false, not for one to true.
bool ServerKnows(const Testing::ScriptedGame& game) {
    return !game.server.Player().playerPreferences->enabledZTNotifications;
}

struct UnsentPreferencesTest : Testing::GameTest {
    void Poll() {
        bool isAnswered = false;
        // The flag is a local variable captured by reference; waiting for the answer here keeps it
        // alive until the callback has run.
        App().ServerConnection()->RequestPlayerPoll([&] { isAnswered = true; });
        PlayUntil([&] { return isAnswered; });
    }
};

TEST_F(UnsentPreferencesTest, GoOutAsSoonAsTheServerAnswersAgain) {
    StartAtHome();
    server.SetListening(false);
    App().NotificationsManager()->EnableZTNotifications(false);
    Play(30);
    EXPECT_EQ(Views(), Strings{"UIGameSelectionView"}) << "nobody is asked to try again";

    server.SetListening(true);
    server.ExpireSessions(); // the new one brings the whole profile, as the server has it
    Poll();
    // The profile just received still says on, because the server missed the change. The unsent
    // change has to be laid over it.
    EXPECT_FALSE(WantsReminders());
    PlayUntil([&] { return ServerKnows(*this); });
}

TEST_F(UnsentPreferencesTest, NoAnswerToAnEarlierChangeUndoesTheLatest) {
    StartAtHome();
    for (const bool wants : {false, true, false})
        App().NotificationsManager()->EnableZTNotifications(wants);
    server.RecordRequests();
    // The answers arrive while later changes are still on their way. One that belongs to the
    // middle change, true, must not show even for a single frame, so each frame is checked.
    while (server.Requests(path).size() < 3) {
        Frame();
        ASSERT_FALSE(WantsReminders());
    }
    Play(1);
    EXPECT_FALSE(WantsReminders());
    EXPECT_TRUE(ServerKnows(*this));
}

TEST_F(UnsentPreferencesTest, AreForgottenWhenTheServerRefusesThem) {
    StartAtHome();
    server.Inject(Fault::Refusal(Protocol::ErrorReason::PlayerBanned), {path});
    App().NotificationsManager()->EnableZTNotifications(false);
    Play(1);
    // Recording starts after the refused request, so a count of zero means that the change wasn't
    // sent again, not even after a poll.
    server.RecordRequests();
    Poll();
    Play(5);
    EXPECT_EQ(server.Requests(path).size(), 0u);
    EXPECT_EQ(Views(), Strings{"UIGameSelectionView"});
}

TEST(UnsentPreferencesAfterARestart, StayOnTheDeviceUntilTheServerHasThem) {
    // Outlives the three games, so what one of them stores the next one finds.
    const Testing::TemporaryFolder device;
    for (const int start : {1, 2, 3}) {
        SCOPED_TRACE(start);
        // A new game in each pass, ended with the pass, acts as a restart of the app.
        Testing::ScriptedGame game({480, 1038}, device.Path());
        // The first two games can't deliver the change. The second has to load it from the device
        // and keep it again, and the third one delivers it.
        if (start < 3)
            game.server.Inject(Fault::Status(502), {path});
        if (start == 1) {
            game.StartAtHome();
            App().NotificationsManager()->EnableZTNotifications(false);
        } else {
            game.Start();
        }
        // Holds right after the start, before the server has the change, because the stored one
        // already applies.
        EXPECT_FALSE(WantsReminders());
        game.Play(1);
        EXPECT_EQ(ServerKnows(game), start == 3);
    }
}

} // namespace
} // namespace Quarrow::Vexa
