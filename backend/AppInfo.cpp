/*
 * Collects facts about the app and the device from the host, the session and the configuration.
 * The static getters ask the host at each call, while OnCreate copies the device's facts into the
 * instance once. GetAppInfoString turns named placeholders into numbered ones and lets
 * Util::Format fill them in.
 */
#include "backend/AppInfo.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/util/TextUtil.h"
#include "app/util/Util.h"
#include "backend/ConfigManager.h"
#include "backend/Constants.h"
#include "backend/auth/AuthManager.h"
#include "backend/requests/ThriftServer.h"
#include "runtime/core/Screen.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa {

namespace {

/// Only the opening of a place changes, so that its width and format stay.
constexpr std::pair<const char*, const char*> places[] = {
    {"{version", "{0"}, {"{build", "{1"},    {"{config", "{2"},    {"{gamerid", "{3"},
    {"{datsha1", "{4"}, {"{specname", "{5"}, {"{serverurl", "{6"}, {"{screensize", "{7}x{8"}};

std::string GamerId() {
    // App() is reached only once the AppManager exists, so this also works early in startup and
    // without a session.
    const bool hasSession = AppManager::Instance() && App().ThriftServer() && App().ThriftServer()->ActiveSession();
    return hasSession ? App().ThriftServer()->ActiveSession()->gamerId : "n/a";
}

std::string DeviceCode() {
    return AppManager::Instance() && App().AuthManager() ? App().AuthManager()->DeviceAuthToken().GetSHA1() : "";
}

} // namespace

std::string AppInfo::Version() {
    return Host::Current().Facts().app.version;
}

std::string AppInfo::BuildNumber() {
    return std::to_string(Host::Current().Facts().app.buildNumber);
}

std::string AppInfo::BundleId() {
    return Host::Current().Facts().app.packageName;
}

std::string AppInfo::IdentifierForAdvertising(std::string optOutIdentifier, std::string notAvailableIdentifier,
                                              std::string notInitializedIdentifier) {
    return Host::Current().Status().advertisingId.Or(std::move(optOutIdentifier), std::move(notAvailableIdentifier),
                                                     std::move(notInitializedIdentifier));
}

std::string AppInfo::GetAppInfoString(std::string text) {
    // Since only the opening is replaced, "{build,6}" becomes "{1,6}". "{screensize}" becomes
    // "{7}x{8}", so a width or format given there applies to the height alone.
    for (const auto& [name, index] : places)
        text = TextUtil::ReplaceAll(text, name, index);
    // The order of these arguments must match the numbers in places. Before the first load the
    // configuration's version appears as -1.
    return Util::Format(text, Version(), BuildNumber(), std::to_string(ConfigManager::Version()), GamerId(),
                        DeviceCode(), Constants::specName, Constants::ServerUrl(), Screen::Width(), Screen::Height());
}

void AppInfo::Log() {
    if (L::Enabled())
        L::Class(GetAppInfoString("Hello Cruel World!\nAppInfo: (\nVersion: {version} ({config}, {build}), \n)"));
}

void AppInfo::OnCreate() {
    const DeviceFacts& facts = Host::Current().Facts();
    platform = AppIdentity::platform;
    locale = facts.locale;
    platformVersion = facts.systemVersion;
    make = facts.maker;
    // A model named 7" Tab is kept as 7\" Tab, so that it can stand inside a quoted string.
    model = TextUtil::ReplaceAll(facts.model, "\"", "\\\"");
}

} // namespace Quarrow::Vexa
