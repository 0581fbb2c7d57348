// The grid of a battle's lobby: a hundred seats, in which the players appear as they join.
#pragma once

#include "protocol/protocol_realtime.h"
#include "ui/widgets/VantorAvatarWidget.h"

#include <deque>

namespace Quarrow::Vexa {

/// The seats become children of the grid's object, whose layout group places them. Initialize comes first, and
/// SetupEmptyRoom before any player.
class LobbyGridView : public Component {
public:
    using RealTimePlayer = Protocol::RealTime::RealTimePlayer;

    static constexpr std::string_view LogGroup = "VantorLobbyGrid";
    static constexpr int gridSlotCount = 100;

    static void Fields(FieldList& f);

    void Initialize();
    /// Frees all hundred seats, however many the room has.
    void SetupEmptyRoom(int totalSlots);
    /// With a delay, the player waits for a turn, so that a burst of players appears as a stream.
    void AddPlayer(const RealTimePlayer& player, bool useDelay);
    /// Removes the first player with this name, from those who wait or else from the seats.
    void RemovePlayer(const RealTimePlayer& player);
    /// Nobody appears any more after this.
    void TearDown();

private:
    void CreateNotAllowedSockets();
    void AddPlayerToGrid(const RealTimePlayer& player);
    void OnEnable() override { StartSpawning(); }
    void StartSpawning();
    Routine SpawnPlayers();

    Ref<VantorAvatarWidget> slotTemplate;
    Ref<SceneObject> markerTemplate;
    /// The places of the grid where nobody sits. Those beyond the seats have no effect.
    std::vector<int> notAllowedPositions{0, 7, 96};
    float spawnPlayerRateInSeconds = 0.06f;

    std::vector<Ref<VantorAvatarWidget>> slots;
    std::deque<RealTimePlayer> connecterPlayersQueue;
    RoutineHandle spawning;
};

} // namespace Quarrow::Vexa
