// Clears the cache of downloaded bundles when the device is short of space.
#pragma once

#include "app/core/Singleton.h"

namespace Quarrow::Vexa {

class StorageManager : public Singleton<StorageManager> {
public:
    static constexpr int leastCacheMBytes = 2048;

    void CleanCacheIfNeeded() const;
    bool IsAvailableCacheInsufficient() const { return GetCacheAvailableMBytes() < leastCacheMBytes; }
    int GetCacheAvailableMBytes() const;
};

} // namespace Quarrow::Vexa
