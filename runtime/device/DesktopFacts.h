// Reads the facts about a Linux desktop for DesktopHost. The game asks the Host instead.
#pragma once

#include "runtime/device/HostRecords.h"

namespace Quarrow::Runtime {

/// Also creates the game's folders and, at the first start, the device's unique id. The graphics fields stay empty.
DeviceFacts ReadDesktopFacts();
DeviceUsage ReadDesktopUsage(const std::filesystem::path& cacheFolder);

} // namespace Quarrow::Runtime
