/*
 * Keeps a table of which player holds which account at another service, with a digest in place of
 * the token. Add looks up the current holder before it writes, and Of lists what is stored.
 */
#include "server/players/AccountLinks.h"

#include "server/Secrets.h"

namespace Quarrow::Local {

bool AccountLinks::Add(const std::string& gamerId, Service service, std::string_view token, bool force) {
    const std::string digest = DigestOf(token);
    const auto holders = database.Rows<std::string>(
        "SELECT player FROM account_links WHERE service = ?1 AND account = ?2", {std::int64_t(service), digest});
    const bool isOwn = !holders.empty() && std::get<0>(holders[0]) == gamerId;
    if (!holders.empty() && !isOwn && !force)
        return false;
    // Reached when nobody holds the account, or when force takes it from another player. A player
    // who already holds it gets true without a write.
    if (!isOwn)
        database.Run("INSERT OR REPLACE INTO account_links (service, account, player) VALUES (?1, ?2, ?3)",
                     {std::int64_t(service), digest, gamerId});
    return true;
}

void AccountLinks::Remove(const std::string& gamerId, Service service, std::string_view externalId) {
    // The id is compared with the stored digest as it stands, so it must be the one that Of lists,
    // not the token.
    database.Run("DELETE FROM account_links WHERE service = ?1 AND account = ?2 AND player = ?3",
                 {std::int64_t(service), externalId, gamerId});
}

std::vector<VEXA::Protocol::Auth::LinkedAccount> AccountLinks::Of(const std::string& gamerId) const {
    std::vector<VEXA::Protocol::Auth::LinkedAccount> accounts;
    for (const auto& [service, account] : database.Rows<std::int64_t, std::string>(
             "SELECT service, account FROM account_links WHERE player = ?1 ORDER BY service", {gamerId}))
        accounts.emplace_back(Service(service), account);
    return accounts;
}

} // namespace Quarrow::Local
