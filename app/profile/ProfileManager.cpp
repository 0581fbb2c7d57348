/*
 * Merges a partial profile into the held one, part by part. Take moves a part over only if the
 * update has it, and its result decides whether the matching event is raised. An update with just
 * a location replaces that part, raises OnLocationUpdated and then OnPlayerUpdated, and leaves the
 * rest as it was.
 */
#include "app/profile/ProfileManager.h"

#include "backend/ConfigManager.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

namespace {

template <class Part>
bool IsThere(const std::optional<Part>& part) {
    return part.has_value();
}

template <class Container>
bool IsThere(const VEXA::Nullable<Container>& part) {
    return !part.IsAbsent();
}

/// Whether there was a part to take.
template <class Part>
bool Take(Part& held, Part& sent) {
    // This is asked before the move, since a container that was moved from need not tell it any
    // more.
    const bool isThere = IsThere(sent);
    if (isThere)
        held = std::move(sent);
    return isThere;
}

template <class Raised, class... Arguments>
void Announce(const Raised& event, const Arguments&... arguments) {
    Guarded("a listener to the profile", [&] { event(arguments...); });
}

} // namespace

Profile::Player* ProfileManager::Player() {
    auto& player = Instance().player;
    return player ? &*player : nullptr;
}

void ProfileManager::ApplyUpdate(Profile::Player newPlayer) {
    Profile::Player& held = player ? *player : player.emplace();
    if (Take(held.basicInfo, newPlayer.basicInfo))
        Announce(OnBasicInfoUpdated);
    // Take overwrites the part, so the previous one is copied first for the listeners.
    if (const auto previous = held.analyticsInfo; Take(held.analyticsInfo, newPlayer.analyticsInfo))
        Announce(OnAnalyticsInfoUpdated, previous, *held.analyticsInfo);
    // This part has no event of its own, so listeners learn of a change only through
    // OnPlayerUpdated.
    Take(held.gdprPreferences, newPlayer.gdprPreferences);
    Take(held.playerPreferences, newPlayer.playerPreferences);
    Take(held.rateUsConfig, newPlayer.rateUsConfig);
    if (Take(held.inboxMessages, newPlayer.inboxMessages))
        Announce(OnInboxMessagesUpdated);
    Take(held.pollTags, newPlayer.pollTags);
    if (Take(held.location, newPlayer.location))
        Announce(OnLocationUpdated);
    if (Take(held.zentideInfo, newPlayer.zentideInfo))
        Announce(OnZentideInfoUpdated);
    if (Take(held.testBuckets, newPlayer.testBuckets))
        ConfigManager::Instance().UpdateTestBuckets(held.testBuckets);
    Announce(OnPlayerUpdated);
}

} // namespace Quarrow::Vexa
