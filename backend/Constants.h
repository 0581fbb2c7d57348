// The switches of this build, and the URLs and keys of the servers that it talks to.
#pragma once

#include "backend/Deployment.h"
#include "backend/requests/TraceLevel.h"

#include <map>
#include <string>

namespace Quarrow::Vexa {

/// A backend that a build with debug options can choose.
struct ServerEnvironment {
    std::string name{}, url{};
    std::string googleAnalyticsTrackingId = Deployment::Current().googleAnalyticsTrackingId;
    std::string welkoAnalyticsEnvironment = "dev";
    bool fileLoggingEnabled = true, nsLoggingEnabled = true;
    TraceLevel traceNetworkRequests = TraceLevel::Debug;
    bool retryRequests = true;
    bool sendLogsFromNetworkErrorPopup = false;
};

struct Constants {
    /// The URL ends in "api/".
    static const std::string& ServerUrl() { return Deployment::Current().serverUrl; }
    static const std::string& CollectorUrl() { return Deployment::Current().collectorUrl; }
    static const std::string& ChannelUrl() { return Deployment::Current().channelUrl; }
    static const std::string& AttributionUrl() { return Deployment::Current().attributionUrl; }
    static const std::string& GoogleAnalyticsTrackingId() { return Deployment::Current().googleAnalyticsTrackingId; }
    static const std::string& SingularApiKey() { return Deployment::Current().singularApiKey; }
    static const std::string& SingularSecret() { return Deployment::Current().singularSecret; }
    static const std::string& BattleConnectionKey() { return Deployment::Current().battleConnectionKey; }
    static const std::string& PubnubSubscriptionKey() { return Deployment::Current().pubnubSubscriptionKey; }

    static constexpr const char* specName = "Production";
    static constexpr const char* welkoAnalyticsEnvironment = "prod";
    static constexpr const char* ADJUST_ENV = "production";
    static constexpr int ADJUST_BUILD_FLAVOUR = 0;
    static constexpr bool useSandboxZendesk = false;

    static constexpr bool showDebugOptions = false, showServerOverlay = false;
    static constexpr bool drawBattleFPS = false, startBattleWithOnlyOneHealth = false;
    static constexpr bool fileLoggingEnabled = false, nsLoggingEnabled = false;
    static constexpr bool sendLogsFromNetworkErrorPopup = false;

    static constexpr bool retryRequests = true;
    static constexpr TraceLevel traceNetworkRequests = TraceLevel::None;
    static constexpr bool networkSimulation = false;
    static constexpr float networkDelayChance = 0.25f, networkDropChance = 0.2f, networkRestartChance = 0.05f;

    /// With debug options, the environment that the preference "ServerEnvironment" names; otherwise the default one.
    /// Throws when the default isn't listed.
    static const ServerEnvironment& GetCurrentEnv(const std::map<std::string, ServerEnvironment>& environments,
                                                  const std::string& defaultKey, bool debugOptionsEnabled);
};

struct GZipHTTP {
    static constexpr bool Allow() { return false; }
};

} // namespace Quarrow::Vexa
