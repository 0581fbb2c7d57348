/*
 * Turns a few of the manager's reports into events for an attribution service; the constructor
 * starts the service, and Initialize then sends the first event. Progress is found by comparing
 * two states of the player's analytics info, so no milestones are remembered here. Every event
 * passes through SendSingularEvents, which checks the player's refusal each time.
 */
#include "analytics/SingularAnalytics.h"

#include "analytics/AnalyticsPreferences.h"
#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "backend/Constants.h"

#include <algorithm>
#include <span>

namespace Quarrow::Analytics {

using namespace Vexa;

namespace {

constexpr int vantorNumMatches[] = {1, 5, 10, 20}, zentideNumMatches[] = {2, 5, 10};

} // namespace

SingularAnalytics::SingularAnalytics(IAttributionService& sdk) : sdk(sdk) {
    sdk.SetApiKey(Constants::SingularApiKey());
    sdk.SetApiSecret(Constants::SingularSecret());
    sdk.SetReportsPurchases(true);
    sdk.Initialize();
}

void SingularAnalytics::Initialize() {
    SendSingularEvents("AppLaunch");
}

void SingularAnalytics::SetGamerId(const std::string& gamerId) {
    SendSingularEvents("registration", {{gamerIdKey, gamerId}});
}

void SingularAnalytics::SetAnalyticsInfo(const OptionalInfo& previous, const OptionalInfo& current) {
    using Info = Profile::AnalyticsInfo;
    // Without an earlier state, everything the player did long ago would look new.
    if (!previous || !current)
        return;
    // A missing flag counts as false, so the event is sent on a change from missing or false to
    // true, and not while it stays true.
    const auto reportFirst = [&](std::optional<bool> Info::* hasDone, const char* event) {
        if (!((*previous).*hasDone).value_or(false) && ((*current).*hasDone).value_or(false))
            SendMilestone(event);
    };
    // The count must have risen and hit a milestone exactly: 4 to 5 matches sends
    // "vantor_match_5", while 5 to 5 and 5 to 6 send nothing.
    const auto reportCount = [&](std::optional<int> Info::* count, std::span<const int> milestones, std::string event) {
        const int games = ((*current).*count).value_or(0);
        if (games > ((*previous).*count).value_or(0) && std::ranges::count(milestones, games))
            SendMilestone(event + std::to_string(games));
    };
    reportFirst(&Info::hasPlayedAgain, "vantor_played_again");
    reportCount(&Info::vantorGameCount, vantorNumMatches, "vantor_match_");
    reportFirst(&Info::hasChangedTheme, "theme_changed");
    reportFirst(&Info::hasSeenLeaderboard, "leaderboard_seen");
    reportCount(&Info::zentideGameCount, zentideNumMatches, "zentide_match_");
}

void SingularAnalytics::SendZentideGameStart(const VantorSeasonAnalyticsInfo&) {
    SendMilestone("zentide_game_start");
}

void SingularAnalytics::SendZentideWin() {
    SendMilestone("zentide_win");
}

// At most one event is sent: 25 gives only "zentide_top_25", 26 gives "zentide_top_50", and 51
// gives none.
void SingularAnalytics::SendZentideWinPosition(int position) {
    if (position <= 50)
        SendMilestone(position <= 25 ? "zentide_top_25" : "zentide_top_50");
}

// Without a player or basic info the id is sent empty, not left out.
void SingularAnalytics::SendMilestone(const std::string& name) {
    const Profile::Player* player = ProfileManager::Player();
    SendSingularEvents(name, {{gamerIdKey, player && player->basicInfo ? player->basicInfo->gamerId : ""}});
}

void SingularAnalytics::SendSingularEvents(const std::string& name, const IAttributionService::Attributes& args) {
    if (AnalyticsPreferences::GetDisableShareWithThirdParty())
        return; // the player's refusal has only come with the last sign-in
    if (args.empty())
        sdk.SendEvent(name);
    else
        sdk.SendEvent(name, args);
    // Reached only after sending, so an event held back by the refusal leaves no line in the log.
    if (Constants::showDebugOptions) {
        std::string line = name;
        for (const auto& [key, value] : args)
            line += " " + key + "=" + value;
        L::Group(ClassName, line);
    }
}

} // namespace Quarrow::Analytics
