// Calls with which players change their own data: name, preferences, location, and the answer to the request for a
// rating.
#include "base/ZoneCities.h"
#include "server/calls/Call.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Quarrow::Local {

using namespace Protocol;
using Profile::Player;

namespace {

/// The code points of UTF-8, each as its bytes.
std::vector<std::string> CharactersOf(std::string_view text) {
    std::vector<std::string> characters;
    for (const char byte : text) {
        if (characters.empty() || (byte & 0xC0) != 0x80)
            characters.emplace_back();
        characters.back() += byte;
    }
    return characters;
}

bool IsValidName(const std::string& name, const Config::Settings& settings) {
    constexpr std::int64_t mostBytesOfOne = 4;
    if (name.empty() || name.starts_with(' ') || name.ends_with(' ')
        || std::ssize(name) > mostBytesOfOne * settings.playerNameMaxLength)
        return false;
    const std::vector<std::string> characters = CharactersOf(name);
    const std::vector<std::string> allowed = CharactersOf(settings.playerNameAllowedCharacters);
    return std::ssize(characters) <= settings.playerNameMaxLength
           && std::ranges::all_of(characters, [&](const auto& one) { return std::ranges::count(allowed, one) > 0; });
}

void ChangeName(Call& call, const PlayerDisplayChangeRequest& request) {
    if (!IsValidName(request.display, *call.Data().settings))
        throw Refusal{ErrorReason::PlayerDisplay_ProfanityFilter, "That name isn't allowed"};
    if (call.world.accounts.IsNameTaken(request.display, *call.account))
        throw Refusal{ErrorReason::PlayerDisplay_AlreadyTaken, "That name is taken"};
    call.Edit([&](Player& player) { player.basicInfo->name = request.display; });
}

/// A theme or an avatar that isn't configured stays as it was. A refusal would cost the player a restart.
void ChangePreferences(Call& call, const PlayerPreferencesChangeRequest& request) {
    const Profile::PlayerPreferences& before = *call.Player().playerPreferences;
    Profile::PlayerPreferences chosen = *request.playerPreferences;
    if (!call.Data().themes.contains(chosen.selectedTheme))
        chosen.selectedTheme = before.selectedTheme;
    if (!call.Data().avatars.contains(chosen.selectedAvatar))
        chosen.selectedAvatar = before.selectedAvatar;
    call.Edit([&](Player& player) {
        if (chosen.selectedTheme != before.selectedTheme)
            player.analyticsInfo->hasChangedTheme = true;
        player.playerPreferences = chosen;
    });
}

/// The nearest of the cities that name a time zone, or an empty text if the system has no list of them.
std::string CityNear(const Common::GPSLocation& place) {
    const auto distance = [&](const ZoneCity& city) {
        constexpr double radian = std::numbers::pi / 180;
        const double north = city.latitude * radian, here = place.latitude * radian;
        return -std::sin(north) * std::sin(here)
               - std::cos(north) * std::cos(here) * std::cos((city.longitude - place.longitude) * radian);
    };
    const std::vector<ZoneCity> cities = ReadZoneCities();
    const auto nearest = std::ranges::min_element(cities, {}, distance);
    return nearest == cities.end() ? "" : nearest->Name();
}

/// The player moves to the nearest city. The position isn't kept.
void UpdateLocation(Call& call, const UpdateLocationRequest& request) {
    if (!(std::abs(request.location->latitude) <= 90 && std::abs(request.location->longitude) <= 180))
        return;
    call.Edit([city = CityNear(*request.location)](Player& player) {
        player.location->locationType = Profile::LocationType::GPS;
        if (!city.empty())
            player.location->city = player.location->locId = player.basicInfo->cityId = city;
    });
}

/// Whatever the answer, the count toward the next question begins anew.
void AnswerRateUs(Call& call, const RateUsHandleRequest& request) {
    call.Edit([&](Player& player) {
        Profile::RateUs& rateUs = *player.rateUsConfig;
        rateUs.hasRated |= request.payload->rate.value_or(false);
        rateUs.hasPressedDontAskAgain |= request.payload->dontRemindMe.value_or(false);
        rateUs.showRateUs = false;
        rateUs.rateUsChecks.Renew();
    });
}

ProfileFetchResponse FetchProfile(Call& call, const ProfileFetchRequest& request) {
    if (request.gamerId != call.account->GamerId())
        throw Refusal{ErrorReason::PlayerDisplay_NotFound, "A profile is for its player alone"};
    return ProfileFetchResponse(call.Player());
}

} // namespace

Endpoints PlayerCalls() {
    using namespace ProtocolConstants;
    return {{PollUrl, Acknowledge<PlayerPollRequest>},
            {PlayerDisplayChangeUrl, ChangeName},
            {PlayerPreferencesChangeUrl, ChangePreferences},
            {UpdateLocationUrl, UpdateLocation},
            {RateUsHandle, AnswerRateUs},
            {ProfileFetchRequestUrl, FetchProfile},
            {RegisterDeviceUrl, Acknowledge<RegisterDeviceRequest>},
            {ShownPopupMessageUrl, Acknowledge<ShownPopupMessageRequest>}};
}

} // namespace Quarrow::Local
