// Services of the host: it opens URLs, and starts the analytics of third parties.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Vexa::VornPlugins {

/// Only http and https addresses can be opened.
bool CanOpenUrlImpl(std::string_view url);
/// Does nothing when the host can open none of them.
void OpenFirstOpenableUrl(const std::vector<std::string>& urlArray);
void OpenUrlWithFallbacks(const std::string& url, std::vector<std::string> fallbackUrls);

/// Starts the analytics of third parties. Callers must check first that the player allows them.
void SetupDeviceAnalyticsThirdParties();

} // namespace Quarrow::Vexa::VornPlugins
