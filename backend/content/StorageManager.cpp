/*
 * Clears the bundle cache when the host reports less free space than leastCacheMBytes, and logs
 * the space before and after.
 */
#include "backend/content/StorageManager.h"

#include "app/log/L.h"
#include "runtime/content/BundleLoad.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa {

void StorageManager::CleanCacheIfNeeded() const {
    const int before = GetCacheAvailableMBytes();
    L::ClassFormat("Cache Available: {0}mb", before);
    // The limit itself is enough: 2048 free megabytes return here, 2047 go on to the clearing.
    if (!IsAvailableCacheInsufficient())
        return;
    if (BundleCache::Current().Clear())
        L::ClassFormat("Cache cleared: available {0}mb -> {1}mb", before, GetCacheAvailableMBytes());
    else
        L::WarningFormat("Cache clear failed: available {0}mb", before);
}

int StorageManager::GetCacheAvailableMBytes() const {
    return Host::Current().Usage().freeCacheMegabytes;
}

} // namespace Quarrow::Vexa
