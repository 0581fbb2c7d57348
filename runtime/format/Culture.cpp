/*
 * Fills a culture with the separators, names and patterns that ICU has for a locale, and compares
 * text by the locale's rules. Named passes one status through the three readers in turn. After a
 * failure the readers that follow return early, so what they would have set keeps its default. The
 * device's culture is looked up once and then kept.
 */
#include "runtime/format/Culture.h"

#include "runtime/device/Host.h"

#include <unicode/coll.h>
#include <unicode/dcfmtsym.h>
#include <unicode/decimfmt.h>
#include <unicode/dtfmtsym.h>
#include <unicode/dtptngen.h>

#include <algorithm>
#include <memory>

namespace Quarrow::Runtime {

namespace {

std::string Utf8(const icu::UnicodeString& text) {
    std::string bytes;
    return text.toUTF8String(bytes);
}

// Both objects are made before the check, so a failure leaves the culture's number fields
// untouched. The currency's place shows in the affixes: US English has the dollar sign as prefix
// and no suffix.
void ReadNumbers(const icu::Locale& locale, Culture& culture, UErrorCode& status) {
    const std::unique_ptr<icu::NumberFormat> money(icu::NumberFormat::createCurrencyInstance(locale, status));
    const icu::DecimalFormatSymbols symbols(locale, status);
    const auto* pattern = dynamic_cast<const icu::DecimalFormat*>(money.get());
    if (U_FAILURE(status) || !pattern)
        return;
    culture.decimalSeparator = Utf8(symbols.getSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
    culture.groupSeparator = Utf8(symbols.getSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
    icu::UnicodeString affix;
    culture.currencyPrefix = Utf8(pattern->getPositivePrefix(affix));
    culture.currencySuffix = Utf8(pattern->getPositiveSuffix(affix));
}

void ReadNames(const icu::Locale& locale, Culture& culture, UErrorCode& status) {
    using Symbols = icu::DateFormatSymbols;
    const Symbols symbols(locale, status);
    if (U_FAILURE(status))
        return;
    int count = 0;
    // Copies as many names as the target holds and doesn't look at the count, so a target mustn't
    // be longer than ICU's array.
    const auto copy = [](const icu::UnicodeString* names, auto& to) {
        std::transform(names, names + to.size(), to.begin(), Utf8);
    };
    // ICU numbers the weekdays from 1 for Sunday and leaves entry 0 unused. Skipping it puts
    // Sunday at index 0.
    copy(symbols.getWeekdays(count, Symbols::STANDALONE, Symbols::WIDE) + UCAL_SUNDAY, culture.dayNames);
    copy(symbols.getWeekdays(count, Symbols::STANDALONE, Symbols::ABBREVIATED) + UCAL_SUNDAY, culture.shortDayNames);
    copy(symbols.getMonths(count, Symbols::STANDALONE, Symbols::WIDE), culture.monthNames);
    copy(symbols.getMonths(count, Symbols::STANDALONE, Symbols::ABBREVIATED), culture.shortMonthNames);
    // The format names are those used beside a day number. In Russian, for example, they have
    // another ending than the standalone ones.
    copy(symbols.getMonths(count, Symbols::FORMAT, Symbols::WIDE), culture.genitiveMonthNames);
    copy(symbols.getMonths(count, Symbols::FORMAT, Symbols::ABBREVIATED), culture.shortGenitiveMonthNames);
    culture.amDesignator = Utf8(symbols.getAmPmStrings(count)[0]);
    culture.pmDesignator = Utf8(symbols.getAmPmStrings(count)[1]);
}

void ReadPatterns(const icu::Locale& locale, Culture& culture, UErrorCode& status) {
    const std::unique_ptr<icu::DateTimePatternGenerator> patterns(
        icu::DateTimePatternGenerator::createInstance(locale, status));
    if (U_FAILURE(status))
        return;
    // The skeleton only names the fields; ICU puts them in the locale's order, such as M/d/yyyy
    // for US English and d.M.yyyy for German.
    culture.shortDatePattern = Utf8(patterns->getBestPattern(u"yyyyMd", status));
    // The j stands for the locale's own choice of a 12 or 24 hour clock. ICU's marker for am and
    // pm is rewritten, so that h:mm a becomes h:mm tt.
    culture.shortTimePattern = Utf8(patterns->getBestPattern(u"jm", status).findAndReplace(u"a", u"tt"));
}

} // namespace

const Culture& Culture::Invariant() {
    static const Culture invariant;
    return invariant;
}

const Culture& Culture::Device() {
    if (!DeviceCulture::Exists())
        return Invariant();
    DeviceCulture& device = DeviceCulture::Current();
    // Threads that ask at the same time wait for a single lookup. A later change of the device's
    // locale isn't noticed.
    std::call_once(device.lookedUp, [&] { device.culture = Named(Host::Current().Facts().locale); });
    return device.culture;
}

Culture Culture::Named(const std::string& name) {
    icu::Locale locale = icu::Locale::createCanonical(name.c_str());
    Culture culture;
    // A language that ICU has no three-letter code for gives the default culture, without the
    // name.
    if (locale.isBogus() || *locale.getISO3Language() == '\0')
        return culture;
    culture.locale = name;
    UErrorCode status = U_ZERO_ERROR;
    // Must precede the readers. Otherwise a locale's own digits and calendar would count: Thai,
    // for one, defaults to the Buddhist calendar. The stored name stays without these keywords.
    locale.setKeywordValue("numbers", "latn", status);
    locale.setKeywordValue("calendar", "gregorian", status);
    ReadNumbers(locale, culture, status);
    ReadNames(locale, culture, status);
    ReadPatterns(locale, culture, status);
    return culture;
}

int Culture::Compare(std::string_view a, std::string_view b, bool ignoreCase) const {
    UErrorCode status = U_ZERO_ERROR;
    const icu::Locale rules = locale.empty() ? icu::Locale::getRoot() : icu::Locale::createCanonical(locale.c_str());
    const std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(rules, status));
    if (U_FAILURE(status))
        return a.compare(b);
    // Secondary strength ignores case but still tells accents apart; tertiary tells both apart.
    // Callers should rely on the sign of the result only, as the fallback above may return other
    // numbers than -1, 0 and 1.
    collator->setStrength(ignoreCase ? icu::Collator::SECONDARY : icu::Collator::TERTIARY);
    return collator->compareUTF8(a, b, status);
}

} // namespace Quarrow::Runtime
