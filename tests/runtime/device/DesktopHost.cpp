/*
 * Runs the desktop host against a temporary home folder, a scripted clock and small fake programs,
 * so that what it would start on a real desktop can be read back as text. A test installs the
 * programs it needs, calls the host, and lets frames run until the child processes are gone.
 * Replacing the host object stands for a new run of the game, while the files in the home folder
 * carry over from one run to the next.
 */
#include "runtime/device/DesktopHost.h"

#include "runtime/core/Time.h"
#include "runtime/device/Files.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/Scene.h"
#include "runtime/stage/Eventually.h"
#include "runtime/stage/ScriptedClock.h"
#include "runtime/stage/TemporaryFolder.h"
#include "tests/support/ScopedVariable.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>
#include <sys/wait.h>

namespace Quarrow::Runtime {
namespace {

namespace fs = std::filesystem;
using namespace Testing;

/// A desktop without a display, whose only programs are those that the test installs.
struct DesktopHostTest : testing::Test, Trackable {
    // The order of these members matters: the folder must exist before the variables name it, and
    // the variables, the clock and the resources must be in place before the host is built.
    const TemporaryFolder home;
    // The search path holds just this folder, so a program is missing until Install writes it. The
    // cache folder is relative on purpose, which makes the host fall back to .cache in the home
    // folder.
    const ScopedVariable variables[8] = {
        {"HOME", home.Path()},       {"XDG_DATA_HOME", home.Path() / "data"}, {"XDG_CACHE_HOME", "not absolute"},
        {"PATH", home.Path()},       {"LC_ALL", "de_AT.UTF-8@euro"},          {"DISPLAY", ""},
        {"WAYLAND_DISPLAY", "none"}, {"XDG_RUNTIME_DIR", home.Path()}};
    ScriptedClock clock;
    Time time{clock};
    Resources resources{{home.Path()}};
    Lifecycle lifecycle;
    // Optional so that a test can end the host with reset or start the next run with emplace.
    std::optional<DesktopHost> host{std::in_place};

    /// A program that writes down its arguments.
    void Install(const char* program) const {
        // The brackets show where one argument ends and the next begins. Later calls append to the
        // same file.
        home.Write(program, "#!/bin/sh\nprintf '[%s]' \"$@\" >> \"$HOME/arguments\"\n");
        fs::permissions(home.Path() / program, fs::perms::owner_all);
    }

    /// When no process is left, not even a dead one.
    std::string ArgumentsInTheEnd() {
        EXPECT_TRUE(Eventually([this] {
            host->BeginFrame();
            siginfo_t child;
            // Fails, and so ends the wait, once there are no children. WNOWAIT leaves a dead child
            // in place, so this check never collects it and the host has to do so in BeginFrame.
            return waitid(P_ALL, 0, &child, WEXITED | WNOHANG | WNOWAIT) != 0;
        }));
        return ReadFile(home.Path() / "arguments").value_or("");
    }
};

TEST_F(DesktopHostTest, KnowsItsFoldersItsLanguageAndItself) {
    const DeviceFacts facts = host->Facts();
    EXPECT_EQ(facts.persistentFolder, home.Path() / "data/vexa");
    EXPECT_EQ(fs::status(facts.persistentFolder).permissions(), fs::perms::owner_all);
    EXPECT_EQ(facts.cacheFolder, home.Path() / ".cache/vexa");
    // The encoding and the "@euro" modifier are cut off.
    EXPECT_EQ(facts.locale, "de_AT");
    EXPECT_EQ(facts.language, "German");
    // Neither quotes nor an equals sign may remain, as they would from a raw NAME="value" line.
    EXPECT_EQ(facts.system.find_first_of("\"="), std::string::npos);
    EXPECT_GT(host->Usage().residentBytes, 1 << 20);
    EXPECT_LT(host->Usage().freeCacheMegabytes, INT_MAX);
    fs::remove_all(facts.cacheFolder);
    // Without the folder the free space can't be told, and the largest number stands for that, so
    // nobody takes it for a full disk.
    EXPECT_EQ(host->Usage().freeCacheMegabytes, INT_MAX);
    EXPECT_EQ(facts.uniqueId.size(), 36u);
    // The id outlives the run. Its 36 characters are 32 digits and 4 hyphens.
    EXPECT_EQ(host.emplace().Facts().uniqueId, facts.uniqueId);
}

TEST_F(DesktopHostTest, AFullDiskGetsNoCacheOfShaders) {
    // A value set beforehand tells a host that leaves the variable alone from one that writes
    // "false" over nothing.
    const ScopedVariable isDisabled("MESA_SHADER_CACHE_DISABLE", "false");
    host.emplace();
    EXPECT_STREQ(std::getenv("MESA_SHADER_CACHE_DISABLE"), "false");
    const ScopedVariable caches("XDG_CACHE_HOME", "/proc"); // where there is never any room
    host.emplace();
    EXPECT_STREQ(std::getenv("MESA_SHADER_CACHE_DISABLE"), "true");
}

TEST_F(DesktopHostTest, TheScreenStaysOnOnlyWhileTheGameHasTheFocus) {
    const Scene scene;
    // Has to be set before the video system starts, which reads it to work without a display.
    const ScopedVariable driver("SDL_VIDEODRIVER", "offscreen");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    // Asked for once. After that the focus alone decides, and the wish survives losing it.
    host->KeepAwake(true);
    for (const auto change : {Lifecycle::Change::FocusGained, Lifecycle::Change::FocusLost}) {
        Lifecycle::Report(change);
        lifecycle.Deliver();
        host->BeginFrame();
        EXPECT_EQ(SDL_IsScreenSaverEnabled(), change == Lifecycle::Change::FocusLost);
    }
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    EXPECT_STREQ(SDL_GetHint(SDL_HINT_APP_NAME), "Vexa") << "and the desktop tells who keeps it on";
}

TEST_F(DesktopHostTest, AnAddressReachesTheBrowserAsOneArgument) {
    const std::string url = "https://vexa.example/a b?c=$(reboot)&d=';`ls`";
    // There is no browser opener in the search path yet, so the call reports failure.
    EXPECT_FALSE(host->OpenUrl(url));
    Install("xdg-open");
    EXPECT_TRUE(host->OpenUrl(url));
    // Spaces, quotes, backticks and the dollar sign come through unchanged in a single pair of
    // brackets, so no shell has read them.
    EXPECT_EQ(ArgumentsInTheEnd(), "[" + url + "]");
}

TEST_F(DesktopHostTest, ANotificationIsNeitherOptionsNorMarkup) {
    Install("notify-send");
    // The title looks like an option and the text like markup. The "--" ends the options before
    // them, the text has its markup characters escaped, and its backslash is doubled so that "\n"
    // stays two characters.
    host->Schedule({"--icon=/etc/passwd", "-u <b>Cup</b> & \\n", clock.Utc() + std::chrono::minutes(10)});
    EXPECT_EQ(ArgumentsInTheEnd(), "");
    clock.Advance(600);
    EXPECT_EQ(ArgumentsInTheEnd(), R"([--app-name=Vexa][--][--icon=/etc/passwd][-u &lt;b&gt;Cup&lt;/b&gt; &amp; \\n])");
}

TEST_F(DesktopHostTest, ANotificationShowsItsIcons) {
    const std::string icons = home.Path() / "sprites/notifications/";
    home.Write(icons + "bell.svg", "<svg/>");
    home.Write(icons + "cup.svg", "<svg/>");
    Install("notify-send");
    // Names without a folder or an ending are found among the notification sprites. The small one
    // becomes the icon and the large one the image hint, both ahead of the "--". It is due now, so
    // the next frame shows it.
    host->Schedule({.title = "Cup", .text = "Soon", .fireTime = clock.Utc(), .smallIcon = "bell", .largeIcon = "cup"});
    EXPECT_EQ(ArgumentsInTheEnd(), "[--app-name=Vexa][--icon=" + icons + "bell.svg][--hint=string:image-path:" + icons
                                       + "cup.svg][--][Cup][Soon]");
}

TEST_F(DesktopHostTest, ANotificationOutlivesTheGameUntilTheNextRunCancelsIt) {
    Install("systemd-run");
    Install("systemctl");
    const auto argumentsAtTheEnd = [&] {
        host->Schedule({"Cup", "Win $HOME", clock.Utc() + std::chrono::minutes(10)});
        host.reset();
        // With the host gone nobody else collects its children, so the test waits here until there
        // are none. Only then is the file complete.
        while (wait(nullptr) > 0) {
        }
        return ReadFile(home.Path() / "arguments").value_or("");
    };
    EXPECT_EQ(argumentsAtTheEnd(), "") << "the user has no service manager yet";
    // This entry in the runtime folder is how the host recognises that a service manager is
    // running for the user.
    home.Write("systemd/private", "");
    host.emplace();
    const std::string arguments = argumentsAtTheEnd(),
                      timers = ReadFile(home.Path() / "data/vexa/notification-timers").value();
    const std::int64_t now = std::chrono::floor<std::chrono::seconds>(clock.Utc()).time_since_epoch().count();
    // The timer fires after 600 seconds, and the shell drops the notification if it is over 60
    // seconds late, for example after a long sleep. A doubled dollar sign reaches the command as a
    // single one, so the shell sees its own variables and the text keeps "$HOME" as written.
    EXPECT_EQ(arguments,
              "[--user][--quiet][--collect][--unit=" + timers + "-0][--on-calendar=@" + std::to_string(now + 600)
                  + "][--timer-property=AccuracySec=1s][--][sh][-c][[ $$(date +%s) -gt " + std::to_string(now + 660)
                  + " ] || exec \"$$@\"][sh][notify-send][--app-name=Vexa][--][Cup][Win $$HOME]");

    fs::remove(home.Path() / "arguments");
    // A new run cancels by a pattern that covers the timers of earlier runs. The second cancel
    // finds nothing left to stop, so one call is recorded.
    host.emplace().CancelNotifications();
    host->CancelNotifications();
    EXPECT_EQ(ArgumentsInTheEnd(), "[--user][--quiet][stop][" + timers + "-*.timer]");
}

TEST_F(DesktopHostTest, OnlyTheSoonestNotificationsAreShown) {
    Install("notify-send");
    // Scheduled from the latest to the soonest, so keeping simply the first 32 would leave the
    // wrong ones.
    for (int minute = 50; minute > 0; --minute)
        host->Schedule({std::to_string(minute), "", clock.Utc() + std::chrono::minutes(minute)});
    for (int minute = 1; minute <= 50; ++minute) {
        clock.Advance(60);
        host->BeginFrame();
    }
    const std::string all = ArgumentsInTheEnd();
    // Minutes 33 to 50 stay away even though room becomes free as earlier ones are shown. The
    // brackets keep 3 from being found inside 32.
    for (int minute = 1; minute <= 50; ++minute)
        EXPECT_EQ(all.find("[" + std::to_string(minute) + "]") != all.npos, minute <= 32) << minute;
}

TEST_F(DesktopHostTest, WhatItCannotDoIsAnsweredAllTheSame) {
    std::vector<std::string> answers;
    // Whoever asks may be waiting for an answer, so each of these three requests gets one that
    // says no: an empty token, a reason, and -1 for no button.
    host->SignIn(SignInAction::SignIn, {this, [&](std::string token) { answers.push_back("token " + token); }});
    host->Share({"Title", "Text", "Picker"}, {this, [&](ShareResult result) { answers.push_back(result.info); }});
    host->ShowAlert({"Title", "Text", {"OK"}}, {this, [&](int button) { answers.push_back(std::to_string(button)); }});
    host->Vibrate(Haptic::LightImpact);
    // Called for the frames it runs, which deliver the answers. The text it returns is not needed.
    ArgumentsInTheEnd();
    EXPECT_EQ(answers, (std::vector<std::string>{"token ", "There is no clipboard", "-1"}));
}

TEST_F(DesktopHostTest, TheLocationIsTheCityOfTheTimeZone) {
    // A leading colon or a full path into the zone folder still names the zone. The places are
    // degrees and minutes as decimals: 36 degrees 52 minutes south is -36.867.
    const std::tuple<const char*, double, double> zones[] = {{"Pacific/Auckland", -36.867, 174.767},
                                                             {":Asia/Istanbul", 41.017, 28.967},
                                                             {"/usr/share/zoneinfo/Europe/Amsterdam", 52.367, 4.9},
                                                             {"America/New_York", 40.714, -74.006}};
    for (const auto& [zone, latitude, longitude] : zones) {
        SCOPED_TRACE(zone);
        // The host was built before this, so it has to read the zone when asked and not keep one
        // from its start.
        const ScopedVariable variable("TZ", zone);
        EXPECT_TRUE(host->Status().location.enabledByUser);
        host->StartLocation(500, 10);
        EXPECT_EQ(host->Status().location.state, LocationService::State::Running);
        EXPECT_NEAR(host->Status().location.latitude, latitude, 1e-3);
        EXPECT_NEAR(host->Status().location.longitude, longitude, 1e-3);
        host->StopLocation();
        EXPECT_EQ(host->Status().location.state, LocationService::State::Stopped);
    }
    // None of these names a city: they are empty, a bare offset, a daylight rule or a path outside
    // the zone folder. Starting then fails instead of reporting a made-up place.
    for (const char* zone : {"", "UTC", "Etc/GMT-12", "NZST-12NZDT", "../../../etc/passwd", "/etc/passwd"}) {
        SCOPED_TRACE(zone);
        const ScopedVariable variable("TZ", zone);
        EXPECT_FALSE(host->Status().location.enabledByUser);
        host->StartLocation(500, 10);
        EXPECT_EQ(host->Status().location.state, LocationService::State::Failed);
    }
}

TEST_F(DesktopHostTest, WhoHasAgreedToShareTheLocationIsNotAskedAgain) {
    EXPECT_EQ(host->Status().coarseLocation, Permission::ShouldAsk);
    // Starting again without having answered doesn't count as an answer.
    EXPECT_EQ(host.emplace().Status().coarseLocation, Permission::ShouldAsk);
    std::optional<Permission> answer;
    host->RequestPermission(PermissionKind::CoarseLocation, {this, [&](Permission given) { answer = given; }});
    host->BeginFrame();
    EXPECT_EQ(answer, Permission::Granted);
    // The consent is kept in the home folder's files, so a new host finds it granted without
    // asking.
    EXPECT_EQ(host.emplace().Status().coarseLocation, Permission::Granted);
}

} // namespace
} // namespace Quarrow::Runtime
