// Reads JSON that anybody may have sent.
#pragma once

#include <nlohmann/json.hpp>

namespace Quarrow::Local {

using Json = nlohmann::ordered_json;

/// Discarded for what is no JSON, or is nested too deeply: to copy or write such values would use up the stack.
Json JsonIn(const std::string& text);

} // namespace Quarrow::Local
