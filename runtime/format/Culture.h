// How numbers and dates are written in a language, and which texts are the same in it.
#pragma once

#include "runtime/core/Service.h"

#include <array>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Runtime {

/// A plain value, which starts as the invariant culture. For the configured language, the names are then replaced.
struct Culture {
    /// Such as "de_DE", or empty for the invariant culture.
    std::string locale;

    /// From Sunday to Saturday.
    using Days = std::array<std::string, 7>;
    using Months = std::array<std::string, 12>;

    std::string decimalSeparator = ".", groupSeparator = ",";
    /// The texts before and after an amount of money.
    std::string currencyPrefix = "¤", currencySuffix;
    /// The suffixes for thousands, millions and so on in the number format "+".
    std::vector<std::string> scaleSuffixes{"k", "m", "b", "t", "p", "ex", "z", "y"};

    std::string dateSeparator = "/", timeSeparator = ":", amDesignator = "AM", pmDesignator = "PM";
    std::string shortDatePattern = "MM/dd/yyyy", shortTimePattern = "HH:mm";
    Days dayNames{"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    Days shortDayNames{"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    Months monthNames{"January", "February", "March",     "April",   "May",      "June",
                      "July",    "August",   "September", "October", "November", "December"};
    Months shortMonthNames{"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    /// The names of the months in a pattern that also has the day's number.
    Months genitiveMonthNames = monthNames, shortGenitiveMonthNames = shortMonthNames;

    /// The culture for text that a program will read again.
    static const Culture& Invariant();
    /// The culture of the host's locale, or the invariant one while there is no runtime. Any thread may call this.
    static const Culture& Device();
    /// The culture of a locale such as "de_DE", or the invariant one if the locale is unknown.
    static Culture Named(const std::string& locale);

    /// Negative, zero or positive, in the order of a dictionary. Texts that are only encoded differently are equal.
    int Compare(std::string_view a, std::string_view b, bool ignoreCase = false) const;
};

/// Keeps the device's culture, which is looked up when it is first needed.
class DeviceCulture : public Service<DeviceCulture> {
private:
    friend struct Culture;

    std::once_flag lookedUp;
    Culture culture;
};

} // namespace Quarrow::Runtime
