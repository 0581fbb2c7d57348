/*
 * Turns a raw reply into one of the three results of BackendReply. Read looks for the success
 * header first and at the status second; what is left is an error. A success needs usable headers
 * and a body that decodes into both the payload and the changed parts of the profile, and a check
 * that fails throws. Read turns such exceptions into errors with the reason Unknown.
 */
#include "backend/requests/BackendReply.h"

#include "app/core/VexaException.h"
#include "app/util/TextUtil.h"
#include "backend/requests/BackendHeaders.h"
#include "protocol/NumberIn.h"
#include "protocol/protocol_auth.h"
#include "runtime/core/Utf8.h"

#include <nlohmann/json.hpp>

namespace Quarrow::Vexa {

namespace {

using Protocol::ErrorReason;

/// Empty when it is missing.
std::string HeaderOf(const ReplyReader& reply, const char* name) {
    const auto found = reply.headers.find(name);
    return found == reply.headers.end() ? std::string() : found->second;
}

void DecodeBody(const ReplyReader& reply, std::initializer_list<VEXA::RecordToRead> records) {
    VEXA::Decode(EncodingOf(HeaderOf(reply, BackendHeader::ContentType)), reply.body, records);
}

// Success

std::optional<ConfigAddress> NewConfigOf(const ReplyReader& reply) {
    const std::string url = HeaderOf(reply, BackendHeader::ConfigUrl);
    if (url.empty() && reply.activeConfigUrl.empty())
        throw VexaException("The first reply names no configuration");
    // A known address is no news, so its version isn't even read.
    if (url.empty() || url == reply.activeConfigUrl)
        return std::nullopt;
    const std::optional<int> version = VEXA::NumberIn<int>(HeaderOf(reply, BackendHeader::ConfigVersion));
    if (!version)
        throw VexaException("The version of the configuration is unreadable");
    return ConfigAddress{url, *version};
}

std::optional<Instant> ServerTimeOf(const ReplyReader& reply) {
    using namespace std::chrono;
    const auto count = VEXA::NumberIn<std::int64_t>(HeaderOf(reply, BackendHeader::Time));
    const sys_seconds time{seconds(count.value_or(0))};
    // Compared in whole seconds before the conversion to Instant, so that a count far out of range
    // is dropped instead of converted. The reply is then still a success, without a time.
    if (!count || time < floor<seconds>(MinInstant) || time > floor<seconds>(MaxInstant))
        return std::nullopt;
    return time;
}

void CheckSession(const AnyRecord& payload) {
    // As gives null for a payload of another type, so that case throws too.
    const auto* session = payload.As<Protocol::Auth::AuthResponse>();
    if (!session || !FitsInHeader(session->sessionToken))
        throw VexaException("The reply has no session that can be used");
}

void CheckFirstProfile(const Profile::Player& player) {
    if (!player.basicInfo || !player.playerPreferences)
        throw VexaException("The first reply has no profile to start with");
}

BackendSuccess ReadSuccess(const ReplyReader& reply) {
    BackendSuccess success{.newConfig = NewConfigOf(reply),
                           .serverTime = ServerTimeOf(reply),
                           .globalTimeTravel = reply.headers.contains(BackendHeader::TimeTravel),
                           .setCookie = HeaderOf(reply, BackendHeader::SetCookie)};
    // Decoding writes through this pointer; the AnyRecord below then shares the same record as
    // const.
    const std::shared_ptr<void> payload = reply.payloadType->make();
    DecodeBody(reply, {{*reply.payloadType, payload.get()}, {Profile::Player::Type, &success.playerProfile}});
    success.payload = {*reply.payloadType, payload};
    if (reply.authing)
        CheckSession(success.payload);
    // Later replies may lack these parts, since they carry only changes.
    if (!reply.holdsProfile)
        CheckFirstProfile(success.playerProfile);
    return success;
}

// Maintenance

MaintenanceNotice ReadMaintenance(const std::string& body) {
    // With exceptions off, unreadable text gives a discarded value, in which find returns the end,
    // so all three texts come out empty.
    const auto json = nlohmann::json::parse(body, nullptr, false);
    const auto text = [&](const char* key) {
        const auto found = json.find(key);
        return found != json.end() && found->is_string() ? found->get<std::string>() : "";
    };
    const MaintenanceNotice notice{text("title"), text("description"), text("action")};
    // One missing text discards the other two, so the notice is either all from the backend or all
    // default.
    return notice.title.empty() || notice.description.empty() || notice.action.empty() ? MaintenanceNotice() : notice;
}

// Errors

Protocol::Error ReadEnvelope(const ReplyReader& reply) {
    // The answer when nobody has sent an Error: without a Content-Type, for instance, EncodingOf
    // throws before decoding starts, and this is returned.
    Protocol::Error error(ErrorReason::NetworkCommunication, reply.errorText);
    try {
        DecodeBody(reply, {{Protocol::Error::Type, &error}});
    } catch (const std::exception&) { // it comes from something on the way, or from nobody
    }
    return error;
}

/// The details go to logs and analytics: without secrets, and no longer than is of use there.
Protocol::Error FitToReport(Protocol::Error error, const std::vector<std::string>& secrets) {
    // Masking comes before cutting. A secret lying across byte 2000 would otherwise lose its end,
    // no longer match, and leave its start in the details.
    std::string details = error.errorDetails;
    for (const std::string& secret : secrets)
        if (!secret.empty())
            details = TextUtil::ReplaceAll(details, secret, "***");
    error.errorDetails = std::string(FirstBytes(details, ReplyReader::mostDetailBytes));
    return error;
}

} // namespace

BackendReply ReplyReader::Read() const {
    try {
        if (headers.contains(BackendHeader::Success))
            return ReadSuccess(*this);
        if (status == MAINTENANCE_STATUS_CODE)
            return ReadMaintenance(body);
        return FitToReport(ReadEnvelope(*this), secrets);
    } catch (const std::exception& exception) {
        // The text of an exception is masked and cut like that of any other error.
        return FitToReport({ErrorReason::Unknown, exception.what()}, secrets);
    }
}

// Reasons are compared by their order in the enum, so the place of a new one decides whether it is
// tried again. RequestSpecific itself is; those after it and the three named here aren't.
bool IsFastFail(const Protocol::Error& error) {
    const ErrorReason reason = error.errorReason;
    return reason > ErrorReason::RequestSpecific || reason == ErrorReason::RefreshSession
           || reason == ErrorReason::RenewSessionToken || reason == ErrorReason::ErrorPopup;
}

} // namespace Quarrow::Vexa
