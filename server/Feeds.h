// The video feeds. They list the cartoons that come with the game, so there is nothing to download.
#pragma once

#include "server/Http.h"

namespace Quarrow::Local {

/// The path must begin with FeedsPath. The feed is empty if its name is unknown.
Reply Feed(std::string_view path);

} // namespace Quarrow::Local
