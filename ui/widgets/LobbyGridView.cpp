/*
 * Fills a grid of slots with the players of a lobby. Initialize makes the slots, so it has to run
 * before players are added. AddPlayer puts a player into the first free slot at once, or into a
 * queue that a routine empties one by one. RemovePlayer searches both, and TearDown clears the
 * queue and stops the routine.
 */
#include "ui/widgets/LobbyGridView.h"

#include "app/log/L.h"

namespace Quarrow::Vexa {

const Registered<LobbyGridView> registeredLobbyGridView;

void LobbyGridView::Fields(FieldList& f) {
    f("slotTemplate", &LobbyGridView::slotTemplate)("markerTemplate", &LobbyGridView::markerTemplate);
    f("notAllowedPositions", &LobbyGridView::notAllowedPositions);
    f("spawnPlayerRateInSeconds", &LobbyGridView::spawnPlayerRateInSeconds);
}

void LobbyGridView::Initialize() {
    for (int i = 0; i < gridSlotCount; ++i) {
        slots.push_back(slotTemplate->Object().Instantiate(Object())->GetComponent<VantorAvatarWidget>());
        slots.back()->ShowEmpty();
    }
    // Comes after the slots, because each marker is moved to an index among the grid's children.
    // Markers aren't in `slots`, so no player is put into one.
    CreateNotAllowedSockets();
}

void LobbyGridView::CreateNotAllowedSockets() {
    for (const int position : notAllowedPositions)
        if (position < gridSlotCount)
            markerTemplate->Instantiate(Object())->SetSiblingIndex(position);
}

void LobbyGridView::SetupEmptyRoom(int /*totalSlots*/) {
    // Players still waiting would otherwise turn up in the emptied room.
    connecterPlayersQueue.clear();
    for (const Ref<VantorAvatarWidget>& slot : slots)
        slot->ShowEmpty();
}

void LobbyGridView::AddPlayer(const RealTimePlayer& player, bool useDelay) {
    if (!useDelay)
        return AddPlayerToGrid(player);
    connecterPlayersQueue.push_back(player);
    StartSpawning();
}

void LobbyGridView::StartSpawning() {
    // One routine at most runs, since a second would double the pace. While the object is inactive
    // the players stay in the queue, until a later call starts the routine.
    if (!connecterPlayersQueue.empty() && !spawning.IsRunning() && Object().IsActive())
        spawning = StartRoutine(SpawnPlayers());
}

void LobbyGridView::AddPlayerToGrid(const RealTimePlayer& player) {
    const auto free = std::ranges::find_if(slots, [](const auto& slot) { return !slot->HasPlayer(); });
    // When the grid is full, the player is dropped with an error and doesn't go back to the queue.
    if (free == slots.end())
        return L::Group(LogGroup, "Cant Add player to grid. Not empty socket found", L::LogType::Error);
    (*free)->ShowPlayer(player);
}

void LobbyGridView::RemovePlayer(const RealTimePlayer& player) {
    // Players are told apart by name alone. One who still waits has no slot yet, so removal ends
    // with the queue.
    const auto waiting = std::ranges::find(connecterPlayersQueue, player.name, &RealTimePlayer::name);
    if (waiting != connecterPlayersQueue.end()) {
        connecterPlayersQueue.erase(waiting);
        return L::Group(LogGroup, "Player Removed From Queue");
    }
    for (const Ref<VantorAvatarWidget>& slot : slots)
        if (slot->HasPlayer() && slot->RealTimePlayer()->name == player.name)
            return slot->ShowEmpty();
    L::Group(LogGroup, "Cant Remove player from grid player " + player.name + " not found", L::LogType::Error);
}

void LobbyGridView::TearDown() {
    // The slots keep their players; SetupEmptyRoom is what empties them.
    connecterPlayersQueue.clear();
    spawning.Stop();
}

/// Runs until TearDown, also while nobody waits.
Routine LobbyGridView::SpawnPlayers() {
    for (;;) {
        if (!connecterPlayersQueue.empty()) {
            // Has to be a copy, because pop_front destroys the element.
            const RealTimePlayer player = connecterPlayersQueue.front();
            connecterPlayersQueue.pop_front();
            AddPlayerToGrid(player);
            co_await Seconds(spawnPlayerRateInSeconds);
        }
        // Gives up control in each round; with an empty queue the loop would otherwise never let
        // the frame end.
        co_await NextFrame();
    }
}

} // namespace Quarrow::Vexa
