// Checks the addresses that players type.
#pragma once

#include <string_view>

namespace Quarrow::Vexa {

/// Whether the text looks like "name@mail.example". It accepts what the pattern
/// ^([a-zA-Z0-9_'+*$%\^&!\.\-])+\@(([a-zA-Z0-9\-])+\.)+([a-zA-Z0-9:]{2,4})+$ does, but never takes long.
bool IsEmailAddress(std::string_view text);

} // namespace Quarrow::Vexa
