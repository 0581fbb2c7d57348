/*
 * Splits the path into channel and cursor and lets Cups decide what the reader may see. A
 * malformed path gives 404, while a wrong subscribe key and a refusal by Cups give the same 403.
 */
#include "server/cup/Channels.h"

#include "protocol/NumberIn.h"

namespace Quarrow::Local {

Reply ReadChannel(const Request& request, const std::string& subscribeKey, Cups& cups) {
    const std::string_view target = std::string_view(request.path).substr(ChannelsPath.size());
    // For "abc/17", the channel is "abc" and the cursor 17. Without a slash there is no cursor.
    const std::size_t slash = target.find('/');
    const auto cursor =
        slash == std::string_view::npos ? std::nullopt : VEXA::NumberIn<std::int64_t>(target.substr(slash + 1));
    if (!cursor || *cursor < 0)
        return TextReply(404, "There is no such channel");
    const auto news = subscribeKey.empty() || request.Header("Subscribe-Key") == subscribeKey
                          ? cups.News(std::string(target.substr(0, slash)), request.Header("Authorization"), *cursor)
                          : std::nullopt;
    return news ? TextReply(200, *news) : TextReply(403, "This channel is for its readers alone");
}

} // namespace Quarrow::Local
