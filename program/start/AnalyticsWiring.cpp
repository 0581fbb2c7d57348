/*
 * Gives analytics the player's present state once, and then keeps it current through events. The
 * views report what the player enters and leaves, and the profile reports its changes. The
 * handlers hold a plain reference to the analytics manager, which is also the owner of the
 * subscriptions.
 */
#include "program/start/AnalyticsWiring.h"

#include "analytics/AnalyticsManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "config/ThemeName.h"

namespace Quarrow::Vexa {
namespace {

// Each part of the profile can be absent, and then analytics keeps what it has. The theme is
// stored as an id and named by the active configuration, which must be loaded by now.
void ReportPlayer(AnalyticsManager& analytics, const Profile::Player& player) {
    if (player.basicInfo) {
        analytics.SetGamerId(player.basicInfo->gamerId);
        analytics.SetGamerName(player.basicInfo->name);
        analytics.SetGamerState(player.basicInfo->banState);
    }
    if (player.playerPreferences) {
        analytics.SetThemeName(Config::ThemeName(ConfigManager::Active(), player.playerPreferences->selectedTheme));
        analytics.SetAvatarId(player.playerPreferences->selectedAvatar);
        analytics.SetPreferences(*player.playerPreferences);
    }
    if (player.location)
        analytics.SetLocationType(player.location->locationType);
    if (player.zentideInfo)
        analytics.SetZentideInfo(*player.zentideInfo);
}

void FollowViews(AnalyticsManager& analytics, UIManager& uiManager) {
    // The first screen has none before it, so there may be nothing to leave.
    uiManager.OnScreenChange.Add(&analytics, [&analytics](Ref<IView> from, Ref<IView> to) {
        if (from)
            analytics.SendScreenLeave(from.Get());
        analytics.SendScreenEnter(to.Get());
    });
    // Here the entering is sent before the leaving. A view of the screen layer counts as a screen,
    // others as secondary views on the given screen: when a popup gives way to a screen, the
    // screen's enter is sent first, then the popup's leave.
    uiManager.OnSecondaryViewChange.Add(&analytics, [&analytics](Ref<IView> from, Ref<IView> to, Ref<IView> screen) {
        if (to && to->Layer() == ViewLayer::Screen)
            analytics.SendScreenEnter(to.Get());
        else if (to)
            analytics.SendSecondaryViewEnter(*to, screen.Get());
        if (from && from->Layer() == ViewLayer::Screen)
            analytics.SendScreenLeave(from.Get());
        else if (from)
            analytics.SendSecondaryViewLeave(*from, screen.Get());
    });
}

void FollowProfile(AnalyticsManager& analytics, ProfileManager& profile) {
    profile.OnAnalyticsInfoUpdated.Add(&analytics, [&analytics](const auto& previous, const auto& current) {
        analytics.SetAnalyticsInfo(previous, current);
    });
    // This handler and the next two read their part of the profile without a test, so the profile
    // must have set it before it raises the event.
    profile.OnBasicInfoUpdated.Add(
        &analytics, [&analytics] { analytics.SetGamerState(ProfileManager::Player()->basicInfo->banState); });
    profile.OnZentideInfoUpdated.Add(
        &analytics, [&analytics] { analytics.SetZentideInfo(*ProfileManager::Player()->zentideInfo); });
    profile.OnLocationUpdated.Add(
        &analytics, [&analytics] { analytics.SetLocationType(ProfileManager::Player()->location->locationType); });
}

} // namespace

// The profile must have a player by the time of this call, because it is dereferenced at once.
void WireAnalytics(AnalyticsManager& analytics, UIManager& uiManager) {
    ReportPlayer(analytics, *ProfileManager::Player());
    analytics.SetAppVersion(AppInfo::Version());
    analytics.SetBuildNumber(AppInfo::BuildNumber());
    FollowViews(analytics, uiManager);
    FollowProfile(analytics, ProfileManager::Instance());
}

} // namespace Quarrow::Vexa
