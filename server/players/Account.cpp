/*
 * Fills in the profile of a new player, and derives from a profile which leaderboards its player
 * shares. NewAccount sets all six parts that Accounts requires before it stores a profile.
 * Account::Whereabouts reads the place out of them, and PlaceIn turns that into a text for one
 * view.
 */
#include "server/players/Account.h"

#include "server/Secrets.h"

namespace Quarrow::Local {

namespace {

Profile::PlayerPreferences FirstPreferences(const Config::Data& config, std::size_t earlierPlayers) {
    Profile::PlayerPreferences preferences;
    preferences.enabledMusic = preferences.enabledSound = preferences.enabledHaptics = true;
    preferences.enabledNotifications = true; // for reminders of tournaments the game asks first
    preferences.touchSensitivity = 3;
    preferences.selectedTheme = config.settings->fallbackThemeId;
    // The check also keeps the remainder from dividing by zero. With 5 avatars and 7 earlier
    // players, the new one gets the avatar at index 2.
    if (const auto& avatars = config.avatars; !avatars.empty())
        preferences.selectedAvatar = avatars.begin()[earlierPlayers % avatars.size()].first;
    return preferences;
}

} // namespace

std::string Whereabouts::PlaceIn(Config::LeaderboardViewType view) const {
    using View = Config::LeaderboardViewType;
    // The kind in front keeps places of different views apart: a country and a state both called
    // Georgia give different texts. An empty name gives an empty text, without the kind.
    const auto place = [](const char* kind, const std::string& name) { return name.empty() ? "" : kind + name; };
    switch (view) {
    case View::Region:
        return place("region ", region);
    case View::Country:
        return place("country ", country);
    case View::State:
        return place("state ", state);
    case View::City:
    case View::County:
        return place("city ", city);
    default:
        return "";
    }
}

Whereabouts Account::Whereabouts() const {
    // The location must be there, as nothing checks it here. The city for the leaderboards comes
    // from locId, not from the city field that the player's card shows.
    const Profile::Location& location = *profile.location;
    return {profile.basicInfo->banState == Profile::BanState::Banned, profile.zentideInfo->regionId, location.country,
            location.state, location.locId};
}

Account NewAccount(const Config::Data& config, Config::DateTimeUTC now, std::size_t earlierPlayers) {
    const std::string city = config.settings->playerDefaultCityId;
    Profile::Player profile;
    profile.basicInfo = Profile::BasicInfo(RandomHex(8), NoName, now, 1, 1, Profile::BanState::NonBanned, city);
    profile.basicInfo->created = now;
    profile.playerPreferences = FirstPreferences(config, earlierPlayers);
    profile.analyticsInfo.emplace();
    profile.analyticsInfo->soloGameCount = profile.analyticsInfo->vantorGameCount = 0;
    profile.analyticsInfo->zentideGameCount = 0;
    profile.inboxMessages.Renew();
    profile.testBuckets.Renew();
    profile.rateUsConfig.emplace().rateUsChecks.Renew();
    profile.location = Profile::Location("", "", city, city, Profile::LocationType::IP);
    profile.zentideInfo =
        Profile::ZentideInfo(config.regionSettings->defaultZentideRegionId, "World", true, true, true, "");
    return {std::move(profile)};
}

} // namespace Quarrow::Local
