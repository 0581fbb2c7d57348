// The data that the calls of the backend and the battles read and change. Only one of them runs at a time.
#pragma once

#include "server/content/Configuration.h"
#include "server/cup/Cups.h"
#include "server/match/Matchmaker.h"
#include "server/players/AccountLinks.h"
#include "server/players/Sessions.h"
#include "server/players/Standings.h"

#include <atomic>

namespace Quarrow::Local {

struct World {
    /// The time that the server tells its clients.
    Instant Now() const { return clock() + timeTravel.load(); }

    std::function<Instant()> clock;
    Configuration configuration;
    Matchmaker& matchmaker; // which has a lock of its own
    Database database;
    Accounts accounts{database};
    AccountLinks accountLinks{database};
    Standings standings{database, accounts};
    Sessions sessions{};

    // These two may be used without the lock of the world.
    Cups cups{};
    std::atomic<std::chrono::seconds> timeTravel{};

    /// What every player finds in the inbox at first.
    std::vector<Profile::InboxMessage> firstMessages{};
    std::function<void(Profile::Player&)> editNewPlayer{}; // may be empty
    std::string lastSignedIn{};                            // a gamer id
};

} // namespace Quarrow::Local
