// Lays hubs out on a grid without end: the column or row that the camera leaves behind comes round to the other side.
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
    /// hubOffset
    static void Fields(FieldList& f);

    /// The size is columns and rows, the offset the distance between two of them. Along an axis without a distance
    /// nothing wraps.
    void Setup(Ref<Camera> followed, Engine::Point2Int size, Vector3 offset);
    void AddPlayerHub(Ref<DravixHub> playerHub, int index);
    Vector3 MapIndexToWorld(int index) const;
    const std::vector<Ref<DravixHub>>& Hubs() const { return hubs; }

private:
    void OnCreate() override { SetEnabled(false); }
    void Update() override;
    void Follow(int axis);
    /// Takes the outermost column (axis 0) or row (1) to the other end, in the direction 1 or -1.
    void Wrap(int axis, float direction);

    Vector3 positionOffset, hubOffset;
    std::vector<Ref<DravixHub>> hubs;
    Ref<Camera> camera;
    Engine::Point2Int gridSize{1, 1};
    Vector3 lastPosition;
};

} // namespace Quarrow::Vexa
