/*
 * Checks the conversion between stored seconds and instants, the short texts for ages, and the
 * order of day and month names.
 */
#include "config/DateTimes.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

using namespace std::chrono_literals;
using Quarrow::Instant;

TEST(DateTimes, BecomeInstantsAndBack) {
    EXPECT_EQ(ToDateTime(DateTimeUTC(0)), Instant());
    // Parts of a second are cut towards zero, so -1.9 seconds give -1 and not -2.
    EXPECT_EQ(FromDateTime(Instant(1900ms)).epochSeconds, 1);
    EXPECT_EQ(FromDateTime(Instant(-1900ms)).epochSeconds, -1);
    // Seconds beyond the range of an instant are held at its ends instead of overflowing.
    EXPECT_EQ(ToDateTime(DateTimeUTC(INT64_MIN)), Quarrow::MinInstant);
    EXPECT_EQ(FromDateTime(ToDateTime(DateTimeUTC(INT64_MAX))).epochSeconds, 253402300799);
}

TEST(DateTimes, TellTheirAge) {
    // Ages are rounded down, and those below a minute, even negative ones, show as "1m". Years
    // count 365 days, so 729 days are still one year and 730 are two, yet exactly 365 days stay
    // "365d".
    const struct {
        std::chrono::seconds age;
        const char* text;
    } cases[] = {
        {-1h, "1m"},       {30s, "1m"},         {59min + 59s, "59m"}, {1h, "1h"},        {23h + 59min, "23h"},
        {24h + 23h, "1d"}, {365 * 24h, "365d"}, {366 * 24h, "1y"},    {729 * 24h, "1y"}, {730 * 24h, "2y"},
    };
    const Instant now = std::chrono::sys_days(std::chrono::year(2030) / 5 / 17);
    for (const auto& [age, text] : cases)
        EXPECT_EQ(DateUnitSinceNow(FromDateTime(now - age), now), text) << age.count();
}

TEST(DateTimes, NameTheDaysFromSundayAndThirteenMonths) {
    const auto text = [](const char* value) {
        LocalizedString text(value);
        text.value = value;
        return text;
    };
    // The days are given from Monday on, but the array has to start with Sunday.
    const WeekdayNames days("", text("Mo"), text("Tu"), text("We"), text("Th"), text("Fr"), text("Sa"), text("Su"));
    EXPECT_EQ(GetNameArray(days), (std::array<Text, 7>{"Su", "Mo", "Tu", "We", "Th", "Fr", "Sa"}));
    const MonthNames months("", text("1"), text("2"), text("3"), text("4"), text("5"), text("6"), text("7"), text("8"),
                            text("9"), text("10"), text("11"), text("12"), text("13"));
    EXPECT_EQ(GetNameArray(months),
              (std::array<Text, 13>{"1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12", "13"}));
}

} // namespace
} // namespace VEXA::Config
