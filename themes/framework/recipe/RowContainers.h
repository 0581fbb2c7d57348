// Empty objects that hold the cells of a cleared row while it shrinks as a whole. They are reused.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::Theme {

class RowContainers {
public:
    /// The containers become children of `parent`, and are destroyed with it.
    void Prepare(Ref<SceneObject> parent, int count);
    /// The container is active and at full size. The position is in world space.
    Ref<SceneObject> Take(std::string name, Vector3 position);
    /// Moves what is still in the container to the containers' parent.
    void GiveBack(const Ref<SceneObject>& container);

private:
    void AddSpare();

    Ref<SceneObject> root;
    std::vector<Ref<SceneObject>> spares;
};

} // namespace Quarrow::Vexa::Theme
