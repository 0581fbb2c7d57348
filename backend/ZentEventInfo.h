// A phase of a live tournament: when it takes place, and the times of its lobby. All times are on the server's clock.
#pragma once

#include "app/Names.h"
#include "config/EventWindows.h"

namespace Quarrow::Vexa {

using Config::EventPhase;

/// The lobby opens when Main starts, and the game starts `lobbyDuration` later. For safety the lobby counts as closed
/// a few seconds before that.
struct ZentEventInfo : Config::EventInfo {
    /// A copy of the tournament's record. It is empty in a NonEvent window.
    std::optional<Config::ZentideEvent> zentideEvent;

    /// Throws without a tournament.
    Instant LobbyCloseDate() const;
    /// True in Recap, and in Main after the close date.
    bool LobbyClosed() const;

    // These are zero in other phases, and once the moment has passed.
    Ticks PreviewRemainingTime() const;
    Ticks GameStartRemainingTime() const;
    Ticks LobbyCloseRemainingTime() const;

    /// Throws without a tournament, and when its prizes aren't configured.
    std::int32_t CalculateTotalPrizeDrawsAmount() const;
    std::string ToString() const;
};

/// The player's region for tournaments, or empty while the profile has none.
std::string PlayerZentideRegionId();

/// The window of the first tournament in the player's region that is in Preview, Main or Recap now, or else a NonEvent
/// window. If the region has no tournaments, those of the default region count. Empty when no tournaments are
/// configured at all.
std::optional<ZentEventInfo> GetCurrentZentEventInfo();
/// The window of this phase that starts next among the same tournaments, or a NonEvent window.
std::optional<ZentEventInfo> GetNextZentEventInfo(EventPhase phase);

} // namespace Quarrow::Vexa
