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

    /// A popup that a listener opens will lie below that of the error.
    Event<> OnBeforeErrorPopup;
    /// The last one that was open has closed.
    Event<> OnErrorPopupsClosed;

    /// From now on it shows the retry popups that NetworkStatusManager asks for.
    void Initialize(const ManagerData& settings) override;

    /// Only logs: there is nothing to close.
    void Error(const std::string& error, Action closeCallback = {});
    /// ShowErrorPopup for the errors of a game or a battle. `logInfo` is not shown.
    void ErrorPopup(const std::string& errorTitle, const std::string& errorDesc, const std::string& logInfo,
                    const std::string& buttonTitle, Action closeCallback = {});
    /// The callback runs when the button is pressed, before the popup closes.
    void ShowErrorPopup(const std::string& errorTitle, const std::string& errorDesc, const std::string& buttonTitle,
                        Action closeCallback = {});
    /// For a message that is no error of the game's, such as the server's own: games wait behind it all the same.
    void ShowErrorPopup(std::shared_ptr<UIGenericPopupModel> model);
    /// Also while one is on its way in.
    bool IsErrorPopupOpen() const { return !openPopups.empty(); }
    /// Its button offers to retry.
    void ShowNetworkErrorPopup(Action closeCallback);

    // Players are not shown exceptions.
    void ShowExceptionPopup(const std::exception&) {}
    void ShowExceptionPopup(std::string_view /*name*/, std::string_view /*message*/, std::string_view /*stackTrace*/) {}

    /// The configured sentence for a refusal of the battle server. Without one, callers show a text of their own.
    static std::optional<std::string> GetNetworkErrorDetail(Protocol::RealTime::RealTimeErrorReason reason);

private:
    void Update() override;

    std::vector<Ref<UIBaseController>> openPopups;
};

} // namespace Quarrow::Vexa
