// Builds the links to the help pages, which tell them about the game and the device.
#pragma once

#include <string>

namespace Quarrow::Vexa::CustomerSupportUtil {

/// The configured address of the customer support, filled in.
std::string GetCustomerSupportURL();
/// Fills in, escaped: {0} the game's version, {1} the configuration's version, {2} the device code, {3} the device's
/// model, {4} its system, {5} the player's id. The result must not be logged, because of the device code.
std::string PopulateURLParams(const std::string& formatUrl);

} // namespace Quarrow::Vexa::CustomerSupportUtil
