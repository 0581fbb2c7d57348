// Reports what game is being played to the outside service that detects bots. Nothing waits for it or depends on it.
#pragma once

#include "app/core/BaseManager.h"

namespace Quarrow::Vexa {

class AnticheatManager : public BaseManager<> {
public:
    static constexpr std::string_view ENVIRONMENT_SANDBOX = "sandbox", ENVIRONMENT_PRODUCTION = "production";
    static constexpr int BUILD_FLAVOUR_DEBUG = -1, BUILD_FLAVOUR_PROD = 0;
    static constexpr std::string_view CONTEXT_SOLO = "SOLO", CONTEXT_VANTOR = "VANTOR", CONTEXT_ZENTIDE = "ZENT";
    static constexpr std::string_view UNBOTIFY_PARAMETER_VIBRATION_ENABLED = "vibration",
                                      UNBOTIFY_PARAMETER_DRAVIX_DATA_ID = "dravix_id",
                                      UNBOTIFY_PARAMETER_BUILD_ID = "build_id";

    void Initialize(const ManagerData& settings) override;

    /// Opens the context of a game, with its correlation id and the build's number. It lasts until EndContext.
    void NewCircularContext(std::string_view contextName, std::string_view correlationId);
    /// The id may be a player's session id, so it stays out of the log.
    void SetCorrelationId(std::string_view correlationId);
    void SetUnbotifyParameter(std::string_view key, std::string_view value);
    /// This is a template because a string literal would otherwise convert to bool.
    void SetUnbotifyParameter(std::string_view key, std::same_as<bool> auto value) {
        SetUnbotifyParameter(key, value ? "true" : "false");
    }
    void EndContext();
};

} // namespace Quarrow::Vexa
