// The bundle assets that a view's content needs.
#pragma once

#include "app/Names.h"
#include "protocol/config.h"

namespace Quarrow::Vexa {

struct ViewAssets {
    /// The ids of templates.
    std::vector<std::string> AssetIds = {};
    std::vector<Config::TemplatePrefetch> Prefetches = {};
};

} // namespace Quarrow::Vexa
