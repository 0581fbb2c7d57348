/*
 * Goes through a list of addresses in order and has the host open the first one that it can. The
 * log gets addresses without their query.
 */
#include "app/device/VornPlugins.h"

#include "app/log/L.h"
#include "runtime/core/Log.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa::VornPlugins {

namespace {

/// For the log: the query of a support link holds the device's code.
std::string WithoutQuery(const std::string& url) {
    // With neither mark in the address, the search gives npos and substr keeps all of it.
    return url.substr(0, url.find_first_of("?#"));
}

} // namespace

bool CanOpenUrlImpl(std::string_view url) {
    return !url.empty() && Host::Current().CanOpenUrl(url);
}

void OpenFirstOpenableUrl(const std::vector<std::string>& urlArray) {
    const auto url = std::ranges::find_if(urlArray, CanOpenUrlImpl);
    if (url == urlArray.end())
        return;
    Log::Info("OpenUrl " + WithoutQuery(*url));
    Host::Current().OpenUrl(*url);
}

void OpenUrlWithFallbacks(const std::string& url, std::vector<std::string> fallbackUrls) {
    L::ClassFormat("OpenUrlWithFallbacks: {0}, fallbacks: {1}", WithoutQuery(url), fallbackUrls.size());
    // At the front, the main address wins over every fallback if the host can open it.
    fallbackUrls.insert(fallbackUrls.begin(), url);
    OpenFirstOpenableUrl(fallbackUrls);
}

void SetupDeviceAnalyticsThirdParties() {
    Host::Current().Tell(OutsideCall::SetUpThirdParties);
}

} // namespace Quarrow::Vexa::VornPlugins
