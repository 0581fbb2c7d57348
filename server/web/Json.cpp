#include "server/web/Json.h"

#include <array>

namespace Quarrow::Local {

namespace {

constexpr std::size_t mostDepth = 32, mostMembers = 1000, mostValues = 50'000;

/// Looks only at the outline, so that it costs little. To copy or write deeply nested values would use up the stack,
/// each member of an object is compared with those before it, and two characters can stand for a value that takes a
/// hundred bytes of memory.
bool IsTooMuch(std::string_view json) {
    std::array<std::size_t, mostDepth + 1> members{}; // so far, of the object at each depth
    std::size_t depth = 0, values = 0;
    for (std::size_t i = 0; i < json.size() && values <= mostValues; ++i)
        switch (json[i]) {
        case '"':
            for (++i; i < json.size() && json[i] != '"'; ++i)
                i += json[i] == '\\'; // what follows doesn't end the text
            break;
        case '[':
        case '{':
            if (++depth > mostDepth)
                return true;
            members[depth] = 0;
            ++values;
            break;
        case ']':
        case '}':
            if (depth-- == 0) // That is no JSON, as the parser will find.
                return false;
            break;
        case ':':
            if (++members[depth] > mostMembers)
                return true;
            break;
        case ',':
            ++values;
            break;
        default:
            break;
        }
    return values > mostValues;
}

} // namespace

Json JsonIn(const std::string& text) {
    return IsTooMuch(text) ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}

} // namespace Quarrow::Local
