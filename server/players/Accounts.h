// The players' accounts. They are stored in the database, and those in use are also kept in memory.
#pragma once

#include "protocol/protocol_leaderboard.h"
#include "server/players/Account.h"
#include "server/storage/Database.h"

#include <map>
#include <optional>
#include <unordered_map>

namespace Quarrow::Local {

/// References to accounts stay valid as long as this lives. A change that can't be written throws and has no effect.
class Accounts {
public:
    explicit Accounts(Database& database) : database(database) {}

    /// Null for an unknown device. If its account is damaged, this is reported on the standard error stream, and the
    /// device becomes unknown. The account stays in the database.
    const Account* OfDevice(std::string_view deviceToken);
    const Account* Find(const std::string& gamerId) const;
    /// What others see of the player on a leaderboard, still without position and points. Only the id is filled in if
    /// the player is unknown or the account is damaged.
    Protocol::Leaderboard::LeaderboardPositionInfo CardOf(const std::string& gamerId) const;
    std::size_t Count() const;
    /// Whether another player has this name, in capital or small letters.
    bool IsNameTaken(const std::string& name, const Account& except) const;

    const Account& Add(std::string_view deviceToken, Account account);
    /// Changes an account. Its revision goes up if the profile has changed.
    void Edit(const Account& account, const std::function<void(Account&)>& edit);
    /// The parts of the profile that a client with this revision doesn't have yet.
    Profile::Player ChangesSince(const Account& account, std::int64_t revision) const;

    /// Called in the transaction in which a player moves to another place, or is banned or readmitted.
    std::function<void(const std::string& gamerId, const Whereabouts& from, const Whereabouts& to)> onMove{};

private:
    struct Entry {
        Account account;
        std::int64_t firstRevision;                       // earlier changes are unknown
        std::map<std::int16_t, std::int64_t> changedAt{}; // the revision of each part's last change
    };

    std::optional<Account> Read(const std::string& gamerId) const;
    const Account& Keep(Account account) const;
    void Write(const Account& account);

    Database& database;
    mutable std::unordered_map<std::string, Entry> entries; // by gamer id
};

} // namespace Quarrow::Local
