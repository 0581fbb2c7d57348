// Small favours of the host: opening addresses, and starting the analytics services of others.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Vexa::VornPlugins {

/// Only http and https addresses can be opened.
bool CanOpenUrlImpl(std::string_view url);
/// Nothing happens when none can be opened.
void OpenFirstOpenableUrl(const std::vector<std::string>& urlArray);
void OpenUrlWithFallbacks(const std::string& url, std::vector<std::string> fallbackUrls);

/// Only for a player who hasn't refused outside services.
void SetupDeviceAnalyticsThirdParties();

} // namespace Quarrow::Vexa::VornPlugins
