// What the matches of cups need, besides the settings of all matches.
#pragma once

#include "server/cup/Cups.h"

#include <functional>

namespace Quarrow::Local {

/// The functions are called like those of MatchSettings.
struct CupSettings {
    Cups& cups;
    /// The time that the server tells its clients.
    std::function<Instant()> serverTime;
    /// Tells players how to claim the prizes that they have won. When it throws, it is called again later.
    std::function<void(const Cup&, const Protocol::RealTime::ZentideUpdatePrizeDrawPoolRequest&)> handOutPrizes;
    /// Stores the results of all who have played a cup, and the order in which Cups has put them. When it throws, it is
    /// called again later.
    std::function<void(const Cup&, const Protocol::RealTime::UpdatePlayerResultRequest&, const Cups::Rows& ranking)>
        storeResults;
};

} // namespace Quarrow::Local
