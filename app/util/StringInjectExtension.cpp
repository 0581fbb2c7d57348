#include "app/util/StringInjectExtension.h"

namespace Quarrow::Vexa::StringInjectExtension {

namespace {

/// Where the place closes whose key stands right before this text; npos if it is no place.
std::size_t EndOfPlace(std::string_view rest) {
    return rest.starts_with('}') ? 0 : rest.starts_with(':') ? rest.find('}', 2) : rest.npos;
}

std::string Filled(std::string_view text, const std::string& key, const FormatValue& value) {
    const std::string opening = "{" + key;
    std::string result;
    for (std::size_t at; (at = text.find(opening)) != text.npos;) {
        result += text.substr(0, at);
        text.remove_prefix(at + opening.size());
        const std::size_t end = EndOfPlace(text);
        if (end == text.npos) {
            result += opening;
            continue;
        }
        result += value.ToString(end == 0 ? "" : text.substr(1, end - 1));
        text.remove_prefix(end + 1);
    }
    return result.append(text);
}

} // namespace

std::string Inject(std::string formatString, const Attributes& attributes) {
    for (const auto& [key, value] : attributes)
        formatString = Filled(formatString, key, value);
    return formatString;
}

} // namespace Quarrow::Vexa::StringInjectExtension
