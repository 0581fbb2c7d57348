// Calls for the player's inbox. A message that doesn't exist is no error, because it may have been deleted since the
// client's last update.
#include "server/calls/Call.h"

namespace Quarrow::Local {

using namespace Protocol;
using Profile::InboxMessage;

namespace {

void EditMessage(Call& call, const std::string& id, void (*edit)(InboxMessage&)) {
    call.Edit([&](Profile::Player& player) {
        for (InboxMessage& message : player.inboxMessages)
            if (message.inboxMessageId == id)
                edit(message);
    });
}

void Read(Call& call, const ReadInboxMessageRequest& request) {
    EditMessage(call, request.inboxMessageId, [](InboxMessage& message) { message.unread = false; });
}

void CompleteForm(Call& call, const CompleteInboxFormRequest& request) {
    EditMessage(call, request.inboxMessageId, [](InboxMessage& message) { message.formCompleted = true; });
}

/// Without a list, all. A message that isn't bulk-readable has to be opened.
void ReadMany(Call& call, const BulkReadInboxMessagesRequest& request) {
    const auto& ids = request.inboxMessageIds;
    call.Edit([&](Profile::Player& player) {
        for (InboxMessage& message : player.inboxMessages)
            if (message.bulkReadable && (ids.IsAbsent() || std::ranges::count(ids, message.inboxMessageId) > 0))
                message.unread = false;
    });
}

void Delete(Call& call, const DeleteInboxMessageRequest& request) {
    call.Edit([&](Profile::Player& player) {
        std::vector<InboxMessage> kept = player.inboxMessages;
        std::erase_if(kept, [&](const InboxMessage& one) { return one.inboxMessageId == request.inboxMessageId; });
        player.inboxMessages = std::move(kept); // assigned, so that an empty inbox is there to be sent
    });
}

} // namespace

Endpoints InboxCalls() {
    using namespace ProtocolConstants;
    return {{ReadInboxMessageUrl, Read},
            {BulkReadInboxMessagesUrl, ReadMany},
            {CompleteInboxFormUrl, CompleteForm},
            {DeleteInboxMessageUrl, Delete}};
}

} // namespace Quarrow::Local
