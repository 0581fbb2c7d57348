// A text with named or numbered placeholders. A placeholder without a value stays as it is.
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
    /// The keys name the placeholders of the parameters, in their order. A parameter without a key fills the
    /// placeholder with its index, such as {0}.
    explicit FormattedText(std::string text, std::vector<std::string> keys = {})
        : originalText(std::move(text)), keys(std::move(keys)) {}

    /// Fills in one parameter after the other, so a later one also replaces its placeholders in an earlier one's text.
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
