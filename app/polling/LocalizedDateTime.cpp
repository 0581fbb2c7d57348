/*
 * Copies the patterns and names of the active configuration when an object is made, so a later
 * configuration doesn't alter it. The getters pass their pattern through Write, which chooses
 * between the configured culture and that of the device.
 */
#include "app/polling/LocalizedDateTime.h"

#include "backend/ConfigManager.h"
#include "config/DateTimes.h"
#include "config/LocalizedText.h"
#include "runtime/format/DateFormat.h"

#include <algorithm>

namespace Quarrow::Vexa {

namespace {

/// Names that the configuration lacks stay the English ones.
template <class Record, std::size_t count>
void TakeNames(std::array<std::string, count>& names, const Record* configured) {
    // A missing record leaves the array untouched. A record that is found must supply at least
    // `count` names, because that many are copied.
    if (configured)
        std::copy_n(Config::GetNameArray(*configured).begin(), count, names.begin());
}

// The configuration must have its dateTimeSettings, which are read without a check.
Culture CultureOf(const Config::Data& data) {
    const Config::DateTimeSettings& settings = *data.dateTimeSettings;
    Culture culture;
    TakeNames(culture.dayNames, data.weekdayNames.Find(settings.dateWeekdayName));
    TakeNames(culture.shortDayNames, data.weekdayNames.Find(settings.dateWeekdayNameShort));
    TakeNames(culture.monthNames, data.monthNames.Find(settings.dateMonthName));
    TakeNames(culture.genitiveMonthNames, data.monthNames.Find(settings.dateMonthGenitive));
    TakeNames(culture.shortMonthNames, data.monthNames.Find(settings.dateMonthNameShort));
    TakeNames(culture.shortGenitiveMonthNames, data.monthNames.Find(settings.dateMonthGenitiveShort));
    culture.shortTimePattern = settings.timePattern;
    culture.timeSeparator = Config::LocalizedValue(settings.timeSeparator);
    culture.amDesignator = Config::LocalizedValue(settings.amDesignator);
    culture.pmDesignator = Config::LocalizedValue(settings.pmDesignator);
    return culture;
}

} // namespace

LocalizedDateTime::LocalizedDateTime(Instant dateTime)
    : dateTime(dateTime), formatInfo(CultureOf(ConfigManager::Active())) {
    const Config::DateTimeSettings& settings = *ConfigManager::Active().dateTimeSettings;
    dayPattern = settings.dateDayPattern;
    monthPattern = settings.dateMonthPattern;
    yearPattern = settings.dateYearPattern;
    weekdayPattern = settings.dateWeekdayPattern;
    // The keys fix the order of the arguments: GetDate must pass day, month and year in this
    // order, wherever the text places them.
    dateText = FormattedText(Config::LocalizedValue(settings.datePattern), {dayKey, monthKey, yearKey});
}

std::string LocalizedDateTime::GetTime(Pattern overridePattern) const {
    return Write(formatInfo.shortTimePattern, overridePattern);
}

std::string LocalizedDateTime::GetDate(Pattern overrideDayPattern, Pattern overrideMonthPattern,
                                       Pattern overrideYearPattern) const {
    // The parts are written separately, so overriding just the month leaves day and year with
    // their configured patterns and culture.
    return dateText.GetText(Write(dayPattern, overrideDayPattern), Write(monthPattern, overrideMonthPattern),
                            Write(yearPattern, overrideYearPattern));
}

std::string LocalizedDateTime::GetDayName(Pattern overridePattern) const {
    return Write(weekdayPattern, overridePattern);
}

std::string LocalizedDateTime::Write(const std::string& configured, Pattern overridePattern) const {
    // The test is whether an override is present, so an empty one counts too. With "HH:mm"
    // configured and no override, formatInfo supplies the separator; with the override "h tt", the
    // device's culture supplies the designator.
    return overridePattern ? FormatDate(dateTime, *overridePattern, Culture::Device())
                           : FormatDate(dateTime, configured, formatInfo);
}

} // namespace Quarrow::Vexa
