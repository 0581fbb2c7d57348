// The ticket with which a player claims a prize at the help desk.
#pragma once

#include "app/Names.h"

#include <string>

namespace VEXA::Profile {
struct InboxMessage;
}

namespace Quarrow::Vexa {

struct ZendeskSettings;

/// The body of the request, which is JSON. It has the device code's hash, and must not be logged.
std::string PrizeClaimTicket(const ZendeskSettings& helpDesk, const Profile::InboxMessage& message,
                             const std::string& email, const std::string& paypal);

} // namespace Quarrow::Vexa
