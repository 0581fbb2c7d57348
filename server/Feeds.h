// The video feeds. They list the cartoons that come with the game, so there is nothing to download.
#pragma once

#include "server/Http.h"

namespace Quarrow::Local {

/// For a path that begins with FeedsPath. The feed of a name that it doesn't know is empty.
Reply Feed(std::string_view path);

} // namespace Quarrow::Local
