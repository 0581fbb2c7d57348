// Makes the text of a message safe to show in a label with tags.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Vexa {

/// Keeps the tags for bold text, links and line breaks, and closes those that the text leaves open. Any other tag shows
/// as it is written.
std::string MessageMarkup(std::string_view body);

} // namespace Quarrow::Vexa
