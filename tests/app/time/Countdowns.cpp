/*
 * Checks how a countdown is written, how it follows the server's clock and when it expires. The
 * fixture puts a display next to a text, and After plays one frame of the given length and returns
 * what the text then says. The bare timer and the formatting are also tested without a label.
 */
#include "app/profile/LocalizationManager.h"
#include "app/time/CountdownTimerDisplayWithText.h"
#include "config/LocalizedText.h"
#include "runtime/core/Time.h"
#include "runtime/text/Text.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using namespace std::chrono_literals;
using enum CountdownTimerDisplay::DisplayType;

class CountdownTest : public Testing::StageTest {
protected:
    template <class Display>
    Ref<Display> Label(const std::string& component) {
        // The display shares its object with the text that it writes to. The text starts with a
        // placeholder, so an empty one shows that the display has cleared it.
        label = Make("<Object> <Text>00m</Text> <" + component + "/> </Object>")->GetComponent<Text>();
        return label->Object().GetComponent<Display>();
    }
    std::string After(double seconds) {
        Frame(seconds);
        return label->Content();
    }

    Ref<Text> label;
};

TEST_F(CountdownTest, WritesTheUnitsOfItsType) {
    // Regular writes everything from the largest unit that isn't zero, Short two units and Least
    // one. The largest is never smaller than minutes, so 59 seconds become "00m" in Least. Parts
    // of a second are cut off: 7999 ms are "07s".
    const std::tuple<Ticks, CountdownTimerDisplay::DisplayType, const char*> cases[] = {
        {26h + 3min + 4s, Regular, "1d 02h 03m 04s"},
        {26h + 3min + 4s, Short, "1d 02h"},
        {26h, Least, "1d"},
        {24h + 5s, Regular, "1d 00h 00m 05s"},
        {2h + 59s, Short, "02h 00m"},
        {5min + 7999ms, Regular, "05m 07s"},
        {59s, Least, "00m"},
        {0s, Short, "00m 00s"}};
    for (const auto& [span, type, text] : cases)
        EXPECT_EQ(CountdownTimerDisplay::FormatTimeSpan(span, type), text);
}

TEST_F(CountdownTest, WritesTheUnitsInThePlayersLanguage) {
    const auto german = std::make_shared<Config::LocalizationData>();
    // Just the days get a translation, so the hours in "2 Tage 02h" keep their default form.
    german->strings["COUNTDOWN_TIMER_DAYS_FORMAT"] = Config::Create("", "{0} Tage");
    LocalizationManager::SetData(german);
    EXPECT_EQ(CountdownTimerDisplay::FormatTimeSpan(50h, Short, "Noch {0}"), "Noch 2 Tage 02h");
}

TEST_F(CountdownTest, TicksOnTheServersClockAndIsPutOffByPauses) {
    Time::SetServerOffset(5h);
    const auto display = Label<CountdownTimerDisplay>(R"(CountdownTimerDisplay formatString="in {0}")");
    EXPECT_EQ(After(1), "");
    // On the server's clock the target is 62 seconds away, and after a frame of one second 61 are
    // left.
    display->SetupWithTargetDateTime(Time::DeviceUtc() + 5h + 62s);
    EXPECT_EQ(After(1), "in 01m 01s");
    display->PauseTimer();
    EXPECT_EQ(After(5), "in 01m 01s");
    // A second pause changes nothing: one resume ends both, and the whole 10 seconds are added to
    // the target.
    display->PauseTimer();
    EXPECT_EQ(After(5), "in 01m 01s");
    display->ResumeTimer();
    EXPECT_EQ(After(2), "in 00m 59s");
    // The server's clock jumps ahead by 30 seconds: 59 - 30 - 1 = 28.
    Time::SetServerOffset(5h + 30s);
    EXPECT_EQ(After(1), "in 00m 28s");
    EXPECT_EQ(After(100), "in 00m 00s");
    display->Reset();
    EXPECT_EQ(After(1), "");
}

TEST_F(CountdownTest, HasLapsedOnlyWhenItWasSetUp) {
    CountdownTimer timer;
    EXPECT_FALSE(timer.HasLapsed());
    timer.SetupWithTargetDateTime(Time::ServerUtc() + 1s);
    EXPECT_FALSE(timer.HasLapsed());
    clock.Advance(1);
    // The target is reached exactly, and that already counts as lapsed.
    EXPECT_TRUE(timer.HasLapsed());
}

TEST_F(CountdownTest, ExpiresOnceForEachCountdownAlsoForOneSetUpByTheHandler) {
    const auto display = Label<CountdownTimerDisplayWithText>("CountdownTimerDisplayWithText");
    int expired = 0;
    display->OnExpireTimer.Add([&] {
        // Sets up the next countdown from within the event, once. It must not be lost when the
        // display finishes handling the first.
        if (++expired == 1)
            display->SetupWithTargetDateTime(Time::ServerUtc() + 3s);
    });
    Frames(2);
    display->SetupWithTargetDateTime(Time::ServerUtc() + 2s);
    // The text still shows the end of the first countdown, although the handler has already set up
    // the next one.
    EXPECT_EQ(After(2), "00m 00s");
    EXPECT_EQ(expired, 1);
    EXPECT_EQ(After(3), "00m 00s");
    // An expired countdown stays quiet in later frames.
    Frames(3);
    EXPECT_EQ(expired, 2);

    display->SetupWithTargetDateTime(Time::ServerUtc() + 9s);
    EXPECT_EQ(After(1), "00m 08s");
    // Resetting a running countdown raises the event too, with 8 seconds left, which makes the
    // third call.
    display->Reset();
    EXPECT_EQ(After(1), "");
    EXPECT_EQ(expired, 3);
}

} // namespace
} // namespace Quarrow::Vexa
