// Which accounts of other services belong to which players. The server can't ask those services, so it recognises an
// account by the digest of the token that the player got there, and a link opens nothing.
#pragma once

#include "protocol/protocol_auth.h"
#include "server/storage/Database.h"

namespace Quarrow::Local {

class AccountLinks {
public:
    using Service = VEXA::Protocol::Auth::LinkedAccountType;

    explicit AccountLinks(Database& database) : database(database) {}

    /// Links the account to the player, in place of the player's earlier one at the same service. Only with `force` is
    /// it taken from another player: without, this returns false and changes nothing.
    bool Add(const std::string& gamerId, Service service, std::string_view token, bool force);
    /// Does nothing unless this player has that account.
    void Remove(const std::string& gamerId, Service service, std::string_view externalId);
    std::vector<VEXA::Protocol::Auth::LinkedAccount> Of(const std::string& gamerId) const;

private:
    Database& database;
};

} // namespace Quarrow::Local
