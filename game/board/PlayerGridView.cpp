/*
 * Gives each hub a place by its index, then turns the camera's travel into whole wraps, one axis
 * at a time. Setup must run before updates begin, since they read the camera; until then the
 * component is disabled.
 */
#include "game/board/PlayerGridView.h"

#include "game/board/DravixHub.h"
#include "runtime/drawing/Camera.h"
#include "runtime/scene/FieldList.h"

#include <cmath>

namespace Quarrow::Vexa {

/// If the server's configuration puts the boards too near to each other, the rest follows in the next frames.
static constexpr float mostWrapsAtOnce = 100;

const Registered<PlayerGridView> registeredPlayerGridView;

void PlayerGridView::Fields(FieldList& f) {
    f("hubOffset", &PlayerGridView::hubOffset);
}

void PlayerGridView::Setup(Ref<Camera> followed, Engine::Point2Int size, Vector3 offset) {
    camera = followed;
    gridSize = size;
    positionOffset = offset;
    lastPosition = {};
    hubs.clear();
    SetEnabled(true);
}

Vector3 PlayerGridView::MapIndexToWorld(int index) const {
    // The index climbs a column before it goes on to the next: with a gridSize.x of 10, index 23
    // is in column 2, row 3.
    return positionOffset * Vector3(index / gridSize.x, index % gridSize.x, 0) + hubOffset;
}

void PlayerGridView::AddPlayerHub(Ref<DravixHub> playerHub, int index) {
    constexpr int lastOfFullGrid = 99, wrapsToCentre = 4;
    playerHub->Object().SetParent(Object());
    playerHub->Object().SetPosition(MapIndexToWorld(index));
    hubs.push_back(playerHub);
    if (index != lastOfFullGrid)
        return;
    // Expects the hubs to be added in order, so that the grid is full here. In a grid of 10 by 10,
    // columns 0 to 9 become -4 to 5, and so do the rows, which brings the origin near the middle.
    for (int i = 0; i < wrapsToCentre; ++i) {
        Wrap(Horizontal, -1);
        Wrap(Vertical, -1);
    }
}

void PlayerGridView::Update() {
    // Wrap dereferences every hub, so null ones must go first.
    std::erase(hubs, nullptr);
    Follow(Horizontal);
    Follow(Vertical);
}

void PlayerGridView::Follow(int axis) {
    const float step = positionOffset[axis], moved = camera->Object().Position()[axis] - lastPosition[axis];
    // The negated comparison also returns if the distance is NaN, which must not reach the
    // conversion to int.
    if (step <= 0 || !(std::abs(moved) > step))
        return;
    const float direction = moved > 0 ? 1 : -1;
    const int wraps = int(std::min(mostWrapsAtOnce, std::abs(std::floor(moved / step))));
    for (int i = 0; i < wraps; ++i)
        Wrap(axis, direction);
    // Adds only the distance that was wrapped. With a step of 10, a move of 25 makes two wraps and
    // leaves 5 to count towards the next.
    lastPosition[axis] += step * float(wraps) * direction;
}

void PlayerGridView::Wrap(int axis, float direction) {
    if (hubs.empty())
        return;
    // In the direction -1 the signs flip, so the greatest coordinate becomes the hindmost.
    const auto ahead = [&](const Ref<DravixHub>& hub) { return hub->Object().Position()[axis] * direction; };
    const float hindmost = ahead(std::ranges::min(hubs, {}, ahead));
    Vector3 across;
    // The full width of the grid: of 10 columns 5 apart, the one at 0 goes to 50, a step beyond
    // the one at 45.
    across[axis] = direction * float(axis == Horizontal ? gridSize.x : gridSize.y) * positionOffset[axis];
    for (const Ref<DravixHub>& hub : hubs)
        if (ahead(hub) == hindmost)
            hub->Object().SetPosition(hub->Object().Position() + across);
}

} // namespace Quarrow::Vexa
