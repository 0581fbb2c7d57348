/*
 * Builds the JSON body of a help desk ticket from the player's profile, the session, the device
 * and the message. What the help desk has no standard member for goes into a list of custom
 * fields, each under an id from the settings. The two addresses go in unchecked, so the caller has
 * to check them first, as TemplateInboxForm does.
 */
#include "ui/screens/inbox/PrizeClaimTicket.h"

#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "backend/Deployment.h"
#include "backend/auth/AuthManager.h"
#include "backend/requests/ThriftServer.h"
#include "runtime/device/Host.h"

#include <nlohmann/json.hpp>

namespace Quarrow::Vexa {

namespace {

using Json = nlohmann::ordered_json; // the members stay in this order

constexpr char ticketTitle[] = "Cash Prize Form Submission";
constexpr char ticketComment[] = "Hello, this is the start of my form submission!";

// An absent text becomes null, while an empty one stays "". Either way the field keeps its entry
// in the list.
Json ValueOf(const VEXA::Text& text) {
    return text.IsAbsent() ? Json() : Json(std::string(text));
}

Json CustomFields(const ZendeskSettings& ids, const Profile::InboxMessage& message, const std::string& paypal) {
    const DeviceFacts& facts = Host::Current().Facts();
    const auto& session = App().ThriftServer()->ActiveSession();
    const std::pair<std::int64_t, Json> fields[] = {
        {ids.GAMER_ID, session ? Json(session->gamerId) : Json()},
        {ids.APP_VERSION, AppInfo::Version()},
        {ids.CONFIG_VERSION, std::to_string(ConfigManager::Version())},
        {ids.DAT_HASH, App().AuthManager()->DeviceAuthToken().GetSHA1()},
        {ids.DEVICE_MODEL, facts.model},
        {ids.DEVICE_OS, facts.system},
        {ids.QW_DROPDOWN, "dravix_vantor"},
        {ids.APP_NAME, "Dravix Vantor"},
        {ids.GAME, "dravix_vantor1"},
        {ids.TICKET_TYPE, "support"},
        {ids.PAYPAL_EMAIL, paypal},
        {ids.ZENTIDE_INSTANCE_ID, ValueOf(message.zentideInstanceId)},
        {ids.PRIZEDRAW_ID, ValueOf(message.prizeDrawId)},
    };
    Json list = Json::array();
    // Each inner pair starts with a string, so the JSON library makes an object of the braces,
    // such as {"id": 7, "value": null}, and not nested arrays.
    for (const auto& [id, value] : fields)
        list.push_back({{"id", id}, {"value", value}});
    return list;
}

} // namespace

std::string PrizeClaimTicket(const ZendeskSettings& helpDesk, const Profile::InboxMessage& message,
                             const std::string& email, const std::string& paypal) {
    const Json payload{
        {"requester", {{"name", ValueOf(ProfileManager::Player()->basicInfo.value().name)}, {"email", email}}},
        {"subject", ticketTitle},
        {"type", "task"},
        {"ticket_form_id", helpDesk.TICKET_FORM_ID},
        {"comment", {{"body", ticketComment}}},
        {"custom_fields", CustomFields(helpDesk, message, paypal)},
    };
    // Invalid UTF-8, for example in a player's name, is written as the replacement character. The
    // library's default handler would throw instead, and no ticket would be sent.
    return R"({"request": )" + payload.dump(-1, ' ', false, Json::error_handler_t::replace) + "}";
}

} // namespace Quarrow::Vexa
