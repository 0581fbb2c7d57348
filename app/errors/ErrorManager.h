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

class ErrorManager : public BaseManager<> {
public:
    static const Config::LocalizedString CONNECTIONERROR_TITLE, CONNECTIONERROR_DETAILS;

    /// A popup that a listener opens will lie below that of the error.
    Event<> OnBeforeErrorPopup;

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
    /// Its button offers to retry.
    void ShowNetworkErrorPopup(Action closeCallback);

    // Players are not shown exceptions.
    void ShowExceptionPopup(const std::exception&) {}
    void ShowExceptionPopup(std::string_view /*name*/, std::string_view /*message*/, std::string_view /*stackTrace*/) {}

    /// The configured sentence for a refusal of the battle server. Without one, callers show a text of their own.
    static std::optional<std::string> GetNetworkErrorDetail(Protocol::RealTime::RealTimeErrorReason reason);
};

} // namespace Quarrow::Vexa
