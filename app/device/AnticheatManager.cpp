/*
 * Passes each call on to the host as an OutsideCall, after a line in the log. No context or id is
 * remembered here, so the caller has to keep opening and ending in order.
 */
#include "app/device/AnticheatManager.h"

#include "app/log/L.h"
#include "backend/AppInfo.h"
#include "backend/Constants.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa {

void AnticheatManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    L::ClassFormat("[Unbotify] [Initialize] called, environment: '{0}', buildFlavour: {1}", Constants::ADJUST_ENV,
                   Constants::ADJUST_BUILD_FLAVOUR);
    // The host takes text, so the flavour goes as digits, for instance -1 as "-1".
    Host::Current().Tell(OutsideCall::StartBotDetection, Constants::ADJUST_ENV,
                         std::to_string(Constants::ADJUST_BUILD_FLAVOUR));
}

void AnticheatManager::NewCircularContext(std::string_view contextName, std::string_view correlationId) {
    L::ClassFormat("[Unbotify] [NewCircularContext] called, contextName: '{0}'", contextName);
    Host::Current().Tell(OutsideCall::OpenBotContext, contextName);
    // The id and the build number follow the opening, so that they are told while the new context
    // is open.
    SetCorrelationId(correlationId);
    SetUnbotifyParameter(UNBOTIFY_PARAMETER_BUILD_ID, AppInfo::BuildNumber());
}

void AnticheatManager::SetCorrelationId(std::string_view correlationId) {
    L::Class("[Unbotify] [SetCorrelationId] called");
    Host::Current().Tell(OutsideCall::SetCorrelationId, correlationId);
}

void AnticheatManager::SetUnbotifyParameter(std::string_view key, std::string_view value) {
    // Key and value are both logged here, unlike a correlation id, so a value that must stay out
    // of the log can't go this way.
    L::ClassFormat("[Unbotify] [SetUnbotifyParameter] called, key: '{0}', value: '{1}'", key, value);
    Host::Current().Tell(OutsideCall::SetBotParameter, key, value);
}

void AnticheatManager::EndContext() {
    L::Class("[Unbotify] [EndContext] called");
    Host::Current().Tell(OutsideCall::CloseBotContext);
}

} // namespace Quarrow::Vexa
