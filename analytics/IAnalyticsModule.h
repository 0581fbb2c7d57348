// A receiver of analytics reports. The AnalyticsManager passes every report to each of them.
#pragma once

#include "analytics/AnalyticsNavigationHistory.h"
#include "analytics/VantorSeasonAnalyticsInfo.h"
#include "analytics/ZentideAnalyticsInfo.h"
#include "protocol/Encodings.h"
#include "protocol/profile.h"

namespace Quarrow::Analytics {

namespace Profile = VEXA::Profile;

/// A module overrides the functions for the reports that it needs. It must copy what it needs later, and must not
/// throw.
class IAnalyticsModule {
public:
    using OptionalInfo = std::optional<Profile::AnalyticsInfo>;

    virtual ~IAnalyticsModule() = default;

    /// Whether the module sends data to a third party.
    virtual bool IsThirdParty() const = 0;
    virtual void Initialize() {}

    // The context of all reports
    virtual void SetAppVersion(const std::string& /*appVersion*/) {}
    virtual void SetBuildNumber(const std::string& /*buildNumber*/) {}
    virtual void SetGamerId(const std::string& /*gamerId*/) {}
    virtual void SetGamerName(const std::string& /*gamerName*/) {}
    virtual void SetGamerState(Profile::BanState) {}
    virtual void SetInstanceId(const std::string& /*instanceId*/) {}
    virtual void ClearInstanceId() {}
    virtual void SetVantorId(const std::string& /*vantorId*/) {}
    virtual void ClearVantorId() {}
    virtual void SetZentideId(const std::string& /*zentideId*/) {}
    virtual void ClearZentideId() {}
    virtual void SetAnalyticsInfo(const OptionalInfo&) {}
    virtual void SetAnalyticsInfo(const OptionalInfo& /*previous*/, const OptionalInfo& /*current*/) {}
    virtual void ClearAnalyticsInfo() {}
    virtual void SetPreferences(const Profile::PlayerPreferences&) {}
    virtual void SetLocationType(Profile::LocationType) {}
    virtual void SetThemeName(const std::string& /*themeName*/) {}
    virtual void SetAvatarId(const std::string& /*avatarId*/) {}
    virtual void SetZentideInfo(const Profile::ZentideInfo&) {}

    // Games
    virtual void SendZentideGameStart(const VantorSeasonAnalyticsInfo&) {}
    virtual void SendZentideWin() {}
    virtual void SendZentideWinPosition(int /*position*/) {}
    virtual void SendZentidePause(int /*remainingParticipants*/, float /*screentime*/,
                                  const ZentideStaticAnalyticsInfo&, ZentideDynamicAnalyticsInfo) {}
    virtual void SendVantorSeasonChange(const VantorSeasonAnalyticsInfo&) {}
    virtual void SendVantorGameStart(const VantorSeasonAnalyticsInfo&) {}
    virtual void SendSoloGameStart(const VantorSeasonAnalyticsInfo&) {}
    virtual void LogEvent(VEXA::RecordToWrite) {}

    // Views. Times are in seconds.
    virtual void SendScreenLeave(const std::string& /*screenName*/, double /*screenTime*/) {}
    virtual void SendScreenEnter(const std::string& /*screenName*/, const std::string& /*details*/,
                                 const std::string& /*detailsTuid*/, const AnalyticsNavigationHistory&) {}
    virtual void SendOverlayLeave(const std::string& /*screenName*/, const std::string& /*details*/,
                                  double /*screenTime*/) {}
    virtual void SendOverlayEnter(const std::string& /*screenName*/, const std::string& /*details*/) {}
    virtual void SendPopupLeave(const std::string& /*screenName*/, const std::string& /*details*/,
                                double /*screenTime*/) {}
    virtual void SendPopupEnter(const std::string& /*screenName*/, const std::string& /*details*/) {}
    virtual void SendAlertLeave(const std::string& /*screenName*/, const std::string& /*details*/,
                                double /*screenTime*/) {}
    virtual void SendAlertEnter(const std::string& /*screenName*/, const std::string& /*details*/) {}
    virtual void SendContentView(const std::string& /*category*/, const std::string& /*id*/,
                                 const std::string& /*trigger*/, const std::optional<std::string>& /*type*/) {}
    virtual void SendNavigationButtonPress(const std::string& /*fromScreenName*/, const std::string& /*fromInfo*/,
                                           const std::string& /*toScreenName*/, const std::string& /*toInfo*/,
                                           const std::string& /*fromTuid*/, const std::string& /*toTuid*/) {}
    virtual void SendAppBackground(const std::string& /*screenName*/) {}
    virtual void SendAppForeground(const std::string& /*screenName*/) {}

    // Errors
    virtual void SendZtPreLobbyPopupError(const std::string& /*details*/) {}
    virtual void SendZtLobbyPopupError(const std::string& /*details*/) {}
    virtual void SendZtMiniGamePopupError(const std::string& /*details*/) {}
    virtual void SendVantorPreLobbyPopupError(const std::string& /*details*/) {}
    virtual void SendVantorLobbyPopupError(const std::string& /*details*/) {}
    virtual void SendVantorMiniGamePopupError(const std::string& /*details*/) {}
    virtual void SendNetworkError(const std::string& /*url*/, const std::string& /*reason*/,
                                  const std::string& /*details*/) {}
    virtual void SendClientError(const std::string& /*reason*/, const std::string& /*details*/) {}

    // The launch
    virtual void SendPlayerStateUpdate(const Profile::Player&) {}
    virtual void SendFreshInstall() {}
    virtual void SendAppLaunchAuthSetup() {}
    virtual void SendAppLaunchAuthRequest() {}
    virtual void SendAppLaunchAuthSuccess() {}

    // The player's choices
    virtual void SendOnBoardingGetNotified() {}
    virtual void SendOnBoardingClose() {}
    virtual void SendAskNotificationDecideLater() {}
    virtual void SendAskNotificationGetNotified() {}
    virtual void SendIosNotificationPermissionGranted() {}
    virtual void SendIosNotificationPermissionDenied() {}
    virtual void SendTurnOnNotificationEnable() {}
    virtual void SendTurnOnNotificationGoToSettings() {}
    virtual void SendTurnOnNotificationClose() {}
    virtual void SendTurnOnNotificationReturnFromSettings() {}
    virtual void SendSystemNotificationsOn() {}
    virtual void SendSystemNotificationsOff() {}
    virtual void SendInboxPrizeClaim(const Profile::InboxMessage&) {}
    virtual void SendZentideLegalAccept() {}
    virtual void SendZentideLegalDecline() {}
    virtual void SendShare(const std::string& /*details*/, const std::string& /*id*/) {}
    virtual void SendAutoUpdateOn(const std::string& /*source*/) {}
    virtual void SendAutoUpdateOff(const std::string& /*source*/) {}
    virtual void SendUpdateAccept(const std::string& /*dlcRequester*/) {}
    virtual void SendUpdateDecline(const std::string& /*dlcRequester*/) {}
};

} // namespace Quarrow::Analytics
