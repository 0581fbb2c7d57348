// The player's accounts at other services, in the order in which the server named them.
#pragma once

#include "app/Names.h"
#include "protocol/protocol_auth.h"

namespace Quarrow::Vexa {

using Protocol::Auth::LinkedAccount;
using Protocol::Auth::LinkedAccountType;

class LinkedAccountRegistry {
public:
    /// Adds the account, or replaces the one with the same external id.
    void UpdateLinkedAccount(const LinkedAccount& account) { registry[account.externalId] = account; }
    void RemoveLinkedAccountsAll() { registry.clear(); }

    /// The first account of this type, or null. The pointer is valid until the registry changes.
    const LinkedAccount* LinkedAccountWithType(LinkedAccountType type) const;
    /// Whether an account of this type is linked. Only game services count, so this is never true for Facebook.
    bool IsAccountLinked(LinkedAccountType type) const;
    bool IsGameCenterLinked() const { return LinkedAccountWithType(LinkedAccountType::GameCenter); }
    bool IsGooglePlayLinked() const { return LinkedAccountWithType(LinkedAccountType::GooglePlay); }

private:
    VEXA::OrderedMap<std::string, LinkedAccount> registry;
};

} // namespace Quarrow::Vexa
