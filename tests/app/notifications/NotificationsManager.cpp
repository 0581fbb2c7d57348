/*
 * Checks when the game leaves local reminders of tournaments with the device and when it takes
 * them back. A test runs the game on a simulated host, reports pauses, resumes and focus changes,
 * and reads what the host then has scheduled. The configuration's own Friday Cup serves for the
 * simple cases; for the others the fixture copies it into cups with other times. Fire times are
 * compared as minutes since the start of the test. The last tests cover the system's switch, the
 * player's switch and a server clock set by hand.
 */
#include "app/notifications/NotificationsManager.h"

#include "analytics/AnalyticsManager.h"
#include "backend/ServerTimeManager.h"
#include "config/DateTimes.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/scene/Resources.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using namespace std::chrono_literals;
using std::chrono::days;
using Minutes = std::vector<long>;

struct Cup {
    std::string id;
    // Start counts from the beginning of the test and may be negative. A period of zero or less
    // means that the cup takes place once.
    std::chrono::seconds start, period; // its Main lasts half an hour
    // In seconds, and counted back from the start: 600 reminds ten minutes before it, -120 two
    // minutes after it.
    std::int16_t offset;
    Minutes expected;
    std::string region = "world";
};

struct NotificationsTest : Testing::GameTest {
    // The id becomes the key of both the event and the tournament and also the reminder's title,
    // which is how Scheduled tells the cups apart.
    void Add(Config::Data& data, const Cup& cup) const {
        Config::Event& event = data.events[cup.id] = Config::Event(data.events.at("friday-cup"));
        event.eventId = cup.id;
        // Preview and main start together, and main and recap end together, so that the half hour
        // of the main is the whole event.
        event.previewStartTime = event.mainStartTime = Config::FromDateTime(begin + cup.start);
        event.mainEndTime = event.recapEndTime = Config::FromDateTime(begin + cup.start + 30min);
        event.repeatSeconds = int(cup.period.count());

        // A separate copy is taken before the map is written to, so inserting the new entry can't
        // disturb the one it is copied from.
        Config::ZentideEvent tournament = data.zentideEvents.at("friday-cup");
        tournament.zentideEventId = tournament.eventId = cup.id;
        tournament.regionId = cup.region;
        data.zentideEvents[cup.id] = tournament;
        data.zentideNotifications.emplace_back(cup.id, cup.offset, cup.id, "Come and play");
    }
    /// When the reminders of this title fire, from the beginning of the test.
    Minutes Scheduled(const std::string& title) const {
        Minutes minutes;
        // Keeps the order of the host's list, so the expected minutes must be in that order too.
        // Parts of a minute are cut off.
        for (const LocalNotification& reminder : host.scheduled)
            if (reminder.title == title)
                minutes.push_back((reminder.fireTime - begin) / 1min);
        return minutes;
    }
    void Pause() {
        Lifecycle::Report(Lifecycle::Change::Pause);
        // The game gets a frame to act on the report before a test looks at the host.
        Frame();
    }
    void Resume() {
        Lifecycle::Report(Lifecycle::Change::Resume);
        Frame();
    }
    std::size_t ScheduledByAPause() {
        Pause();
        // Counted before the resume, which empties the list.
        const std::size_t count = host.scheduled.size();
        Resume();
        return count;
    }

    const Instant begin = clock.Utc(); // a Monday's midnight
};

TEST_F(NotificationsTest, RemindersExistFromAPauseToTheResume) {
    host.scheduled.push_back({"From the last run", "", begin + 1h});
    // The minutes expected below don't contain these 13 hours: a reminder's moment doesn't depend
    // on the device's time zone.
    clock.SetUtcOffset(13h);
    StartAtHome();
    EXPECT_TRUE(host.scheduled.empty());

    Pause();
    // 4 days and 20 hours are 6960 minutes, so the two reminders are due at 6900 and 6955.
    constexpr long fridayEvening = (days(4) + 20h) / 1min;
    EXPECT_EQ(Scheduled("Friday Cup"), (Minutes{fridayEvening - 60, fridayEvening - 5}));
    ASSERT_EQ(host.scheduled.size(), 2u);
    EXPECT_EQ(host.scheduled[0].text, "The lobby opens in an hour.");
    EXPECT_EQ(host.scheduled[0].channel, "all");
    for (const std::string& icon : {host.scheduled[0].smallIcon, host.scheduled[0].largeIcon})
        EXPECT_TRUE(Resources::FindFile("sprites/notifications/" + icon + ".svg")) << icon;
    Resume();
    EXPECT_TRUE(host.scheduled.empty());

    Lifecycle::Report(Lifecycle::Change::FocusLost); // to another window
    Frame();
    EXPECT_EQ(host.scheduled.size(), 2u);
    Lifecycle::Report(Lifecycle::Change::FocusGained);
    Frame();
    EXPECT_TRUE(host.scheduled.empty());
}

TEST_F(NotificationsTest, TheEndOfTheGameLeavesReminders) {
    StartAtHome();
    Lifecycle::RequestQuit();
    Frame();
    EXPECT_EQ(host.scheduled.size(), 2u);
}

TEST_F(NotificationsTest, EachTournamentGetsTheRemindersOfItsComingWeek) {
    constexpr long day = 24 * 60;
    // The reminder is due at the start minus the offset: "once" starts at minute 120 and reminds
    // at 120 + 2 = 122. "hourly" has starts at 40, 100 and so on, but gets no more than seven
    // reminders. For "just beyond the week" the start decides: its reminder would fall five
    // minutes inside the week, yet none is expected.
    const std::vector<Cup> cups = {
        {"under way, reminded after its start", -5min, 0s, -600, {5}},
        {"under way, reminded before its start", -5min, 0s, 600, {}},
        {"over", -2h, 0s, 600, {}},
        {"once", 2h, 0s, -120, {122}},
        {"once, by a negative period", 5h, -1h, 600, {290}},
        {"every other day", 50min, days(2), 600, {40, 2 * day + 40, 4 * day + 40, 6 * day + 40}},
        {"hourly", 40min - days(3), 1h, 600, {30, 90, 150, 210, 270, 330, 390}},
        {"too soon for its first reminder", 5min, days(4), 600, {4 * day - 5}},
        {"just beyond the week", days(7) + 5min, 0s, 600, {}},
        {"elsewhere", 2h, 1h, 600, {}, "australia"},
        {"shares its schedule", 3h, 0s, 600, {170}},
        {"has no schedule", 3h, 1h, 600, {}},
    };
    server.ChangeConfig([&](Config::Data& data) {
        data.zentideEvents.erase("quick-cup"); // it would be the current one
        for (const Cup& cup : cups)
            Add(data, cup);
        // A second tournament with the same event id under another key. The shared event must
        // still give one reminder, at minute 170, not two.
        data.zentideEvents["twin"] = Config::ZentideEvent(data.zentideEvents.at("shares its schedule"));
        // Leaves a tournament whose event is missing, which has to be passed over without harm to
        // the others.
        data.events.erase("has no schedule");
    });
    StartAtHome();
    Pause();
    for (const Cup& cup : cups)
        EXPECT_EQ(Scheduled(cup.id), cup.expected) << cup.id;
}

struct Listener final : Analytics::IAnalyticsModule {
    bool IsThirdParty() const override { return false; }
    void SendSystemNotificationsOn() override { states.push_back(true); }
    void SendSystemNotificationsOff() override { states.push_back(false); }
    std::vector<bool> states;
};

TEST_F(NotificationsTest, TheSystemsSwitchIsNoticedAtAResumeAndAtARequest) {
    StartAtHome();
    NotificationsManager& manager = *App().NotificationsManager();
    App().Analytics()->AddModule(std::make_unique<Listener>());
    host.status.notificationChannelEnabled = false;
    // The switch is read at the resume, so this pause still schedules both reminders and the next
    // one none.
    EXPECT_EQ(ScheduledByAPause(), 2u);
    EXPECT_EQ(ScheduledByAPause(), 0u);

    host.status.notificationChannelEnabled = true;
    bool enabledInCallback = false;
    // The callback has run when the call returns, and by then the manager must already have the
    // new status.
    manager.AskForPermission([&] { enabledInCallback = manager.SystemNotificationsEnabled(); });
    EXPECT_TRUE(enabledInCallback);
    // The status is the same as after the request, yet the list expected below holds a second
    // true.
    manager.RefreshSystemNotificationStatus(true);
    EXPECT_EQ(App().Analytics()->GetAnalyticsModule<Listener>()->states, (std::vector{false, true, true}));
}

TEST_F(NotificationsTest, ThePlayersSwitchReachesTheServerAndAShiftedClockRemindsOfNothing) {
    StartAtHome();
    NotificationsManager& manager = *App().NotificationsManager();
    std::vector<bool> changes;
    manager.OnZTNotificationEnableChanged.Add([&](bool enabled) { changes.push_back(enabled); });
    for (const bool enable : {false, true}) {
        manager.EnableZTNotifications(enable);
        EXPECT_EQ(ScheduledByAPause(), enable ? 2u : 0u);
        // Gives the change time to reach the server.
        Play(0.5);
        EXPECT_EQ(server.Player().playerPreferences->enabledZTNotifications, enable);
    }
    EXPECT_EQ(changes, (std::vector{false, true}));

    // The time set is the one the clock shows anyway, and the player's switch was left on by the
    // loop. That the time was set in this way is enough to stop the reminders.
    ServerTimeManager::Instance().SetServerTimeSeconds(ServerTimeManager::ConverToUnixSeconds(clock.Utc()), true);
    EXPECT_EQ(ScheduledByAPause(), 0u);
}

} // namespace
} // namespace Quarrow::Vexa
