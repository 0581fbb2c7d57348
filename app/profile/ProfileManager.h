// Holds the player's profile, and merges into it the changes that come with every answer of the server.
#pragma once

#include "app/core/Singleton.h"
#include "protocol/profile.h"

#include <optional>

namespace Quarrow::Vexa {

class ProfileManager : public Singleton<ProfileManager> {
public:
    // In the order of a merge. Each comes when its part has been replaced, changed or not, and the later ones not yet.
    Event<> OnBasicInfoUpdated;
    /// The previous part, none at first, and the current one.
    Event<const std::optional<Profile::AnalyticsInfo>&, const Profile::AnalyticsInfo&> OnAnalyticsInfoUpdated;
    Event<> OnInboxMessagesUpdated, OnLocationUpdated, OnZentideInfoUpdated;
    /// After every merge, an empty one too.
    Event<> OnPlayerUpdated;

    /// Null before the first merge. Merges replace its parts: keep no pointer into it from one frame to the next.
    static Profile::Player* Player();

    /// Each part that the change has replaces the held one whole. Currencies, boosters, campaign claims and
    /// leaderboards are not kept. A listener that throws is logged, and the merge goes on.
    void ApplyUpdate(Profile::Player newPlayer);

private:
    std::optional<Profile::Player> player;
};

} // namespace Quarrow::Vexa
