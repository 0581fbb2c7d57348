/*
 * Hands each report to all modules through Tell, in the order in which they were added. Initialize
 * has to come first, because it subscribes to the log and adds the standard modules. The ids are
 * stored here as well as passed on, so the getters work without a module. Views share one timer
 * and one history: a leave reads and restarts the timer, an enter adds a name to the history, and
 * the reports of an app pause or resume take the latest name from there.
 */
#include "analytics/AnalyticsManager.h"

#include "analytics/AnalyticsPreferences.h"
#include "analytics/AnalyticsUtils.h"
#include "analytics/SingularAnalytics.h"
#include "analytics/WebAttribution.h"
#include "analytics/WelkoAnalytics.h"
#include "app/core/AppManager.h"
#include "app/device/VornPlugins.h"
#include "app/views/IView.h"
#include "base/Enumeration.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

namespace {

using Quarrow::Analytics::IAnalyticsModule;

// Ties a layer to its two reports. The member pointer types are taken from the popup functions and
// fit the others because the signatures are the same. A layer without a row in the table below
// gets no enter or leave report.
struct LayerReports {
    ViewLayer layer;
    decltype(&IAnalyticsModule::SendPopupEnter) enter;
    decltype(&IAnalyticsModule::SendPopupLeave) leave;
};
constexpr LayerReports secondaryLayers[] = {
    {ViewLayer::Overlay, &IAnalyticsModule::SendOverlayEnter, &IAnalyticsModule::SendOverlayLeave},
    {ViewLayer::Popup, &IAnalyticsModule::SendPopupEnter, &IAnalyticsModule::SendPopupLeave},
    {ViewLayer::Alert, &IAnalyticsModule::SendAlertEnter, &IAnalyticsModule::SendAlertLeave}};

// A secondary view may open with no screen beneath it; its report then carries an empty id.
std::string IdOf(const IView* view) {
    return view ? view->AnalyticsId() : "";
}

} // namespace

void AnalyticsManager::Initialize(const AnalyticsManagerData& settings) {
    BaseManager::Initialize(settings);
    contentTrigger = AnalyticsContentTrigger::Undefined;
    instanceId.clear();
    if (!data.enabled) {
        Log::Warning("Replay: Analytics have been disabled.");
        return;
    }
    // Added only if analytics is enabled, and before the modules, so that errors logged while a
    // later module starts can reach the earlier ones.
    Log::Current().OnLine.Add(this, &AnalyticsManager::ErrorLogHandler);
    InitializeModules();
    // The first leave counts from here. With the initial 0 it would report the clock's whole
    // reading as view time.
    lastViewTimestamp = Time::RealNow();
}

void AnalyticsManager::InitializeModules() {
    if (data.welko)
        AddModule(std::make_unique<WelkoAnalytics>(data.welko));
    // AddModule checks the refusal too, but that would be too late here: the constructor of
    // SingularAnalytics already passes on the keys and starts the service. The module goes on
    // using the WebAttribution component, which must therefore outlive it.
    if (!AnalyticsPreferences::GetDisableShareWithThirdParty()) {
        VornPlugins::SetupDeviceAnalyticsThirdParties();
        AddModule(std::make_unique<Analytics::SingularAnalytics>(*Object().AddComponent<Analytics::WebAttribution>()));
    }
}

void AnalyticsManager::SubscribeToApplicationPause(AppManager& appManager) {
    appManager.OnPauseApplication.Add(this, &AnalyticsManager::SendAppBackground);
    appManager.OnResumeApplication.Add(this, &AnalyticsManager::SendAppForeground);
}

// Must not be called from within a report, since Tell would still be iterating over the list. Ids
// and view history are still updated afterwards, but nobody receives them.
void AnalyticsManager::DisableAnalytics() {
    modules.clear();
    data.enabled = false;
}

void AnalyticsManager::AddModule(std::unique_ptr<Module> module) {
    if (!data.enabled || (module->IsThirdParty() && AnalyticsPreferences::GetDisableShareWithThirdParty()))
        return;
    // The module joins the list only once it is initialised, so no report can reach it earlier.
    module->Initialize();
    modules.push_back(std::move(module));
}

void AnalyticsManager::ErrorLogHandler(const LogLine& line) {
    if (line.type != LogType::Error && line.type != LogType::Exception)
        return;
    // Those that come with every frame would crowd out all other reports.
    const double now = Time::RealNow();
    // Entries have to expire before the insertion below, which fails for a message that is still
    // in the map. An error logged at 10.0 is reported, its repeat at 10.5 is not, and one at 11.0
    // is again. Suppressed repeats don't extend the wait. Only the message counts, not the place.
    std::erase_if(recentErrors, [now](const auto& error) { return now >= error.second + 1; });
    if (recentErrors.emplace(line.message, now).second)
        SendClientError(line.message, line.place);
}

void AnalyticsManager::SetInstanceId(Str id) {
    instanceId = id;
    Tell(&Module::SetInstanceId, instanceId);
}

void AnalyticsManager::SetVantorId(Str id) {
    vantorId = id;
    Tell(&Module::SetVantorId, vantorId);
}

void AnalyticsManager::SetZentideId(Str id) {
    zentideId = id;
    Tell(&Module::SetZentideId, zentideId);
}

void AnalyticsManager::ClearInstanceId() {
    instanceId.clear();
    Tell(&Module::ClearInstanceId);
}

void AnalyticsManager::ClearVantorId() {
    vantorId.clear();
    Tell(&Module::ClearVantorId);
}

void AnalyticsManager::ClearZentideId() {
    zentideId.clear();
    Tell(&Module::ClearZentideId);
}

// The explicit template arguments here and below select one of the two overloads of
// SetAnalyticsInfo, which the name alone leaves open.
void AnalyticsManager::SetAnalyticsInfo(const OptionalInfo& analyticsInfo) {
    Tell<const OptionalInfo&>(&Module::SetAnalyticsInfo, analyticsInfo);
}

void AnalyticsManager::SetAnalyticsInfo(const OptionalInfo& previous, const OptionalInfo& current) {
    Tell<const OptionalInfo&, const OptionalInfo&>(&Module::SetAnalyticsInfo, previous, current);
}

void AnalyticsManager::SetupZentide(const ZentEventInfo& eventInfo) {
    if (!data.enabled)
        return;
    // Made before anything is changed, so that an exception leaves the previous ids in place.
    const std::string id = AnalyticsUtils::CreateZentideId(eventInfo);
    SetInstanceId(AnalyticsUtils::CreateGenericInstanceId());
    SetZentideId(id);
    zentideStatics = {};
}

void AnalyticsManager::SetupZentideMinigame(const ZentideStaticAnalyticsInfo& statics) {
    if (!data.enabled)
        return;
    zentideStatics = statics;
    zentideScreentime = Time::RealNow();
}

// The time runs from SetupZentideMinigame and isn't restarted by a pause: after a start at 40,
// pauses at 55 and 70 report 15 and 30 seconds.
void AnalyticsManager::SendZentidePause(int remainingParticipants, const ZentideDynamicAnalyticsInfo& dynamics) {
    for (const auto& module : modules)
        module->SendZentidePause(remainingParticipants, float(Time::RealNow() - zentideScreentime), zentideStatics,
                                 dynamics);
}

// Has no check for disabled analytics, so ids set earlier are cleared in that case too.
void AnalyticsManager::TearDownZentide() {
    ClearInstanceId();
    ClearZentideId();
}

// Reads and restarts in one step: with the last leave at 100 and the clock at 130, it returns 30
// and stores 130. Call it once per leave, as a second call would return almost 0.
double AnalyticsManager::RestartViewTimer() {
    const double now = Time::RealNow();
    return now - std::exchange(lastViewTimestamp, now);
}

void AnalyticsManager::SendScreenEnter(const IView* screen) {
    const std::string name = AnalyticsUtils::GetViewName(screen);
    // Sent before the name is added, so that the modules see the history that led to this screen,
    // not the screen itself.
    Tell(&Module::SendScreenEnter, name, "", "", analyticsHistory);
    analyticsHistory.AddScreen(name);
}

void AnalyticsManager::SendScreenLeave(const IView* screen) {
    Tell(&Module::SendScreenLeave, AnalyticsUtils::GetViewName(screen), RestartViewTimer());
}

void AnalyticsManager::SendSecondaryViewEnter(const IView& secondaryView, const IView* currentScreen) {
    for (const LayerReports& reports : secondaryLayers)
        if (reports.layer == secondaryView.Layer())
            Tell(reports.enter, secondaryView.AnalyticsId(), IdOf(currentScreen));
    // Runs for every layer, even one without a report, so a later app pause can name this view.
    analyticsHistory.AddScreen(secondaryView.AnalyticsId());
}

void AnalyticsManager::SendSecondaryViewLeave(const IView& secondaryView, const IView* currentScreen) {
    // Taken outside the loop, so that the timer restarts for every layer and all modules get the
    // same time.
    const double seconds = RestartViewTimer();
    for (const LayerReports& reports : secondaryLayers)
        if (reports.layer == secondaryView.Layer())
            Tell(reports.leave, secondaryView.AnalyticsId(), IdOf(currentScreen), seconds);
}

void AnalyticsManager::SendContentView(AnalyticsContentCategory category, Str contentId) {
    SendContentView(category, contentId, contentTrigger);
}

void AnalyticsManager::SendContentView(AnalyticsContentCategory category, Str contentId,
                                       AnalyticsContentTrigger trigger, std::optional<AnalyticsContentType> type) {
    Tell(&Module::SendContentView, NameOf(category), contentId, NameOf(trigger),
         type ? std::optional<std::string>(NameOf(*type)) : std::nullopt);
    // Reset only after the report, so a trigger set for one content view can't leak into the next.
    // The shorter overload passes the stored trigger by value, which keeps it intact until then.
    contentTrigger = AnalyticsContentTrigger::Undefined;
}

} // namespace Quarrow::Vexa
