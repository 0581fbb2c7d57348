/*
 * Looks up linked accounts by type with a plain search in the order of the registry, so the first
 * of several accounts of one type wins.
 */
#include "backend/auth/LinkedAccountRegistry.h"

namespace Quarrow::Vexa {

const LinkedAccount* LinkedAccountRegistry::LinkedAccountWithType(LinkedAccountType type) const {
    for (const auto& [id, account] : registry)
        if (account.linkedAccountType == type)
            return &account;
    return nullptr;
}

bool LinkedAccountRegistry::IsAccountLinked(LinkedAccountType type) const {
    const bool counts = type == LinkedAccountType::GameCenter || type == LinkedAccountType::GooglePlay;
    return counts && LinkedAccountWithType(type);
}

} // namespace Quarrow::Vexa
