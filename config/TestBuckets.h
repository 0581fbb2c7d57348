// Applies test buckets, which are variants of the configuration that are tried out on some players.
#pragma once

#include "config/Overlay.h"
#include "protocol/config.h"

#include <string>

namespace VEXA::Config {

/// Applies the player's test buckets to the configuration, later ones over earlier ones, after removing those that the
/// overlay has applied before. Unknown ids are skipped. A new configuration needs a new overlay.
void ApplyTestBuckets(Data& data, const OrderedSet<std::string>& testBucketIds, Overlay<Data>& overlay);

} // namespace VEXA::Config
