/*
 * Fills a copy of the template, which can therefore be used again.
 */
#include "app/util/FormattedText.h"

#include "app/util/TextUtil.h"

namespace Quarrow::Vexa {

std::string FormattedText::GetText(const std::vector<FormatValue>& parameters) const {
    std::string result = originalText;
    for (std::size_t i = 0; i < parameters.size(); ++i) {
        // With the single key "day", the second parameter fills {1}.
        const std::string name = i < keys.size() ? keys[i] : std::to_string(i);
        result = TextUtil::ReplaceAll(result, "{" + name + "}", parameters[i].ToString());
    }
    return result;
}

} // namespace Quarrow::Vexa
