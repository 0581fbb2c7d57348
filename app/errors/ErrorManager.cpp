/*
 * Turns different kinds of trouble into popups and keeps track of the open ones. The functions for
 * single cases pick their texts and all end in the overload that takes a model, which raises
 * OnBeforeErrorPopup and records the popup. Update then drops closed popups from openPopups,
 * raises OnErrorPopupsClosed when the last has gone, and holds the others in front.
 */
#include "app/errors/ErrorManager.h"

#include "analytics/AnalyticsUtils.h"
#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/log/RealtimeConnectionLogUtils.h"
#include "app/profile/LocalizedButtonStrings.h"
#include "app/views/UIManager.h"
#include "app/views/UIScreenLoadingContainer.h"
#include "app/views/popups/UIGenericPopupController.h"
#include "backend/ConfigManager.h"
#include "backend/Constants.h"
#include "backend/Deployment.h"
#include "backend/requests/NetworkStatusManager.h"
#include "config/BuildNumber.h"
#include "config/Labels.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

namespace {

/// By the number of the RealTimeErrorReason.
constexpr std::string_view networkErrorDetailKeys[] = {
    "ERROR_CONNECTION_DETAIL_OTHER",
    "ERROR_CONNECTION_DETAIL_ENGINE_HASH_MISMATCH",
    "ERROR_CONNECTION_DETAIL_MATCH_ALREADY_STARTED",
    "ERROR_CONNECTION_DETAIL_USER_NOT_CONNECTED",
    "ERROR_CONNECTION_DETAIL_COUNTDOWN_ALREADY_STARTED",
    "ERROR_CONNECTION_DETAIL_MAX_PLAYERS_REACHED",
    "ERROR_CONNECTION_DETAIL_USER_ALREADY_CONNECTED",
    "ERROR_CONNECTION_DETAIL_USER_NOT_RECONNECTED",
};

// Works on a copy of the title, so the popup's own text keeps its spaces. "Download failed" gives
// the view's name followed by "_Downloadfailed".
std::string AnalyticsIdOf(std::string title) {
    std::erase(title, ' ');
    return AnalyticsUtils::GetViewNameFromType(typeid(UIGenericPopupView)) + "_" + title;
}

} // namespace

const Config::LocalizedString ErrorManager::CONNECTIONERROR_TITLE =
    Config::Create("CONNECTIONERROR_TITLE", "Trouble Connecting To Server");
const Config::LocalizedString ErrorManager::CONNECTIONERROR_DETAILS =
    Config::Create("CONNECTIONERROR_DETAILS", "The game's server doesn't answer. It may be switched off.");
const Config::LocalizedString ErrorManager::CONTENTERROR_TITLE =
    Config::Create("CONTENTERROR_TITLE", "Download failed");
const Config::LocalizedString ErrorManager::CONTENTERROR_DETAILS =
    Config::Create("CONTENTERROR_DETAILS", "A part of the game can't be downloaded now. Try again later.");
const Config::LocalizedString ErrorManager::VERSIONERROR_TITLE =
    Config::Create("VERSIONERROR_TITLE", Config::otherVersionTitle);
const Config::LocalizedString ErrorManager::VERSIONERROR_DETAILS =
    Config::Create("VERSIONERROR_DETAILS", Config::otherVersionMessage);

void ErrorManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    NetworkStatusManager::Instance().OnPresentErrorPopup.Add(this, &ErrorManager::ShowNetworkErrorPopup);
}

void ErrorManager::Error(const std::string& error, Action) {
    L::Error("Error", error);
}

void ErrorManager::ErrorPopup(const std::string& errorTitle, const std::string& errorDesc, const std::string&,
                              const std::string& buttonTitle, Action closeCallback) {
    RealtimeConnectionLogUtils::LogErrorPopup(errorTitle, errorDesc);
    ShowErrorPopup(errorTitle, errorDesc, buttonTitle, std::move(closeCallback));
}

void ErrorManager::ShowErrorPopup(const std::string& errorTitle, const std::string& errorDesc,
                                  const std::string& buttonTitle, Action closeCallback) {
    L::Error("ErrorPopup", errorTitle);
    const auto model = std::make_shared<UIGenericPopupModel>(AssetIdOf(ViewModelID::UIGenericPopupView), errorTitle,
                                                             errorDesc, buttonTitle, std::move(closeCallback));
    // Set here and not in the overload below, so a model that a caller brings along keeps the id
    // that it came with.
    model->AnalyticsId = AnalyticsIdOf(errorTitle);
    ShowErrorPopup(model);
}

void ErrorManager::ShowErrorPopup(std::shared_ptr<UIGenericPopupModel> model) {
    // While the listeners run, the new popup isn't in openPopups yet, so IsErrorPopupOpen tells
    // them about earlier popups only.
    OnBeforeErrorPopup();
    openPopups.push_back(App().UIManager()->ShowPopup<UIGenericPopupController>(std::move(model)));
}

void ErrorManager::Update() {
    const auto isClosed = [](const Ref<UIBaseController>& popup) {
        // The comparison relies on the order of Progress: a popup that is still opening lies at or
        // below Shown and stays in the list, while one past Shown is dropped.
        return !popup || popup->Showing() > UIBaseController::Progress::Shown;
    };
    // Both conditions are needed. With the empty list alone, the event would be raised in every
    // frame without a popup; with the removal alone, it would come when the first of two popups
    // closes.
    if (std::erase_if(openPopups, isClosed) > 0 && openPopups.empty())
        OnErrorPopupsClosed();
    // Runs after the removal above, because KeepInFront uses the remaining Refs without testing
    // them.
    KeepInFront();
}

void ErrorManager::KeepInFront() const {
    const Ref<UIScreenLoadingContainer> newest = openPopups.empty() ? nullptr : openPopups.back()->LoadingContainer();
    // Indices start at zero, so among five siblings the newest popup is last at index 4, as 4 + 1
    // == 5. Nothing moves then, which avoids reordering the children in every frame.
    if (!newest || newest->Object().SiblingIndex() + 1 == newest->Object().Parent()->ChildCount())
        return;
    // Going from the oldest to the newest keeps the popups' own order. With the children A, B, X
    // and the popups A and B, the first move gives B, X, A and the second X, A, B.
    for (const Ref<UIBaseController>& popup : openPopups)
        if (const Ref<UIScreenLoadingContainer> container = popup->LoadingContainer())
            container->Object().MoveToLast();
}

void ErrorManager::LogSilentServer() {
    const std::string& advice = Deployment::Current().withoutServer;
    Log::Warning("The game's server at " + Constants::ServerUrl() + " doesn't answer."
                 + (advice.empty() ? "" : " " + advice));
}

void ErrorManager::ShowNetworkErrorPopup(Action closeCallback) {
    LogSilentServer();
    ShowErrorPopup(LocalizedValue(CONNECTIONERROR_TITLE), LocalizedValue(CONNECTIONERROR_DETAILS),
                   LocalizedValue(LocalizedButtonStrings::RETRY), std::move(closeCallback));
}

void ErrorManager::ShowNoAnswerPopup() {
    LogSilentServer();
    ShowErrorPopup(LocalizedValue(CONNECTIONERROR_TITLE), LocalizedValue(CONNECTIONERROR_DETAILS),
                   LocalizedValue(LocalizedButtonStrings::OK), {});
}

void ErrorManager::ShowContentErrorPopup() {
    ShowErrorPopup(LocalizedValue(CONTENTERROR_TITLE), LocalizedValue(CONTENTERROR_DETAILS),
                   LocalizedValue(LocalizedButtonStrings::OK), {});
}

void ErrorManager::ShowOtherVersionPopup() {
    ShowErrorPopup(LocalizedValue(VERSIONERROR_TITLE), LocalizedValue(VERSIONERROR_DETAILS),
                   LocalizedValue(LocalizedButtonStrings::OK), {});
}

std::optional<std::string> ErrorManager::GetNetworkErrorDetail(Protocol::RealTime::RealTimeErrorReason reason) {
    const Config::Data* data = ConfigManager::Data();
    // The conversion makes a negative reason a huge index, so the one comparison below rejects it
    // as well as a number past the table. The eight keys cover the reasons 0 to 7.
    const auto index = std::size_t(reason);
    if (!data || index >= std::size(networkErrorDetailKeys))
        return std::nullopt;
    const std::string detail = TryGetLabel(*data, networkErrorDetailKeys[index]);
    // An empty label counts as none, so that callers fall back on their own text instead of
    // showing a blank one.
    return detail.empty() ? std::nullopt : std::optional(detail);
}

} // namespace Quarrow::Vexa
