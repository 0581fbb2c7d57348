// Writes the time, date and weekday of an instant with the patterns and names of the active configuration.
#pragma once

#include "app/util/FormattedText.h"
#include "base/Instant.h"
#include "runtime/format/Culture.h"

#include <optional>
#include <string>
#include <string_view>

namespace Quarrow::Vexa {

class LocalizedDateTime {
public:
    /// A pattern that replaces the configured one. Its text has the device's names of months and weekdays.
    using Pattern = std::optional<std::string_view>;

    // The names of the placeholders in texts that tell a time.
    static constexpr const char *countdownKey = "countdown", *timeKey = "time", *dateKey = "date",
                                *weekdayNameKey = "weekdayName", *dayKey = "day", *monthKey = "month",
                                *yearKey = "year";

    /// The instant isn't converted to local time; Time::ToLocal does that. Throws without a configuration.
    explicit LocalizedDateTime(Instant dateTime);

    std::string GetTime(Pattern overridePattern = {}) const;
    std::string GetDate(Pattern overrideDayPattern = {}, Pattern overrideMonthPattern = {},
                        Pattern overrideYearPattern = {}) const;
    std::string GetDayName(Pattern overridePattern = {}) const;

private:
    std::string Write(const std::string& configured, Pattern overridePattern) const;

    Instant dateTime;
    Culture formatInfo;
    std::string dayPattern, monthPattern, yearPattern, weekdayPattern;
    FormattedText dateText;
};

} // namespace Quarrow::Vexa
