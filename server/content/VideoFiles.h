// The video files that the feeds may name.
#pragma once

#include "server/web/Http.h"

#include <filesystem>

namespace Quarrow::Local {

/// Whether the path is that of a video file, and not of a feed.
bool IsVideoFile(std::string_view path);
/// Replies with a file of this folder.
Reply VideoFile(std::string_view path, const std::filesystem::path& folder);

} // namespace Quarrow::Local
