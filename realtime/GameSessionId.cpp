/*
 * Shortens a match id by cutting off its first two parts and whatever follows the third part's
 * first hyphen or slash.
 */
#include "realtime/GameSessionId.h"

namespace Quarrow::Vexa {

std::optional<std::string> ParseGameSessionId(std::string_view gameSessionId) {
    for (int part = 0; part < 2; ++part) {
        const std::size_t slash = gameSessionId.find('/');
        if (slash == std::string_view::npos)
            return std::nullopt;
        gameSessionId.remove_prefix(slash + 1);
    }
    // "a/b/c1-d2" gives "c1". Without a further hyphen or slash the search yields npos, and substr
    // takes all that is left.
    return std::string(gameSessionId.substr(0, gameSessionId.find_first_of("/-")));
}

} // namespace Quarrow::Vexa
