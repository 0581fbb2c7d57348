// What a Linux desktop tells about itself. The game asks the Host.
#pragma once

#include "runtime/device/HostRecords.h"

namespace Quarrow::Runtime {

/// Makes the game's folders, and at the first start its unique id. Leaves out the graphics.
DeviceFacts ReadDesktopFacts();
DeviceUsage ReadDesktopUsage(const std::filesystem::path& cacheFolder);

} // namespace Quarrow::Runtime
