/*
 * Rebuilds the player's variant from the original values on each call.
 */
#include "config/TestBuckets.h"

namespace VEXA::Config {

void ApplyTestBuckets(Data& data, const OrderedSet<std::string>& testBucketIds, Overlay<Data>& overlay) {
    // Otherwise a bucket that the player has left would still apply.
    overlay.TakeOff(data);
    for (const std::string& id : testBucketIds)
        if (const TestBucket* bucket = data.testBuckets.Find(id))
            overlay.Lay(*bucket, data);
}

} // namespace VEXA::Config
