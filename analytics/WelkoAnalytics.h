// The analytics module that reports to the collector, as one event after the other.
#pragma once

#include "analytics/AnalyticsUtils.h"
#include "analytics/IAnalyticsModule.h"
#include "analytics/WelkoManager.h"
#include "protocol/analytics_events.h"
#include "protocol/analytics_events_launch.h"

namespace Quarrow::Vexa {

namespace Events = VEXA::Analytics::Events;

/// There are two streams of events. The launch stream follows one start of the game until the player is signed in. The
/// main stream tells everything else, but nothing before the player's id is known.
class WelkoAnalytics : public Analytics::IAnalyticsModule {
    using Str = const std::string&;
    using Season = const Analytics::VantorSeasonAnalyticsInfo&;

public:
    // The setters and LogEvent use the manager without a check, so it must not be null.
    explicit WelkoAnalytics(Ref<WelkoManager> welkoManager) : welkoManager(std::move(welkoManager)) {}

    bool IsThirdParty() const override { return false; }
    // Starts the manager's uploads and opens the launch stream. Launch events sent earlier are
    // dropped.
    void Initialize() override;

    // These change what all later events tell.
    void SetAppVersion(Str appVersion) override { welkoManager->av = appVersion; }
    void SetBuildNumber(Str buildNumber) override { welkoManager->bn = buildNumber; }
    // This opens the main stream, because LogEvent passes the id on as the event's uid and the
    // manager refuses an empty one.
    void SetGamerId(Str gamerId) override { welkoManager->uid = gamerId; }
    void SetGamerName(Str gamerName) override { welkoManager->pn = gamerName; }
    void SetGamerState(Profile::BanState state) override;
    void SetInstanceId(Str instanceId) override { welkoManager->iid = instanceId; }
    // An absent text is left out of the event altogether, whereas a text that is present is
    // written with its key.
    void ClearInstanceId() override { welkoManager->iid = VEXA::absent; }
    void SetVantorId(Str vantorId) override { welkoManager->vantorId = vantorId; }
    void ClearVantorId() override { welkoManager->vantorId = VEXA::absent; }
    void SetZentideId(Str zentideId) override { welkoManager->zentideId = zentideId; }
    void ClearZentideId() override { welkoManager->zentideId = VEXA::absent; }
    void SetAnalyticsInfo(const OptionalInfo& analyticsInfo) override;
    // The collector is told the current state with each event, so the previous info isn't needed.
    // It serves modules that look for changes, such as SingularAnalytics.
    void SetAnalyticsInfo(const OptionalInfo&, const OptionalInfo& current) override { SetAnalyticsInfo(current); }
    // SetAnalyticsInfo also comes here when it gets no info.
    void ClearAnalyticsInfo() override;
    void SetPreferences(const Profile::PlayerPreferences& preferences) override;
    void SetLocationType(Profile::LocationType type) override;
    void SetThemeName(Str themeName) override { welkoManager->theme = themeName; }
    void SetAvatarId(Str avatarId) override { welkoManager->avatar = avatarId; }
    void SetZentideInfo(const Profile::ZentideInfo& info) override;

    // For the main stream. The record is turned into text before this returns, so the caller may
    // keep it on the stack.
    void LogEvent(VEXA::RecordToWrite newEvent) override;

    // Games
    void SendZentideGameStart(Season season) override { SendSeason<Events::GAMEZtStart>(season); }
    void SendZentidePause(int remainingParticipants, float screentime,
                          const Analytics::ZentideStaticAnalyticsInfo& statics,
                          Analytics::ZentideDynamicAnalyticsInfo dynamics) override;
    void SendVantorSeasonChange(Season season) override { SendSeason<Events::GAMEEventChange>(season); }
    void SendVantorGameStart(Season season) override { SendSeason<Events::GAMEVantorStart>(season); }
    void SendSoloGameStart(Season season) override { SendSeason<Events::GAMESoloStart>(season); }

    // Views
    void SendScreenEnter(Str name, Str details, Str, const Analytics::AnalyticsNavigationHistory&) override {
        // The third text and the navigation history are not passed on.
        SendEnter<Events::APPScreenView>(name, details);
    }
    // A screen has no details to give on leaving, hence the empty text.
    void SendScreenLeave(Str name, double time) override { SendLeave<Events::APPScreenViewLeave>(name, "", time); }
    void SendOverlayEnter(Str name, Str details) override { SendEnter<Events::APPOverlayView>(name, details); }
    void SendOverlayLeave(Str name, Str details, double time) override {
        SendLeave<Events::APPOverlayViewLeave>(name, details, time);
    }
    void SendPopupEnter(Str name, Str details) override { SendEnter<Events::APPPopupView>(name, details); }
    void SendPopupLeave(Str name, Str details, double time) override {
        SendLeave<Events::APPPopupViewLeave>(name, details, time);
    }
    void SendAlertEnter(Str name, Str details) override { SendEnter<Events::APPAlertView>(name, details); }
    void SendAlertLeave(Str name, Str details, double time) override {
        SendLeave<Events::APPAlertViewLeave>(name, details, time);
    }
    // Without a type, the record's field is left as it was constructed.
    void SendContentView(Str category, Str id, Str trigger, const std::optional<std::string>& type) override;
    // The screen's name travels in the details field, here and for the return to the foreground.
    void SendAppBackground(Str screenName) override { SendDetails<Events::APPBackground>(screenName); }
    void SendAppForeground(Str screenName) override { SendDetails<Events::APPForeground>(screenName); }

    // Errors
    void SendZtPreLobbyPopupError(Str details) override { SendDetails<Events::GAMEZtPreLobbyPopupError>(details); }
    // The record's type alone tells which popup failed. The details are passed on as they come.
    void SendZtLobbyPopupError(Str details) override { SendDetails<Events::GAMEZtLobbyPopupError>(details); }
    void SendZtMiniGamePopupError(Str details) override { SendDetails<Events::GAMEZtMiniGamePopupError>(details); }
    void SendVantorPreLobbyPopupError(Str details) override {
        SendDetails<Events::GAMEVantorPreLobbyPopupError>(details);
    }
    void SendVantorLobbyPopupError(Str details) override { SendDetails<Events::GAMEVantorLobbyPopupError>(details); }
    void SendVantorMiniGamePopupError(Str details) override {
        SendDetails<Events::GAMEVantorMiniGamePopupError>(details);
    }
    // These two go to both streams.
    void SendNetworkError(Str url, Str reason, Str details) override;
    // Each stream has record types of its own, so an error is built twice. The launch copy is
    // dropped once the player is signed in.
    void SendClientError(Str reason, Str details) override;

    // The launch stream
    void SendFreshInstall() override { SendLaunch(Events::Launch::AppFreshInstall()); }
    // Like the other launch events, this one has an effect only between Initialize and
    // SendAppLaunchAuthSuccess.
    void SendAppLaunchAuthSetup() override { SendLaunch(Events::Launch::AppAuthSetup()); }
    void SendAppLaunchAuthRequest() override { SendLaunch(Events::Launch::AppAuthRequest()); }
    /// The last event of that stream.
    void SendAppLaunchAuthSuccess() override;

    // The player's choices
    void SendOnBoardingGetNotified() override { Send(Events::APPOnBoardingGetNotified()); }
    // Events like this have no values of their own. The record's type says what was chosen, and
    // the manager adds player, device and settings.
    void SendOnBoardingClose() override { Send(Events::APPOnBoardingClose()); }
    void SendAskNotificationDecideLater() override { Send(Events::APPAskNotificationDecideLater()); }
    void SendAskNotificationGetNotified() override { Send(Events::APPAskNotificationGetNotified()); }
    void SendIosNotificationPermissionGranted() override { Send(Events::APPIosNotificationPermissionGranted()); }
    void SendIosNotificationPermissionDenied() override { Send(Events::APPIosNotificationPermissionDenied()); }
    void SendTurnOnNotificationEnable() override { Send(Events::APPTurnOnNotificationEnable()); }
    void SendTurnOnNotificationGoToSettings() override { Send(Events::APPTurnOnNotificationGotoSettings()); }
    void SendTurnOnNotificationClose() override { Send(Events::APPTurnOnNotificationClose()); }
    void SendTurnOnNotificationReturnFromSettings() override {
        Send(Events::APPTurnOnNotificationReturnFromSettings());
    }
    void SendSystemNotificationsOn() override { Send(Events::APPSystemNotificationsOn()); }
    void SendSystemNotificationsOff() override { Send(Events::APPSystemNotificationsOff()); }
    void SendInboxPrizeClaim(const Profile::InboxMessage& message) override;
    void SendZentideLegalAccept() override { Send(Events::GAMEZtAcceptTerms()); }
    void SendZentideLegalDecline() override { Send(Events::GAMEZtDeclineTerms()); }
    // Pass an empty id for a share that doesn't come from the inbox.
    void SendShare(Str details, Str id) override;
    // The player's choice must be stored in the BundleManager's consent before this call, because
    // the setting is read from there and not derived from the event's type.
    void SendAutoUpdateOn(Str source) override { SendDownloadChoice<Events::APPAutoUpdateOn>(source); }
    void SendAutoUpdateOff(Str source) override { SendDownloadChoice<Events::APPAutoUpdateOff>(source); }
    void SendUpdateAccept(Str dlcRequester) override { SendDownloadChoice<Events::APPUpdateAccept>(dlcRequester); }
    void SendUpdateDecline(Str dlcRequester) override { SendDownloadChoice<Events::APPUpdateDecline>(dlcRequester); }

private:
    // Record::Type tells the serializer how to read the bare pointer beside it, so the two must
    // belong together. The pointer is needed only during the call.
    template <class Record>
    void Send(const Record& record) {
        LogEvent({Record::Type, &record});
    }
    template <class Record>
    void SendDetails(Str details) {
        Record record;
        record.details = details;
        Send(record);
    }
    template <class Record>
    void SendEnter(Str name, Str details) {
        Record record;
        record.name = name;
        record.details = details;
        Send(record);
    }
    // Serves records with and without a details field, so that all kinds of views can share it.
    template <class Record>
    void SendLeave(Str name, Str details, double time) {
        Record record;
        record.name = name;
        // This is decided at compile time for each record type. Where the field is missing, the
        // assignment isn't compiled and the details are silently left out.
        if constexpr (requires { record.details; })
            record.details = details;
        record.finalscreentime = AnalyticsUtils::ToHundredths(time);
        Send(record);
    }
    // A season info that was built without a season, or outside the main phase, still gives an
    // event, with an empty id and both times 0.
    template <class Record>
    void SendSeason(Season season) {
        Record record;
        record.rseasonid = season.AnalyticsId();
        record.rstartts = season.StartTimestamp();
        record.rexpirationts = season.ExpirationTimestamp();
        // Only some of the season records have this field. The season info knows no points, so 0
        // is sent.
        if constexpr (requires { record.rpoints; })
            record.rpoints = 0;
        Send(record);
    }
    /// All later events tell whether content is downloaded automatically.
    template <class Record>
    void SendDownloadChoice(Str details) {
        // This comes first so that the event about the choice already tells the new setting.
        NoteAutomaticDownload();
        SendDetails<Record>(details);
    }
    template <class Record>
    void SendLaunch(const Record& record) {
        // The uid is that of this start and not the player's, so these events can be logged before
        // anyone is signed in.
        if (enabled)
            LogEvent({Record::Type, &record}, "com.quarrow.vexa.launch", appLaunchUid);
    }

    // The schema id and the uid together decide which stream the event belongs to.
    void LogEvent(VEXA::RecordToWrite record, Str schemaAppId, Str uidValue);
    void NoteAutomaticDownload();

    Ref<WelkoManager> welkoManager;
    // Made anew by Initialize. It ties together the launch events of one start.
    std::string appLaunchUid;
    bool enabled = false; // whether the launch stream goes on
};

} // namespace Quarrow::Vexa
