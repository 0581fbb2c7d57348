// The entry point of analytics. It keeps the context of the play session and passes every report to all modules.
#pragma once

#include "analytics/IAnalyticsModule.h"
#include "app/core/BaseManager.h"

#include <map>

namespace Quarrow::Runtime {
struct LogLine;
}

namespace Quarrow::Vexa {

class AppManager;
class IView;
class WelkoManager;
struct ZentEventInfo;

enum class AnalyticsContentCategory { Leaderboard, HomeVideo };
enum class AnalyticsContentTrigger { Undefined, Automatic, Manual };
enum class AnalyticsContentType { None, Local, Region };

struct AnalyticsManagerData : ManagerData {
    bool enabled = false;
    Ref<WelkoManager> welko{}; // without one, nothing goes to the collector
};

/// Only the main thread may use it. Errors and exceptions in the runtime's log are reported automatically, but one that
/// repeats itself only once a second.
class AnalyticsManager : public BaseManager<AnalyticsManagerData> {
    using Module = Quarrow::Analytics::IAnalyticsModule;
    using OptionalInfo = Module::OptionalInfo;
    using Season = const VantorSeasonAnalyticsInfo&;
    using Str = const std::string&;

public:
    void Initialize(const AnalyticsManagerData& settings) override;
    void SubscribeToApplicationPause(AppManager& appManager);
    /// Removes all modules, and accepts no new ones.
    void DisableAnalytics();

    /// Initialises the module, which gets every report from now on. Call this after Initialize. The module is dropped
    /// if analytics is disabled, or if it is a third party's and the player has refused to share data.
    void AddModule(std::unique_ptr<Module> module);
    /// The first module of this class, or null.
    template <std::derived_from<Module> T>
    T* GetAnalyticsModule() const {
        for (const auto& module : modules)
            if (T* found = dynamic_cast<T*>(module.get()))
                return found;
        return nullptr;
    }

    // The ids of the current game. They are empty while there is none.
    const std::string& InstanceId() const { return instanceId; }
    const std::string& VantorId() const { return vantorId; }
    const std::string& ZentideId() const { return zentideId; }
    void SetInstanceId(Str id);
    void SetVantorId(Str id);
    void SetZentideId(Str id);
    void ClearInstanceId();
    void ClearVantorId();
    void ClearZentideId();

    /// Sets a new instance id and the tournament's id; TearDownZentide clears both.
    void SetupZentide(const ZentEventInfo& eventInfo);
    /// Starts the time that SendZentidePause reports.
    void SetupZentideMinigame(const ZentideStaticAnalyticsInfo& statics);
    void SendZentidePause(int remainingParticipants, const ZentideDynamicAnalyticsInfo& dynamics);
    void TearDownZentide();

    // A leave reports the time since the last leave of any view. The pointers may be null.
    void SendScreenEnter(const IView* screen);
    void SendScreenLeave(const IView* screen);
    void SendSecondaryViewEnter(const IView& secondaryView, const IView* currentScreen);
    void SendSecondaryViewLeave(const IView& secondaryView, const IView* currentScreen);
    void SendAppBackground() { Tell(&Module::SendAppBackground, analyticsHistory.GetMostRecentScreen()); }
    void SendAppForeground() { Tell(&Module::SendAppForeground, analyticsHistory.GetMostRecentScreen()); }

    /// The trigger of the next content view that doesn't name one. Every content view resets it.
    AnalyticsContentTrigger ContentTrigger() const { return contentTrigger; }
    void SetContentTrigger(AnalyticsContentTrigger trigger) { contentTrigger = trigger; }
    void SendContentView(AnalyticsContentCategory category, Str contentId);
    void SendContentView(AnalyticsContentCategory category, Str contentId, AnalyticsContentTrigger trigger,
                         std::optional<AnalyticsContentType> type = {});

    template <VEXA::IsRecord T>
    void LogEvent(const T& analyticsEvent) {
        Tell(&Module::LogEvent, VEXA::RecordToWrite{T::Type, &analyticsEvent});
    }

    // The following functions pass their arguments to the modules unchanged.

    // The context of all reports
    void SetAppVersion(Str appVersion) { Tell(&Module::SetAppVersion, appVersion); }
    void SetBuildNumber(Str buildNumber) { Tell(&Module::SetBuildNumber, buildNumber); }
    void SetGamerId(Str gamerId) { Tell(&Module::SetGamerId, gamerId); }
    void SetGamerName(Str gamerName) { Tell(&Module::SetGamerName, gamerName); }
    void SetGamerState(Profile::BanState state) { Tell(&Module::SetGamerState, state); }
    void SetAnalyticsInfo(const OptionalInfo& analyticsInfo);
    void SetAnalyticsInfo(const OptionalInfo& previous, const OptionalInfo& current);
    void ClearAnalyticsInfo() { Tell(&Module::ClearAnalyticsInfo); }
    void SetPreferences(const Profile::PlayerPreferences& chosen) { Tell(&Module::SetPreferences, chosen); }
    void SetLocationType(Profile::LocationType type) { Tell(&Module::SetLocationType, type); }
    void SetThemeName(Str themeName) { Tell(&Module::SetThemeName, themeName); }
    void SetAvatarId(Str avatarId) { Tell(&Module::SetAvatarId, avatarId); }
    void SetZentideInfo(const Profile::ZentideInfo& info) { Tell(&Module::SetZentideInfo, info); }

    // Games
    void SendZentideGameStart(Season season) { Tell(&Module::SendZentideGameStart, season); }
    void SendZentideWin() { Tell(&Module::SendZentideWin); }
    void SendZentideWinPosition(int position) { Tell(&Module::SendZentideWinPosition, position); }
    void SendVantorSeasonChange(Season season) { Tell(&Module::SendVantorSeasonChange, season); }
    void SendVantorGameStart(Season season) { Tell(&Module::SendVantorGameStart, season); }
    void SendSoloGameStart(Season season) { Tell(&Module::SendSoloGameStart, season); }

    // Errors
    void SendZtPreLobbyPopupError(Str details) { Tell(&Module::SendZtPreLobbyPopupError, details); }
    void SendZtLobbyPopupError(Str details) { Tell(&Module::SendZtLobbyPopupError, details); }
    void SendZtMiniGamePopupError(Str details) { Tell(&Module::SendZtMiniGamePopupError, details); }
    void SendVantorPreLobbyPopupError(Str details) { Tell(&Module::SendVantorPreLobbyPopupError, details); }
    void SendVantorLobbyPopupError(Str details) { Tell(&Module::SendVantorLobbyPopupError, details); }
    void SendVantorMiniGamePopupError(Str details) { Tell(&Module::SendVantorMiniGamePopupError, details); }
    void SendNetworkError(Str url, Str reason, Str details) { Tell(&Module::SendNetworkError, url, reason, details); }
    void SendClientError(Str reason, Str details) { Tell(&Module::SendClientError, reason, details); }

    // The launch
    void SendPlayerStateUpdate(const Profile::Player& player) { Tell(&Module::SendPlayerStateUpdate, player); }
    void SendFreshInstall() { Tell(&Module::SendFreshInstall); }
    void SendAppLaunchAuthSetup() { Tell(&Module::SendAppLaunchAuthSetup); }
    void SendAppLaunchAuthRequest() { Tell(&Module::SendAppLaunchAuthRequest); }
    void SendAppLaunchAuthSuccess() { Tell(&Module::SendAppLaunchAuthSuccess); }

    // The player's choices
    void SendOnBoardingGetNotified() { Tell(&Module::SendOnBoardingGetNotified); }
    void SendOnBoardingClose() { Tell(&Module::SendOnBoardingClose); }
    void SendAskNotificationDecideLater() { Tell(&Module::SendAskNotificationDecideLater); }
    void SendAskNotificationGetNotified() { Tell(&Module::SendAskNotificationGetNotified); }
    void SendIosNotificationPermissionGranted() { Tell(&Module::SendIosNotificationPermissionGranted); }
    void SendIosNotificationPermissionDenied() { Tell(&Module::SendIosNotificationPermissionDenied); }
    void SendTurnOnNotificationEnable() { Tell(&Module::SendTurnOnNotificationEnable); }
    void SendTurnOnNotificationGoToSettings() { Tell(&Module::SendTurnOnNotificationGoToSettings); }
    void SendTurnOnNotificationClose() { Tell(&Module::SendTurnOnNotificationClose); }
    void SendTurnOnNotificationReturnFromSettings() { Tell(&Module::SendTurnOnNotificationReturnFromSettings); }
    void SendSystemNotificationsOn() { Tell(&Module::SendSystemNotificationsOn); }
    void SendSystemNotificationsOff() { Tell(&Module::SendSystemNotificationsOff); }
    void SendInboxPrizeClaim(const Profile::InboxMessage& message) { Tell(&Module::SendInboxPrizeClaim, message); }
    void SendZentideLegalAccept() { Tell(&Module::SendZentideLegalAccept); }
    void SendZentideLegalDecline() { Tell(&Module::SendZentideLegalDecline); }
    void SendShare(Str source, Str id) { Tell(&Module::SendShare, source, id); }
    void SendAutoUpdateOn(Str source) { Tell(&Module::SendAutoUpdateOn, source); }
    void SendAutoUpdateOff(Str source) { Tell(&Module::SendAutoUpdateOff, source); }
    void SendUpdateAccept(Str dlcRequester) { Tell(&Module::SendUpdateAccept, dlcRequester); }
    void SendUpdateDecline(Str dlcRequester) { Tell(&Module::SendUpdateDecline, dlcRequester); }

private:
    template <class... Parameters>
    void Tell(void (Module::*operation)(Parameters...), const std::type_identity_t<Parameters>&... arguments) {
        for (const auto& module : modules)
            (*module.*operation)(arguments...);
    }
    void InitializeModules();
    void ErrorLogHandler(const LogLine& line);
    /// Returns the seconds since the last call.
    double RestartViewTimer();

    std::vector<std::unique_ptr<Module>> modules;
    Quarrow::Analytics::AnalyticsNavigationHistory analyticsHistory;
    double lastViewTimestamp = 0;
    std::map<std::string, double> recentErrors; // with the time of the report
    std::string instanceId, vantorId, zentideId;
    AnalyticsContentTrigger contentTrigger = AnalyticsContentTrigger::Undefined;
    ZentideStaticAnalyticsInfo zentideStatics;
    double zentideScreentime = 0;
};

} // namespace Quarrow::Vexa
