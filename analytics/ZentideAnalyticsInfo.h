// The statistics of a tournament game, for analytics reports.
#pragma once

#include <string>

namespace Quarrow::Analytics {

struct ZentideStaticAnalyticsInfo {
    int initialParticipants = 0;
    std::string gridSize;
};

struct ZentideDynamicAnalyticsInfo {
    int level = 0, trial = 0, score = 0, frenzyScore = 0;
    int blocks = 0, garbageBlocks = 0, garbageRows = 0;
    int hardDropCount = 0, leftMoves = 0, rightMoves = 0, cwRotations = 0, ccwRotations = 0;
};

} // namespace Quarrow::Analytics

namespace Quarrow::Vexa {
using Quarrow::Analytics::ZentideDynamicAnalyticsInfo;
using Quarrow::Analytics::ZentideStaticAnalyticsInfo;
} // namespace Quarrow::Vexa
