// How numbers and dates are written in a language.
#pragma once

#include "runtime/core/Service.h"

#include <array>
#include <mutex>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

/// A plain value that starts as the invariant culture: the configuration's own is a copy with its names put in.
struct Culture {
    /// From Sunday to Saturday.
    using Days = std::array<std::string, 7>;
    using Months = std::array<std::string, 12>;

    std::string decimalSeparator = ".", groupSeparator = ",";
    /// What stands around an amount of money.
    std::string currencyPrefix = "¤", currencySuffix;
    /// For thousands, millions and so on in the format "+".
    std::vector<std::string> scaleSuffixes{"k", "m", "b", "t", "p", "ex", "z", "y"};

    std::string dateSeparator = "/", timeSeparator = ":", amDesignator = "AM", pmDesignator = "PM";
    std::string shortDatePattern = "MM/dd/yyyy", shortTimePattern = "HH:mm";
    Days dayNames{"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    Days shortDayNames{"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    Months monthNames{"January", "February", "March",     "April",   "May",      "June",
                      "July",    "August",   "September", "October", "November", "December"};
    Months shortMonthNames{"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    /// Taken where a day's number stands in the same pattern.
    Months genitiveMonthNames = monthNames, shortGenitiveMonthNames = shortMonthNames;

    /// For whatever a program reads again.
    static const Culture& Invariant();
    /// That of the host's locale; the invariant one while the runtime isn't running. From any thread.
    static const Culture& Device();
    /// Of a locale such as "de_DE". The invariant one for a locale that nobody knows.
    static Culture Named(const std::string& locale);
};

/// Keeps the device's culture, which is looked up when it is first needed.
class DeviceCulture : public Service<DeviceCulture> {
private:
    friend struct Culture;

    std::once_flag lookedUp;
    Culture culture;
};

} // namespace Quarrow::Runtime
