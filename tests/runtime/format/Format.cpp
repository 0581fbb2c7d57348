/*
 * Checks the text that numbers, dates and strings become under a format and a culture, reading
 * dates back, and comparing texts. Most tests are tables that go through Expect, which formats
 * single values; others call Format with places in braces, where the choice of argument, its width
 * and its format are parsed first. The last test needs the stage, because there the culture comes
 * from the host's locale.
 */
#include "runtime/format/Format.h"

#include "tests/support/StageTest.h"

#include <limits>

namespace Quarrow::Testing {
namespace {

using namespace Runtime;
using namespace std::chrono;

struct Case {
    const char* format;
    FormatValue value;
    const char* text;
};

// Failures name only the format, so cases that share one are told apart by their text.
void Expect(std::initializer_list<Case> cases, const Culture& culture = Culture::Invariant()) {
    for (const Case& c : cases)
        EXPECT_EQ(c.value.ToString(c.format, culture), c.text) << c.format;
}

// A Saturday, with seven different digits after the second, so a lost, swapped or rounded digit
// shows. A tick is a ten millionth of a second.
const Instant evening = Instant(sys_days(2026y / 3 / 7)) + 18h + 5min + 9s + Ticks(1234567);

TEST(Format, WritesNumbersInGeneralForm) {
    // Doubles show up to 15 significant digits and floats 7, which hides the error in 0.1 + 0.2
    // that R reveals. The exponent is used once the number needs more digits than that, judged
    // after rounding: 99960 to three digits is 1.00e5, hence 1e+05. Rounding works on the decimal
    // digits, so 1.005 becomes 1.01 although the stored double is slightly less.
    Expect({{"", 0, "0"},
            {"", -1200, "-1200"},
            {"", std::numeric_limits<std::int64_t>::min(), "-9223372036854775808"},
            {"", std::numeric_limits<std::uint64_t>::max(), "18446744073709551615"},
            {"", 12.0, "12"},
            {"", -0.0, "0"},
            {"", 0.1 + 0.2, "0.3"},
            {"R", 0.1 + 0.2, "0.30000000000000004"},
            {"", 0.1f, "0.1"},
            {"", 1 / 3.0f, "0.3333333"},
            {"", 123456789012345.0, "123456789012345"},
            {"", 1e15, "1E+15"},
            {"", 0.0001, "0.0001"},
            {"", 0.000012, "1.2E-05"},
            {"g3", 99960, "1e+05"},
            {"G3", 1.005, "1.01"},
            {"N0", std::numeric_limits<double>::quiet_NaN(), "NaN"},
            {"", -std::numeric_limits<float>::infinity(), "-Infinity"}});
}

TEST(Format, WritesNumbersByLetter) {
    // Halves round away from zero, as 0.25 to 0.3 and 999.5 to 1,000. A number that rounds to zero
    // loses its minus. The count after D is of digits, so the sign of -012 comes on top. E writes
    // at least three digits of exponent, the general form two.
    Expect({{"N0", 1234567, "1,234,567"},
            {"n0", 999.5, "1,000"},
            {"N", -1234.5, "-1,234.50"},
            {"N1", 0.25f, "0.3"},
            {"N1", -0.04, "0.0"},
            {"F2", 1234.005, "1234.01"},
            {"F0", 0.5, "1"},
            {"F3", 0.0004, "0.000"},
            {"C", -1234.5, "-¤1,234.50"},
            {"P1", 0.256, "25.6%"},
            {"E3", 1234.56, "1.235E+003"},
            {"e1", 0.00999, "1.0e-002"},
            {"E", 0, "0.000000E+000"},
            {"D2", 7, "07"},
            {"D0", 0, "0"},
            {"D3", -12, "-012"},
            {"X4", 255, "00FF"},
            {"x", 255u, "ff"}});
}

TEST(Format, WritesNumbersByPattern) {
    // Each comma just before the point divides by a thousand: 150050 becomes 150.05 and rounds to
    // 150.1. Digits fill the places from the right, and the first place takes the surplus, so
    // 00-00 makes 123-45. The section is chosen after rounding, so -0.01 counts as zero and gives
    // none. An empty section for negatives falls back to the first one with a minus.
    Expect({{"00", 5, "05"},
            {"00", 123, "123"},
            {"0.00", 5, "5.00"},
            {"#.##", 0.5, ".5"},
            {".0", 12.34, "12.3"},
            {"#,###,###,##0", 0, "0"},
            {"#,###,###,##0", 48250, "48,250"},
            {"$#,##0", -2500, "-$2,500"},
            {"#,##0 €", 2500, "2,500 €"},
            {"0,.#K", 150050, "150.1K"},
            {"0,.#K", 999999, "1000K"},
            {"0,,,.###B", -1234567890, "-1.235B"},
            {"00-00", 12345, "123-45"},
            {"'#'0\\.", 3, "#3."},
            {"0 'a;b'", 3, "3 a;b"},
            {"0.0;(0.0);none", -2, "(2.0)"},
            {"0.0;(0.0);none", -0.01, "none"},
            {"0;;none", -2, "-2"},
            {"%", 0.256, "25.6%"}});
}

TEST(Format, ScalesWithoutRoundingUp) {
    // Digits are cut, not rounded: 1999 is 1.9k, and 999999 stays at 999.9k instead of reaching
    // 1000k. A point after the plus keeps the zero in 31.0k but adds nothing below a thousand. A
    // letter fixes the unit, whatever the size of the number, and the rest is an ordinary number
    // pattern.
    Expect({{"+", 999, "999"},
            {"+", 1999, "1.9k"},
            {"+", 999999, "999.9k"},
            {"+", 1000000, "1m"},
            {"+", -1500.5, "-1.5k"},
            {"+", 0, "0"},
            {"+.", 31000, "31.0k"},
            {"+.", 850, "850"},
            {"+k", 5000000, "5,000k"},
            {"+#,##0.00", 1234.5678, "1.23k"},
            {"+m0", 7.9e9, "7900m"}});
}

TEST(Format, WritesDates) {
    // A single d is the day of the month here, not a name for a whole date format. A backslash or
    // quotes make letters literal. Fractions are cut to the places asked for, and midnight is 12
    // on the clock of twelve hours.
    Expect({{"O", evening, "2026-03-07T18:05:09.1234567Z"},
            {"", evening, "03/07/2026 18:05"},
            {"d", evening, "7"},
            {"ddd dd MMM yy", evening, "Sat 07 Mar 26"},
            {"dddd, MMMM d 'of' yyyy", evening, "Saturday, March 7 of 2026"},
            {"h:mm tt", evening, "6:05 PM"},
            {"hh t", evening - 18h, "12 A"},
            {"H\\h ss.ff", evening, "18h 09.12"},
            {"O", MinInstant, "0001-01-01T00:00:00.0000000Z"}});
}

TEST(Format, ReadsRoundTripDatesOnly) {
    // The two ends of the range make sure that neither direction overflows.
    for (const Instant time : {evening, MinInstant, MaxInstant})
        EXPECT_EQ(ParseRoundTripDate(Format("{0:O}", time)), time);
    // The last two have the right shape but no such day or hour, so checking the shape alone is
    // not enough. Bad text gives an empty result, not an exception.
    for (const char* text : {"", "yesterday", "2026-02-30T18:05:09.1234567Z", "9999-99-99T99:99:99.9999999Z"})
        EXPECT_EQ(ParseRoundTripDate(text), std::nullopt) << text;
}

TEST(Format, FollowsTheCulture) {
    // The round trip form stays the same in every culture, so that it can be read back.
    Expect({{"N1", 1234.56, "1.234,6"},
            {"C0", 12, "12\u00a0€"},
            {"dddd", evening, "Samstag"},
            {"", evening, "7.3.2026 18:05"},
            {"O", evening, "2026-03-07T18:05:09.1234567Z"}},
           Culture::Named("de_DE"));
    // Polish has one form for a month on its own and another beside a day, so the name depends on
    // the rest of the pattern.
    Expect({{"MMMM", evening, "marzec"}, {"d MMMM", evening, "7 marca"}}, Culture::Named("pl_PL"));
    Expect({{"N1", 1234.56, "1,234.6"}}, Culture::Named("C"));

    Culture configured;
    configured.timeSeparator = ".";
    configured.pmDesignator = "pm";
    // The colon of a pattern stands for the culture's separator and is not copied as it is.
    Expect({{"h:mm tt", evening, "6.05 pm"}}, configured);
}

TEST(Format, FillsPlaces) {
    // Doubled braces are read from the left: an opening brace, the place, a closing brace. An
    // empty optional writes nothing.
    EXPECT_EQ(Format("{1:D2}h {0} {{{0}}} {2}{3}", "née", 4, true, std::optional<int>()), "04h née {née} True");
    // Widths count characters and not bytes: née has four bytes in UTF-8 but gets two spaces to
    // reach 5. A width that is too small cuts nothing, and a number format on a text is ignored.
    EXPECT_EQ(Format("[{0,5}] [{1,-6:0.0}] [{0, 1:N2}]", "née", 2), "[  née] [2.0   ] [née]");
    // Only the first colon parts the place from its format.
    EXPECT_EQ(Format("{0:H:mm}", evening), "18:05");
}

TEST(Format, RefusesWhatItCannotRead) {
    // The argument is a double, which is why D2 and X, made for whole numbers, are refused too.
    // The others are broken braces, places without an argument, an absurd width, an unknown
    // letter, an open quote and a backslash with nothing after it.
    for (const char* text : {"{", "}", "{0", "{}", "{a}", "{1}", "{-1}", "{0,}", "{0,999999999}", "{0:{0}}", "{0:Q}",
                             "{0:D2}", "{0:X}", "{0:0 'open}", "{0:0\\}"})
        EXPECT_THROW(Format(text, 1.5), FormatException) << text;
}

TEST(Format, ComparesTextsAsReadersDo) {
    struct {
        const char *locale, *a, *b;
        int order, orderWithoutCase;
    } const cases[] = {
        {"", "title", "TITLE", -1, 0},
        {"de_DE", "Straße", "STRAẞE", -1, 0},
        {"en_GB", "re\u0301sume", "résume", 0, 0},
        {"en_GB", "résumé", "resume", 1, 1},
        {"en_GB", "🦊", "🦉", 1, 1},
        {"en_GB", "", "a", -1, -1},
        {"tr_TR", "title", "TITLE", 1, 1},
        {"sv_SE", "öl", "zon", 1, 1},
        {"de_DE", "öl", "zon", -1, -1},
    };
    for (const auto& c : cases) {
        const Culture culture = Culture::Named(c.locale);
        EXPECT_EQ(culture.Compare(c.a, c.b), c.order) << c.locale << " " << c.a;
        EXPECT_EQ(culture.Compare(c.a, c.b, true), c.orderWithoutCase) << c.locale << " " << c.a;
    }
}

using DeviceFormat = StageTest;

TEST_F(DeviceFormat, FollowsTheHostsLocale) {
    host.facts.locale = "de_DE";
    EXPECT_EQ(Format("{0:N0}", 48250), "48.250");
    // A culture that is passed in wins over the host's.
    EXPECT_EQ(Format(Culture::Invariant(), "{0:N0}", 48250), "48,250");
}

} // namespace
} // namespace Quarrow::Testing
