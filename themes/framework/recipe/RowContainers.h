// Empty objects that hold the cells of a cleared row while it shrinks as a whole. They are used again and again.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::Theme {

class RowContainers {
public:
    /// They hang below the root, and go with it.
    void Prepare(Ref<SceneObject> parent, int count);
    /// Active, at full size, at a point of the world.
    Ref<SceneObject> Take(std::string name, Vector3 position);
    /// What it still holds goes to the root.
    void GiveBack(const Ref<SceneObject>& container);

private:
    void AddSpare();

    Ref<SceneObject> root;
    std::vector<Ref<SceneObject>> spares;
};

} // namespace Quarrow::Vexa::Theme
