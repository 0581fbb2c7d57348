// The variants of the configuration that are tried out on some of the players.
#pragma once

#include "config/Overlay.h"
#include "protocol/config.h"

#include <string>

namespace VEXA::Config {

/// Lays the player's test buckets over the configuration, later ones over earlier ones, in place of those that the
/// overlay has laid there before. Ids without a bucket are skipped. A new configuration needs a new overlay.
void ApplyTestBuckets(Data& data, const OrderedSet<std::string>& testBucketIds, Overlay<Data>& overlay);

} // namespace VEXA::Config
