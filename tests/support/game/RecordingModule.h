// An analytics module that records its reports, each as its name and its arguments with "|" between them.
#pragma once

#include "analytics/AnalyticsManager.h"

#include <sstream>

namespace Quarrow::Testing {

/// It ignores the reports that no test looks at.
class RecordingModule : public Analytics::IAnalyticsModule {
    using Str = const std::string&;

public:
    explicit RecordingModule(bool isThirdParty = false) : isThirdParty(isThirdParty) {}

    /// The manager owns the module.
    static RecordingModule& AddTo(Vexa::AnalyticsManager& manager) {
        // Ownership goes to the manager, so the module is asked back by its type. The reference is
        // good only as long as the manager keeps the module.
        manager.AddModule(std::make_unique<RecordingModule>());
        return *manager.GetAnalyticsModule<RecordingModule>();
    }
    /// The reports since the last call.
    std::vector<std::string> Take() { return std::exchange(reports, {}); }

    bool IsThirdParty() const override { return isThirdParty; }
    // An empty id is noted as "InstanceId|", which a test can tell from "ClearInstanceId".
    void SetInstanceId(Str id) override { Note("InstanceId", id); }
    void ClearInstanceId() override { Note("ClearInstanceId"); }
    void SetZentideId(Str id) override { Note("ZentideId", id); }
    void ClearZentideId() override { Note("ClearZentideId"); }
    // Type and record become one text and so one argument. A "|" inside it isn't escaped.
    void LogEvent(VEXA::RecordToWrite event) override { Note("Event", VEXA::ToString(event.type, event.record)); }
    void SendZentidePause(int remaining, float seconds, const Analytics::ZentideStaticAnalyticsInfo& statics,
                          Analytics::ZentideDynamicAnalyticsInfo dynamics) override {
        // Keeps one value each of the statics and the dynamics. With 40 remaining, 12.5 seconds,
        // 80 participants and a score of 300, it reads "ZentidePause|40|12.5|80|300".
        Note("ZentidePause", remaining, seconds, statics.initialParticipants, dynamics.score);
    }
    void SendZentideWinPosition(int position) override { Note("ZentideWinPosition", position); }
    // The two unnamed texts are dropped; the latest screen of the history stands for where the
    // player came from.
    void SendScreenEnter(Str name, Str, Str, const Analytics::AnalyticsNavigationHistory& history) override {
        Note("ScreenEnter", name, history.GetMostRecentScreen());
    }
    // The stream writes six significant digits, so a third of a second reads 0.333333 and 2.0
    // reads 2. Compare with that text and not with the exact number.
    void SendScreenLeave(Str name, double seconds) override { Note("ScreenLeave", name, seconds); }
    void SendOverlayEnter(Str name, Str details) override { Note("OverlayEnter", name, details); }
    void SendOverlayLeave(Str name, Str details, double time) override { Note("OverlayLeave", name, details, time); }
    void SendPopupEnter(Str name, Str details) override { Note("PopupEnter", name, details); }
    void SendPopupLeave(Str name, Str details, double time) override { Note("PopupLeave", name, details, time); }
    void SendAlertEnter(Str name, Str details) override { Note("AlertEnter", name, details); }
    void SendAlertLeave(Str name, Str details, double time) override { Note("AlertLeave", name, details, time); }
    void SendContentView(Str category, Str id, Str trigger, const std::optional<std::string>& type) override {
        // A view without a type gets "-", so that the report keeps its four arguments.
        Note("ContentView", category, id, trigger, type.value_or("-"));
    }
    void SendAppBackground(Str screen) override { Note("AppBackground", screen); }
    void SendAppForeground(Str screen) override { Note("AppForeground", screen); }
    void SendNetworkError(Str url, Str reason, Str details) override { Note("NetworkError", url, reason, details); }
    void SendZtPreLobbyPopupError(Str details) override { Note("ZtPreLobbyPopupError", details); }
    void SendZtLobbyPopupError(Str details) override { Note("ZtLobbyPopupError", details); }
    void SendZtMiniGamePopupError(Str details) override { Note("ZtMiniGamePopupError", details); }
    void SendZentideLegalAccept() override { Note("ZentideLegalAccept"); }
    void SendZentideLegalDecline() override { Note("ZentideLegalDecline"); }
    void SendVantorMiniGamePopupError(Str details) override { Note("VantorMiniGamePopupError", details); }
    void SendClientError(Str reason, Str details) override { Note("ClientError", reason, details); }

private:
    // The fold runs from left to right and puts a bar before each argument, so an empty text still
    // leaves its bar. Without arguments the fold does nothing, and the report is the bare name.
    // Whatever is passed needs a stream operator.
    void Note(std::string_view name, const auto&... arguments) {
        std::ostringstream report;
        report << name;
        ((report << '|' << arguments), ...);
        reports.push_back(report.str());
    }

    bool isThirdParty;
    // In the order of arrival; Take hands them over and leaves the list empty.
    std::vector<std::string> reports;
};

} // namespace Quarrow::Testing
