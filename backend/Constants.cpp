/*
 * Picks the server environment: the saved choice when debug options are on and the choice is
 * listed, otherwise the default.
 */
#include "backend/Constants.h"

#include "app/Names.h"
#include "runtime/core/Log.h"
#include "runtime/device/Preferences.h"

namespace Quarrow::Vexa {

const ServerEnvironment& Constants::GetCurrentEnv(const std::map<std::string, ServerEnvironment>& environments,
                                                  const std::string& defaultKey, bool debugOptionsEnabled) {
    constexpr std::string_view preference = "ServerEnvironment";
    if (debugOptionsEnabled) {
        const std::string chosen = Preferences::GetString(preference, defaultKey);
        if (environments.contains(chosen))
            return environments.at(chosen);
        Log::Warning("Env " + chosen + " not supported; falling back to " + defaultKey);
        // The unknown name is overwritten, so the next call finds the default and doesn't warn
        // again, provided that the default is listed.
        Preferences::SetString(preference, defaultKey);
    }
    return environments.at(defaultKey);
}

} // namespace Quarrow::Vexa
