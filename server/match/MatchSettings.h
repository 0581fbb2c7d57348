// What the matches of a server have in common, and what they need of the rest of it.
#pragma once

#include "base/Instant.h"
#include "engine/DravixEngine.h"
#include "protocol/config.h"
#include "protocol/protocol_realtime.h"
#include "server/Names.h"

#include <functional>
#include <future>
#include <memory>
#include <random>

namespace Quarrow::Local {

/// The functions are called on the thread of the matches, which holds no lock then, unless `storing` says otherwise.
struct MatchSettings {
    int bots = 99; // the most in a match; with none, a match starts with two persons
    std::chrono::milliseconds lobbyTime{10'000};
    std::function<Ticks()> elapsed; // never goes back
    std::function<Instant()> now;
    /// The present configuration.
    std::function<std::shared_ptr<const Config::Data>()> config;
    /// Stores the results of persons, and returns where these put them in the season. `position` counts from 0, and
    /// `players` is how many began the battle. When it throws or reports a failure, it is called again later.
    std::function<Protocol::RealTime::UpdatePlayerResultResponse(const Protocol::RealTime::UpdatePlayerResultRequest&,
                                                                 std::int32_t players)>
        storePlayerResults;
    /// Called when all results of a match are stored.
    std::function<void(const Protocol::RealTime::UpdateGameResultRequest&)> storeGameResult;
    /// How the functions that store something run. With `async`, each call has a thread of its own, so that the other
    /// matches don't wait for the disk.
    std::launch storing = std::launch::deferred;
    /// Returns the seed of the next match. All that is random in a match follows from it.
    std::function<std::int32_t()> seed = [] { return std::int32_t(std::random_device()()); };
    /// Returns why everybody who comes is refused. This is for tests, and may be empty.
    std::function<std::optional<Protocol::RealTime::RealTimeErrorReason>()> refusal{};
    /// Called with the new engine that will replay a person's game. This is for tests, and may be empty.
    std::function<void(const std::string& playerId, Vexa::Engine::DravixEngine& replay)> onReplay{};
};

} // namespace Quarrow::Local
