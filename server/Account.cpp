#include "server/Account.h"

#include "base/Exception.h"
#include "protocol/Encodings.h"
#include "server/Secrets.h"

#include <nlohmann/json.hpp>

namespace Quarrow::Local {

namespace {

constexpr std::size_t mostResults = 256;
constexpr std::int64_t secondsPerDay = 86'400;

void CheckParts(const Profile::Player& profile) {
    if (!profile.basicInfo || !profile.playerPreferences || !profile.analyticsInfo || !profile.rateUsConfig
        || !profile.location || !profile.zentideInfo)
        throw Exception("The profile lacks a part");
}

Profile::PlayerPreferences FirstPreferences(const Config::Data& config) {
    Profile::PlayerPreferences preferences;
    preferences.enabledMusic = preferences.enabledSound = preferences.enabledHaptics = true;
    preferences.enabledNotifications = true; // for reminders of tournaments the game asks first
    preferences.touchSensitivity = 3;
    preferences.selectedTheme = config.settings->fallbackThemeId;
    preferences.selectedAvatar = config.avatars.empty() ? "" : config.avatars.begin()->first;
    return preferences;
}

} // namespace

void Account::Add(SoloResult result) {
    soloResults.push_back(std::move(result));
    if (soloResults.size() <= mostResults)
        return;
    const auto isBeaten = [this](const SoloResult& one) {
        return std::ranges::any_of(soloResults, [&](const SoloResult& other) {
            return other.time / secondsPerDay == one.time / secondsPerDay
                   && (other.score > one.score || (other.score == one.score && &other < &one));
        });
    };
    const auto beaten = std::ranges::find_if(soloResults, isBeaten);
    soloResults.erase(beaten == soloResults.end() ? soloResults.begin() : beaten);
}

Account NewAccount(const Config::Data& config, Config::DateTimeUTC now) {
    const std::string city = config.settings->playerDefaultCityId;
    Profile::Player profile;
    profile.basicInfo = Profile::BasicInfo(RandomHex(8), NoName, now, 1, 1, Profile::BanState::NonBanned, city);
    profile.basicInfo->created = now;
    profile.playerPreferences = FirstPreferences(config);
    profile.analyticsInfo.emplace();
    profile.analyticsInfo->soloGameCount = profile.analyticsInfo->vantorGameCount = 0;
    profile.analyticsInfo->zentideGameCount = 0;
    profile.inboxMessages.Renew();
    profile.testBuckets.Renew();
    profile.rateUsConfig.emplace().rateUsChecks.Renew();
    profile.location = Profile::Location("", "", city, city, Profile::LocationType::IP);
    profile.zentideInfo =
        Profile::ZentideInfo(config.regionSettings->defaultZentideRegionId, "World", true, true, true, "");
    return {std::move(profile), {}};
}

std::string ToJson(const Account& account) {
    CheckParts(account.profile);
    nlohmann::json results = nlohmann::json::array();
    for (const SoloResult& result : account.soloResults)
        results.push_back(
            {{"gameId", result.gameId}, {"score", result.score}, {"level", result.level}, {"time", result.time}});
    return nlohmann::json{{"profile", VEXA::Encode(VEXA::Encoding::Json, account.profile)}, {"soloResults", results}}
        .dump();
}

Account AccountFromJson(std::string_view text) {
    const nlohmann::json json = nlohmann::json::parse(text);
    Account account{VEXA::Decode<Profile::Player>(VEXA::Encoding::Json, json.at("profile").get<std::string>()), {}};
    CheckParts(account.profile);
    for (const nlohmann::json& result : json.at("soloResults"))
        account.soloResults.push_back({result.at("gameId"), result.at("score"), result.at("level"), result.at("time")});
    return account;
}

} // namespace Quarrow::Local
