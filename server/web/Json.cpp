#include "server/web/Json.h"

namespace Quarrow::Local {

namespace {

constexpr int mostDepth = 32;

bool IsTooDeep(std::string_view json) {
    bool isInText = false;
    int depth = 0;
    for (std::size_t i = 0; i < json.size() && depth <= mostDepth; ++i) {
        const char c = json[i];
        if (c == '"')
            isInText = !isInText;
        else if (isInText)
            i += c == '\\'; // what follows doesn't end the text
        else
            depth += (c == '[' || c == '{') - (c == ']' || c == '}');
    }
    return depth > mostDepth;
}

} // namespace

Json JsonIn(const std::string& text) {
    return IsTooDeep(text) ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}

} // namespace Quarrow::Local
