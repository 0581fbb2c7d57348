// The result of an exchange with the backend: a success, a notice of maintenance, or an error.
#pragma once

#include "app/Names.h"
#include "backend/requests/AnyRecord.h"
#include "base/Instant.h"
#include "protocol/protocol.h"
#include "runtime/device/WebRequest.h"

#include <variant>

namespace Quarrow::Vexa {

struct ConfigAddress {
    std::string url;
    int version = 0;
};

struct BackendSuccess {
    AnyRecord payload{};
    Profile::Player playerProfile{}; // only the parts that have changed
    std::optional<ConfigAddress> newConfig{};
    std::optional<Instant> serverTime{};
    bool globalTimeTravel = false;
    std::string setCookie{};
};

struct MaintenanceNotice {
    static constexpr const char* DefaultMaintenanceTitle = "Maintenance Mode";
    static constexpr const char* DefaultMaintenanceDescription = "Server under maintenance. Please come back later.";
    static constexpr const char* DefaultMaintenanceAction = "Quit";

    std::string title = DefaultMaintenanceTitle;
    std::string description = DefaultMaintenanceDescription;
    std::string action = DefaultMaintenanceAction;
};

using BackendReply = std::variant<BackendSuccess, MaintenanceNotice, Protocol::Error>;

/// Reads and checks a reply. It has its own copy of everything that it needs, so that it can work on another thread.
struct ReplyReader {
    static constexpr int MAINTENANCE_STATUS_CODE = 418;
    /// The details of an error are cut to this length.
    static constexpr std::size_t mostDetailBytes = 2000;

    BackendReply Read() const;

    // The reply as it arrived.
    int status = 0;
    WebHeaders headers{};
    std::string body{}, errorText{};

    // What the client knows and expects.
    const VEXA::RecordType* payloadType = nullptr;
    bool authing = false;
    bool holdsProfile = true;
    std::string activeConfigUrl{};
    /// Each of these texts is replaced by "***" in the details of an error.
    std::vector<std::string> secrets{};
};

/// Whether further attempts would be useless.
bool IsFastFail(const Protocol::Error& error);

} // namespace Quarrow::Vexa
