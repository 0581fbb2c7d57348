// Tells the winners of a cup's prizes how to claim them.
#pragma once

#include "server/World.h"

namespace Quarrow::Local {

/// Puts a message into the inbox of each player who has earned a prize. The players are listed by the prizes.
void HandOutPrizes(World& world, const Cup& cup, const std::map<std::string, std::set<std::string>>& drawn);

} // namespace Quarrow::Local
