// A moment as time of day, date and weekday, in the patterns and names of the active configuration.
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
    /// One of the caller's own in place of the configured one. It is written with the device's names.
    using Pattern = std::optional<std::string_view>;

    // The names of the places in texts that tell a time.
    static constexpr const char *countdownKey = "countdown", *timeKey = "time", *dateKey = "date",
                                *weekdayNameKey = "weekdayName", *dayKey = "day", *monthKey = "month",
                                *yearKey = "year";

    /// The moment is written as it is: Time::ToLocal makes it a local one first. Throws without a configuration.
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
