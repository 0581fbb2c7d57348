#include "ui/screens/inbox/EmailAddress.h"

#include <string>

namespace Quarrow::Vexa {

namespace {

/// Whether the text consists of letters, digits and these other characters.
bool ConsistsOf(std::string_view text, std::string_view others) {
    static const std::string common = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    return text.find_first_not_of(common + std::string(others)) == text.npos;
}

} // namespace

bool IsEmailAddress(std::string_view text) {
    const std::size_t at = text.find('@'), lastDot = text.rfind('.');
    if (at == text.npos || lastDot == text.npos || lastDot < at)
        return false;
    const std::string_view name = text.substr(0, at), ending = text.substr(lastDot + 1);
    const std::string domain(text.substr(at + 1, lastDot - at)); // up to its last dot
    return !name.empty() && ConsistsOf(name, "_'+*$%^&!.-") && ConsistsOf(domain, "-.")
           && ("." + domain).find("..") == domain.npos && ending.size() >= 2 && ConsistsOf(ending, ":");
}

} // namespace Quarrow::Vexa
