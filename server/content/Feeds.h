// The video feeds. They list the films that the build has made, and the cartoons that come with the game.
#pragma once

#include "server/web/Http.h"

#include <filesystem>

namespace Quarrow::Local {

/// The path must begin with FeedsPath. The feed is empty if its name is unknown. `content` is the folder of
/// LocalServer::Settings; its films are offered at `origin`.
Reply Feed(std::string_view path, const std::filesystem::path& content, const std::string& origin);

} // namespace Quarrow::Local
