// Lays hubs out on an endless grid: a column or row that the camera leaves behind moves to the other side.
#pragma once

#include "app/Names.h"
#include "engine/Point.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {
class Camera;
}

namespace Quarrow::Vexa {

class DravixHub;

class PlayerGridView : public Component {
public:
    /// Template fields: hubOffset
    static void Fields(FieldList& f);

    /// `size` counts columns and rows, `offset` is the distance between them. An axis with the distance 0 doesn't wrap.
    void Setup(Ref<Camera> followed, Engine::Point2Int size, Vector3 offset);
    void AddPlayerHub(Ref<DravixHub> playerHub, int index);
    Vector3 MapIndexToWorld(int index) const;
    const std::vector<Ref<DravixHub>>& Hubs() const { return hubs; }

private:
    void OnCreate() override { SetEnabled(false); }
    void Update() override;
    void Follow(int axis);
    /// Moves the hindmost column (axis 0) or row (axis 1) to the front, as seen in the direction 1 or -1.
    void Wrap(int axis, float direction);

    Vector3 positionOffset, hubOffset;
    std::vector<Ref<DravixHub>> hubs;
    Ref<Camera> camera;
    Engine::Point2Int gridSize{1, 1};
    Vector3 lastPosition;
};

} // namespace Quarrow::Vexa
