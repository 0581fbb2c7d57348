// The players' accounts, each in a file that is named after the digest of its device's token.
#pragma once

#include "server/Account.h"

#include <filesystem>
#include <functional>
#include <map>
#include <ranges>

namespace Quarrow::Local {

/// An account stays where it is for as long as the store lives. What can't be written throws and changes nothing.
class Accounts {
public:
    /// A damaged file is put aside under another name. One that the system doesn't hand over stays for the next start,
    /// and its device gets no account until then. The standard error stream is told of both.
    explicit Accounts(std::filesystem::path folder);

    const Account* OfDevice(std::string_view deviceToken) const;
    const Account* Find(const std::string& gamerId) const;
    auto All() const { return entries | std::views::values | std::views::transform(&Entry::account); }

    const Account& Add(std::string_view deviceToken, Account account);
    /// Raises the revision if the profile changes.
    void Edit(const Account& account, const std::function<void(Account&)>& edit);
    /// The parts that a client with this revision lacks.
    Profile::Player ChangesSince(const Account& account, std::int64_t revision) const;

private:
    struct Entry {
        Account account;
        std::filesystem::path file;
        std::int64_t firstRevision;                     // of this run: what changed before it is not known
        std::map<std::int16_t, std::int64_t> changedAt; // the revision, by the id of the part
    };

    std::filesystem::path FileOf(std::string_view deviceToken) const;
    const Account& Keep(Account account, std::filesystem::path file);
    void Load(const std::filesystem::path& file);

    std::filesystem::path folder;
    std::map<std::string, Entry> entries; // by gamer id
};

} // namespace Quarrow::Local
