// The formatter of Util.h.
#include "app/util/Util.h"

#include "config/LocalizedText.h"

namespace Quarrow::Vexa::Util {

namespace {

std::vector<std::string> TranslatedSuffixes() {
    static const Config::LocalizedString suffixes[] = {
        Config::Create("METRIC_KILO", "k"),  Config::Create("METRIC_MEGA", "m"), Config::Create("METRIC_GIGA", "b"),
        Config::Create("METRIC_TERA", "t"),  Config::Create("METRIC_PETA", "p"), Config::Create("METRIC_EXA", "ex"),
        Config::Create("METRIC_ZETTA", "z"), Config::Create("METRIC_YOTTA", "y")};
    std::vector<std::string> texts;
    for (const Config::LocalizedString& suffix : suffixes)
        texts.push_back(Config::LocalizedValue(suffix));
    return texts;
}

double AsDouble(Number number) {
    return std::visit([](auto value) { return double(value); }, number);
}

/// A fraction that is too large for a whole number stays, and fails with its format.
Number AsWhole(Number number) {
    const bool isFraction = std::holds_alternative<float>(number) || std::holds_alternative<double>(number);
    const double value = AsDouble(number);
    return isFraction && std::abs(value) < 0x1p63 ? Number(std::int64_t(std::llrint(value))) : number;
}

std::string WriteNumber(Number number, std::string_view format) {
    const auto beginsWithOneOf = [&](std::string_view codes) { return codes.find(format[0]) != codes.npos; };
    if (format.empty() || beginsWithOneOf("0CEFGNPRcefgnpr"))
        return FormatNumber(number, format, Culture::Device());
    if (beginsWithOneOf("DXdx"))
        return FormatNumber(AsWhole(number), format, Culture::Device());
    if (format[0] == '%')
        return FormatPercent(AsDouble(number));
    if (format[0] == '+')
        return FormatEng(format, AsDouble(number));
    throw FormatException(format);
}

} // namespace

const PlaceWriter& F() {
    static const PlaceWriter instance = [](const FormatValue& value, std::string_view format) {
        const Number* number = value.AsNumber();
        return number ? WriteNumber(*number, format) : HandleOtherFormats(format, value);
    };
    return instance;
}

std::string FormatPercent(double value) {
    return FormatNumber(value, "%", Culture::Device());
}

std::string FormatEng(std::string_view format, double value) {
    Culture culture = Culture::Device();
    culture.scaleSuffixes = TranslatedSuffixes();
    return FormatNumber(value, format, culture);
}

std::string HandleOtherFormats(std::string_view format, const FormatValue& value) {
    try {
        return value.ToString(format);
    } catch (const FormatException&) {
        throw FormatException(format, std::current_exception());
    }
}

} // namespace Quarrow::Vexa::Util
