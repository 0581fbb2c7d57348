// Tells the player that something went wrong, with a popup of one button.
#pragma once

#include "app/core/BaseManager.h"

#include <cstdint>
#include <optional>

namespace VEXA::Config {
struct LocalizedString;
}
namespace VEXA::Protocol::RealTime {
enum class RealTimeErrorReason : std::int32_t;
}

namespace Quarrow::Vexa {

class UIBaseController;
class UIGenericPopupModel;

class ErrorManager : public BaseManager<> {
public:
    static const Config::LocalizedString CONNECTIONERROR_TITLE, CONNECTIONERROR_DETAILS;
    static const Config::LocalizedString CONTENTERROR_TITLE, CONTENTERROR_DETAILS;
    static const Config::LocalizedString VERSIONERROR_TITLE, VERSIONERROR_DETAILS;

    /// Raised before an error popup opens, so that a popup that a listener opens lies below it.
    Event<> OnBeforeErrorPopup;
    /// Raised when the last open error popup has closed.
    Event<> OnErrorPopupsClosed;

    /// From now on the manager shows the retry popups that NetworkStatusManager asks for.
    void Initialize(const ManagerData& settings) override;

    /// Only logs the error. No popup opens, so the callback never runs.
    void Error(const std::string& error, Action closeCallback = {});
    /// Does the same as ShowErrorPopup, and notes it in the log of the link to the game server. `logInfo` is ignored.
    void ErrorPopup(const std::string& errorTitle, const std::string& errorDesc, const std::string& logInfo,
                    const std::string& buttonTitle, Action closeCallback = {});
    /// The callback runs when the button is pressed, before the popup closes.
    void ShowErrorPopup(const std::string& errorTitle, const std::string& errorDesc, const std::string& buttonTitle,
                        Action closeCallback = {});
    /// Shows a message that isn't an error of the game, such as the server's own. Games wait behind it too.
    void ShowErrorPopup(std::shared_ptr<UIGenericPopupModel> model);
    /// Whether one of these popups is open or about to open.
    bool IsErrorPopupOpen() const { return !openPopups.empty(); }
    /// Tells the player that the server doesn't answer, with a button to retry.
    void ShowNetworkErrorPopup(Action closeCallback);
    /// Tells the same when nothing will be tried again.
    void ShowNoAnswerPopup();
    /// Tells in the terminal which server doesn't answer, and how to play without it.
    static void LogSilentServer();
    /// Tells the player that a view can't open, because a download that it needs has failed for good.
    void ShowContentErrorPopup();
    /// Tells the player that this game can't use what the server has for it.
    void ShowOtherVersionPopup();

    // These do nothing, because players aren't shown exceptions.
    void ShowExceptionPopup(const std::exception&) {}
    void ShowExceptionPopup(std::string_view /*name*/, std::string_view /*message*/, std::string_view /*stackTrace*/) {}

    /// The configured explanation for a refusal of the battle server. Without one, callers show a text of their own.
    static std::optional<std::string> GetNetworkErrorDetail(Protocol::RealTime::RealTimeErrorReason reason);

private:
    void Update() override;
    /// A popup that opens later may itself wait for the answer to an error, such as a wish to try again.
    void KeepInFront() const;

    std::vector<Ref<UIBaseController>> openPopups;
};

} // namespace Quarrow::Vexa
