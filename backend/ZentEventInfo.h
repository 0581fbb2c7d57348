// One window of a live tournament, with the times of its lobby. All times are the server's.
#pragma once

#include "app/Names.h"
#include "config/EventWindows.h"

namespace Quarrow::Vexa {

/// The lobby opens when Main starts, and the game starts `lobbyDuration` later. For safety the lobby counts as closed
/// a few seconds before that.
struct ZentEventInfo : Config::EventInfo {
    /// A copy of the tournament's record. None for NonEvent.
    std::optional<Config::ZentideEvent> zentideEvent;

    /// Throws without a tournament.
    Instant LobbyCloseDate() const;
    /// In Recap, and in Main after the close date.
    bool LobbyClosed() const;

    // Zero outside their phase, and once the moment has come.
    Ticks PreviewRemainingTime() const;
    Ticks GameStartRemainingTime() const;
    Ticks LobbyCloseRemainingTime() const;

    /// Throws without a tournament, and when its prizes aren't configured.
    std::int32_t CalculateTotalPrizeDrawsAmount() const;
    std::string ToString() const;
};

/// Empty while the profile has none.
std::string PlayerZentideRegionId();

/// The first tournament of the player's region that is in Preview, Main or Recap now, or else a NonEvent window. A
/// region without any tournaments has those of the default region. None when none are configured at all.
std::optional<ZentEventInfo> GetCurrentZentEventInfo();

} // namespace Quarrow::Vexa
