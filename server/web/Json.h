// Reads JSON that anybody may have sent.
#pragma once

#include <nlohmann/json.hpp>

namespace Quarrow::Local {

using Json = nlohmann::ordered_json;

/// Discarded for what is no JSON, is nested too deeply, has more than 50,000 values, or an object with more than a
/// thousand members.
Json JsonIn(const std::string& text);

} // namespace Quarrow::Local
