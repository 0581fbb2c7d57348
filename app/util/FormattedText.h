// A text with named or numbered places, which never fails: what has no value stays as it is.
//
//     FormattedText("{day} of {month}", {"day", "month"}).GetText(7, "March")
#pragma once

#include "app/Names.h"
#include "runtime/format/Format.h"

#include <vector>

namespace Quarrow::Vexa {

class FormattedText {
public:
    FormattedText() = default;
    /// The keys name the places of the parameters in their order. Beyond them it is {0}, {1} and so on.
    explicit FormattedText(std::string text, std::vector<std::string> keys = {})
        : originalText(std::move(text)), keys(std::move(keys)) {}

    /// One after the other, so a later parameter also fills its places in an earlier one's text.
    std::string GetText(const std::vector<FormatValue>& parameters) const;
    template <std::convertible_to<FormatValue>... Values>
    std::string GetText(const Values&... parameters) const {
        return GetText(std::vector<FormatValue>{FormatValue(parameters)...});
    }

private:
    std::string originalText;
    std::vector<std::string> keys;
};

} // namespace Quarrow::Vexa
