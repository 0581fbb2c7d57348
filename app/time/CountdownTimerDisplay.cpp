/*
 * Reads the remaining time in each update and rewrites the label only when it has changed. The
 * text is built in two steps: the formats of the chosen units are joined and filled, then the
 * result is put into the display's own format string. An empty optional stands for a timer that
 * isn't set up, and gives an empty label.
 */
#include "app/time/CountdownTimerDisplay.h"

#include "app/util/Util.h"
#include "config/LocalizedText.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

namespace {

const Registered<CountdownTimerDisplay> registeredCountdownTimerDisplay;

struct Unit {
    const char *key, *format;
};
// Ordered from the largest unit to the smallest. Each placeholder has the index of its unit, so a
// run of units can start anywhere and still take the same four arguments.
constexpr std::array<Unit, 4> units{{{"COUNTDOWN_TIMER_DAYS_FORMAT", "{0:D0}d"},
                                     {"COUNTDOWN_TIMER_HOURS_FORMAT", "{1:D2}h"},
                                     {"COUNTDOWN_TIMER_MINUTES_FORMAT", "{2:D2}m"},
                                     {"COUNTDOWN_TIMER_SECONDS_FORMAT", "{3:D2}s"}}};
/// By display type.
constexpr std::array<std::size_t, 3> mostUnits{units.size(), 2, 1};

std::string JoinedFormats(std::size_t first, std::size_t most) {
    std::string joined;
    // The limit stops at the seconds: starting at minutes with four units joins only indices 2 and
    // 3.
    for (std::size_t i = first; i < std::min(first + most, units.size()); ++i)
        joined += (i == first ? "" : " ") + Config::LocalizedValue(Config::Create(units[i].key, units[i].format));
    return joined;
}

} // namespace

void CountdownTimerDisplay::Fields(FieldList& f) {
    f("displayType", &CountdownTimerDisplay::displayType)("formatString", &CountdownTimerDisplay::formatString);
}

std::string CountdownTimerDisplay::FormatTimeSpan(Ticks timeSpan, DisplayType displayType,
                                                  std::string_view formatString) {
    const std::int64_t total = std::chrono::duration_cast<std::chrono::seconds>(timeSpan).count();
    const std::int64_t days = total / 86400, hours = total / 3600 % 24, minutes = total / 60 % 60, seconds = total % 60;
    // With the formats above, 93784 seconds split into 1, 2, 3 and 4, and Short gives "1d 02h".
    // For 45 seconds it starts at minutes and gives "00m 45s".
    const std::string format = JoinedFormats(days != 0    ? 0
                                             : hours != 0 ? 1
                                                          : 2,
                                             mostUnits.at(std::size_t(displayType)));
    return Util::Format(formatString.empty() ? "{0}" : formatString,
                        Util::Format(format, days, hours, minutes, seconds));
}

void CountdownTimerDisplay::Update() {
    const std::optional<Ticks> remaining =
        timer.HasSetup() ? std::optional(timer.GetRemainingTimeSpan()) : std::nullopt;
    // The new value is stored before OnShown runs, since an override may read or clear it.
    if (std::exchange(lastDiff, remaining) == remaining)
        return;
    Show(remaining);
    OnShown();
}

void CountdownTimerDisplay::Show(std::optional<Ticks> remaining) {
    Object().GetComponent<Text>()->SetContent(
        remaining ? FormatTimeSpan(std::max(*remaining, Ticks::zero()), displayType, formatString) : "");
}

} // namespace Quarrow::Vexa
