// The URLs and keys of one installation of the game's servers. They aren't part of the source code.
#pragma once

#include "runtime/core/Service.h"

#include <cstdint>
#include <string>

namespace Quarrow::Vexa {

/// The help desk that takes the claims of prizes: the ids of its ticket form and of that form's fields, and the address
/// for tickets. Without an address, no claim can be sent.
struct ZendeskSettings {
    std::int64_t TICKET_FORM_ID = 1;
    std::int64_t GAMER_ID = 2, APP_VERSION = 3, CONFIG_VERSION = 4, DAT_HASH = 5, DEVICE_MODEL = 6, DEVICE_OS = 7;
    std::int64_t QW_DROPDOWN = 8, APP_NAME = 9, GAME = 10, TICKET_TYPE = 11, PAYPAL_EMAIL = 12;
    std::int64_t ZENTIDE_INSTANCE_ID = 13, PRIZEDRAW_ID = 14;
    std::string POST_URL; // ends in "api/v2/requests.json"
};

/// The program makes a Deployment before the application starts. The game reads it through Constants.
struct Deployment : Runtime::Service<Deployment> {
    std::string serverUrl;     // ends in "api/"
    std::string withoutServer; // how to play without that server, for the terminal; empty if it is part of the game
    bool HasOwnServer() const { return withoutServer.empty(); }

    std::string collectorUrl, attributionUrl;
    std::string channelUrl; // the beginning of the URLs of a tournament's channels
    std::string googleAnalyticsTrackingId, pubnubSubscriptionKey;
    std::string singularApiKey, singularSecret; // for the attribution service; they must not be logged
    /// Game servers require it of clients that connect over UDP: 32 hexadecimal digits in lower case.
    std::string battleConnectionKey;
    ZendeskSettings helpDesk;
};

} // namespace Quarrow::Vexa
