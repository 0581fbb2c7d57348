// Holds the player's profile, and merges into it the changes that come with every answer of the server.
#pragma once

#include "app/core/Singleton.h"
#include "protocol/profile.h"

#include <optional>

namespace Quarrow::Vexa {

class ProfileManager : public Singleton<ProfileManager> {
public:
    // A merge raises these in this order, each one as soon as its part of the profile has been replaced, even by an
    // equal one. The parts of the later events are still the old ones then.
    Event<> OnBasicInfoUpdated;
    /// Tells the previous part, which is empty at first, and the current one.
    Event<const std::optional<Profile::AnalyticsInfo>&, const Profile::AnalyticsInfo&> OnAnalyticsInfoUpdated;
    Event<> OnInboxMessagesUpdated, OnLocationUpdated, OnZentideInfoUpdated;
    /// Raised after every merge, even an empty one.
    Event<> OnPlayerUpdated;

    /// Null before the first merge. Merges replace its parts: keep no pointer into it from one frame to the next.
    static Profile::Player* Player();

    /// Merges a change into the profile: each part that it contains replaces the old part as a whole. Currencies,
    /// boosters, campaign claims and leaderboards are not kept. If a listener throws, the error is logged and the merge
    /// goes on.
    void ApplyUpdate(Profile::Player newPlayer);

private:
    std::optional<Profile::Player> player;
};

} // namespace Quarrow::Vexa
