// What a Linux desktop tells about itself. The game asks the Host.
#pragma once

#include "runtime/device/HostRecords.h"

namespace Quarrow::Runtime {

/// Makes the game's folders, and at the first start its unique id. The graphics are those of the current context.
DeviceFacts ReadDesktopFacts();
DeviceUsage ReadDesktopUsage(const std::filesystem::path& cacheFolder);

} // namespace Quarrow::Runtime
