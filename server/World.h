// The data that the backend's calls and the matches read and change. Only one of them runs at a time.
#pragma once

#include "server/content/Configuration.h"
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
    Database database;
    Accounts accounts{database};
    AccountLinks accountLinks{database};
    Standings standings{database, accounts};
    Sessions sessions{};
    std::atomic<std::chrono::seconds> timeTravel{}; // may be used without the lock of the world

    /// What every player finds in the inbox at first.
    std::vector<Profile::InboxMessage> firstMessages{};
    std::function<void(Profile::Player&)> editNewPlayer{}; // may be empty
    std::string lastSignedIn{};                            // a gamer id
};

} // namespace Quarrow::Local
