// The URLs and keys of one installation of the game's servers. They aren't part of the source code.
#pragma once

#include "runtime/core/Service.h"

#include <string>

namespace Quarrow::Vexa {

/// The program makes a Deployment before the application starts. The game reads it through Constants.
struct Deployment : Runtime::Service<Deployment> {
    std::string serverUrl; // ends in "api/"
    std::string collectorUrl, attributionUrl;
    std::string googleAnalyticsTrackingId, pubnubSubscriptionKey;
    std::string singularApiKey, singularSecret; // for the attribution service; they must not be logged
    /// Game servers require it of clients that connect over UDP: 32 hexadecimal digits in lower case.
    std::string battleConnectionKey;
};

} // namespace Quarrow::Vexa
