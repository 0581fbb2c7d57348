// The players' accounts. Each is stored in a file that is named after the digest of its device's token.
#pragma once

#include "server/Account.h"

#include <filesystem>
#include <functional>
#include <map>
#include <ranges>

namespace Quarrow::Local {

/// References to accounts stay valid as long as the store lives. A change that can't be written throws and has no
/// effect.
class Accounts {
public:
    /// Loads the accounts. A damaged file is kept under another name. A file that can't be read stays for the next
    /// start, and its device gets no account until then. Both are reported on the standard error stream.
    explicit Accounts(std::filesystem::path folder);

    const Account* OfDevice(std::string_view deviceToken) const;
    const Account* Find(const std::string& gamerId) const;
    auto All() const { return entries | std::views::values | std::views::transform(&Entry::account); }

    const Account& Add(std::string_view deviceToken, Account account);
    /// Changes an account. Its revision goes up if the profile has changed.
    void Edit(const Account& account, const std::function<void(Account&)>& edit);
    /// The parts of the profile that a client with this revision doesn't have yet.
    Profile::Player ChangesSince(const Account& account, std::int64_t revision) const;

private:
    struct Entry {
        Account account;
        std::filesystem::path file;
        std::int64_t firstRevision;                     // at the start of this run; earlier changes are unknown
        std::map<std::int16_t, std::int64_t> changedAt; // the revision of each part's last change
    };

    std::filesystem::path FileOf(std::string_view deviceToken) const;
    const Account& Keep(Account account, std::filesystem::path file);
    void Load(const std::filesystem::path& file);

    std::filesystem::path folder;
    std::map<std::string, Entry> entries; // by gamer id
};

} // namespace Quarrow::Local
