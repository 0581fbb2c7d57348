/*
 * Writes an instant by a pattern, and reads the round-trip form back. The pattern is first split
 * into literals and runs of one sign, and a Writer, which takes the instant apart once, turns each
 * run into text. All the splitting comes before the writing, because a day's number anywhere in
 * the pattern changes the names of the months. Parsing builds an instant from digits at fixed
 * places and formats it again to see whether the text was a real time.
 */
#include "runtime/format/DateFormat.h"

#include "runtime/core/Utf8.h"
#include "runtime/format/Decimal.h"
#include "runtime/format/Literals.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

using namespace std::chrono;

// A colon stands for the culture's time separator, so the result is the same everywhere only with
// the invariant culture.
constexpr std::string_view roundTrip = "yyyy-MM-dd'T'HH:mm:ss.fffffff'Z'";

/// A run of one sign, or a literal.
struct Piece {
    // Points into the pattern, which must outlive the piece.
    std::string_view text;
    bool isLiteral;
};

std::vector<Piece> PiecesOf(std::string_view pattern) {
    std::vector<Piece> pieces;
    while (!pattern.empty())
        if (const auto literal = TakeLiteral(pattern))
            pieces.push_back({*literal, true});
        else {
            // A run that reaches the end finds no other sign, and substr then takes all that is
            // left. "yyyy-MM" gives "yyyy", "-" and "MM".
            pieces.push_back({pattern.substr(0, pattern.find_first_not_of(pattern[0])), false});
            pattern.remove_prefix(pieces.back().text.size());
        }
    return pieces;
}

std::string Digits(std::int64_t number, std::size_t least) {
    return Decimal::Of(number, 0).Whole(int(least));
}

std::string FirstLetter(const std::string& text) {
    // The search starts behind the first byte, which starts a code point itself, so a letter of
    // several bytes stays whole.
    return text.empty() ? text : std::string(text.begin(), std::find_if(text.begin() + 1, text.end(), StartsCodePoint));
}

class Writer {
public:
    // Rounding down to the day, not towards zero, keeps the clock from being negative before the
    // epoch. The date and the clock are computed from midnight, so it must stay declared before
    // them.
    Writer(Instant time, const Culture& culture, bool genitive)
        : culture(culture), genitive(genitive), midnight(floor<days>(time)), date(midnight), clock(time - midnight) {}

    std::string Write(std::string_view run) const {
        const std::size_t count = run.size(), upToTwo = std::min<std::size_t>(count, 2);
        const std::string& designator = is_am(clock.hours()) ? culture.amDesignator : culture.pmDesignator;
        switch (run[0]) {
        case 'd':
            return count <= 2 ? Digits(unsigned(date.day()), count) : DayName(count == 3);
        case 'M':
            return count <= 2 ? Digits(unsigned(date.month()), count) : MonthName(count == 3);
        case 'y':
            // For 2005, "y" gives 5, "yy" gives 05 and "yyy" gives 2005.
            return Digits(count <= 2 ? int(date.year()) % 100 : int(date.year()), count);
        case 'h':
            return Digits(make12(clock.hours()).count(), upToTwo);
        case 'H':
            return Digits(clock.hours().count(), upToTwo);
        case 'm':
            return Digits(clock.minutes().count(), upToTwo);
        case 's':
            return Digits(clock.seconds().count(), upToTwo);
        case 'f':
            // The ticks are filled up to seven digits before the cut, so 500000 ticks become
            // 0500000 and "ff" gives 05. Further digits are dropped, not rounded.
            return count <= 7 ? Digits(clock.subseconds().count(), 7).substr(0, count) : throw FormatException(run);
        case 't':
            return count == 1 ? FirstLetter(designator) : designator;
        case ':':
            return culture.timeSeparator;
        case '/':
            return culture.dateSeparator;
        default:
            return std::string(run);
        }
    }

private:
    const std::string& DayName(bool isShort) const {
        return (isShort ? culture.shortDayNames : culture.dayNames)[weekday(midnight).c_encoding()];
    }

    const std::string& MonthName(bool isShort) const {
        const Culture::Months& full = genitive ? culture.genitiveMonthNames : culture.monthNames;
        const Culture::Months& brief = genitive ? culture.shortGenitiveMonthNames : culture.shortMonthNames;
        return (isShort ? brief : full)[unsigned(date.month()) - 1];
    }

    const Culture& culture;
    const bool genitive;
    const sys_days midnight;
    const year_month_day date;
    const hh_mm_ss<Ticks> clock;
};

} // namespace

std::string FormatDate(Instant time, std::string_view pattern, const Culture& culture) {
    if (pattern == "O" || pattern == "o")
        return FormatDate(time, roundTrip, Culture::Invariant());
    if (pattern.empty())
        return FormatDate(time, culture.shortDatePattern + " " + culture.shortTimePattern, culture);

    const std::vector<Piece> pieces = PiecesOf(pattern);
    const auto isDayNumber = [](Piece piece) { return !piece.isLiteral && (piece.text == "d" || piece.text == "dd"); };
    const Writer writer(std::clamp(time, MinInstant, MaxInstant), culture, std::ranges::any_of(pieces, isDayNumber));
    std::string text;
    for (const Piece& piece : pieces)
        text += piece.isLiteral ? std::string(piece.text) : writer.Write(piece.text);
    return text;
}

std::optional<Instant> ParseRoundTripDate(std::string_view text) {
    const auto masked = [](char c) { return c >= '0' && c <= '9' ? '0' : c; };
    // With the length and the place of every digit settled here, the calls of substr and stoi
    // below can't fail.
    if (!std::ranges::equal(text, std::string_view("0000-00-00T00:00:00.0000000Z"), {}, masked))
        return std::nullopt;
    const auto number = [&](std::size_t at, std::size_t count) {
        return std::stoi(std::string(text.substr(at, count)));
    };
    // Nothing is checked for its range here: hour 24 runs on into the next day, and the text
    // formatted from that differs from the input. An instant beyond MinInstant or MaxInstant fails
    // likewise, as formatting clamps it.
    const Instant time = Instant(sys_days(year(number(0, 4)) / number(5, 2) / number(8, 2))) + hours(number(11, 2))
                         + minutes(number(14, 2)) + seconds(number(17, 2)) + Ticks(number(20, 7));
    // A 30th of February reads as some other day.
    return FormatDate(time, "O", Culture::Invariant()) == text ? std::optional(time) : std::nullopt;
}

} // namespace Quarrow::Runtime
