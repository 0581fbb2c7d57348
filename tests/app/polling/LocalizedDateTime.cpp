/*
 * Checks how a moment is written as time, date and weekday. Without arguments the configured
 * separator, pattern and names apply; a pattern from the caller takes precedence.
 */
#include "app/polling/LocalizedDateTime.h"

#include "config/LocalizedText.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/LoadConfig.h"

namespace Quarrow::Vexa {
namespace {

using namespace std::chrono;
using Dates = Testing::GameTest;

TEST_F(Dates, AreWrittenWithTheConfiguredNamesUnlessThePatternIsTheCallers) {
    server.ChangeConfig([](Config::Data& data) {
        Config::DateTimeSettings& settings = *data.dateTimeSettings;
        settings.timeSeparator = Config::Create("separator", ".");
        settings.datePattern = Config::Create("date", "{day}. {month} {year}");
        data.weekdayNames[settings.dateWeekdayName].friday = Config::Create("friday", "Freitag");
        data.monthNames[settings.dateMonthName].march = Config::Create("march", "März");
        settings.dateWeekdayNameShort = "unknown";
    });
    LoadConfig(*this);

    const LocalizedDateTime evening(sys_days(2027y / 3 / 5) + 18h + 7min);
    EXPECT_EQ(evening.GetTime(), "6.07 pm");
    EXPECT_EQ(evening.GetDate(), "5. März 2027");
    EXPECT_EQ(evening.GetDayName(), "Freitag");

    // The caller's pattern keeps its own colon although the configured separator is a full stop.
    EXPECT_EQ(evening.GetTime("HH:mm"), "18:07");
    // The empty month leaves that part to the configuration, hence "März" between the caller's
    // two-digit day and year.
    EXPECT_EQ(evening.GetDate("dd", {}, "yy"), "05. März 27");
    // A pattern for the weekday gives the English name, not the configured "Freitag".
    EXPECT_EQ(evening.GetDayName("dddd"), "Friday");
}

} // namespace
} // namespace Quarrow::Vexa
