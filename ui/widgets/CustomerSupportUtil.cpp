/*
 * Fills the numbered placeholders of a link with facts about the game, the device and the session.
 * The order of the arguments to Format decides which number gets which fact, so changing it
 * changes the meaning of every configured address.
 */
#include "ui/widgets/CustomerSupportUtil.h"

#include "app/core/AppManager.h"
#include "app/util/Util.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "backend/auth/AuthManager.h"
#include "backend/requests/ThriftServer.h"
#include "runtime/device/Host.h"
#include "runtime/device/Url.h"

namespace Quarrow::Vexa::CustomerSupportUtil {

std::string GetCustomerSupportURL() {
    return PopulateURLParams(ConfigManager::Active().legalSettings->customerSupportUrl);
}

std::string PopulateURLParams(const std::string& formatUrl) {
    const DeviceFacts& facts = Host::Current().Facts();
    // There may be no active session; the player's id is then filled in as an empty text, and the
    // other values stay in their places.
    const auto& session = App().ThriftServer()->ActiveSession();
    return Util::Format(formatUrl, EscapeUrl(AppInfo::Version()), EscapeUrl(std::to_string(ConfigManager::Version())),
                        EscapeUrl(App().AuthManager()->DeviceAuthToken().GetSHA1()), EscapeUrl(facts.model),
                        EscapeUrl(facts.system), EscapeUrl(session ? session->gamerId : ""));
}

} // namespace Quarrow::Vexa::CustomerSupportUtil
