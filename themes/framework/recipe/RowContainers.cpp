/*
 * Keeps a stack of inactive containers under one parent: taking one resets and activates it, with
 * a new one made if none is left, and giving it back empties it first.
 */
#include "themes/framework/recipe/RowContainers.h"

namespace Quarrow::Vexa::Theme {

void RowContainers::Prepare(Ref<SceneObject> parent, int count) {
    root = parent;
    for (int i = 0; i < count; ++i)
        AddSpare();
}

Ref<SceneObject> RowContainers::Take(std::string name, Vector3 position) {
    if (spares.empty())
        AddSpare();
    const Ref<SceneObject> container = spares.back();
    spares.pop_back();
    container->SetName(std::move(name));
    container->SetPosition(position);
    // The last row may have left it shrunk.
    container->SetLocalScale(Vector3(1));
    container->SetActive(true);
    return container;
}

void RowContainers::GiveBack(const Ref<SceneObject>& container) {
    // Cells left inside would be hidden now and come back with the next row. Keeping their world
    // placement stops them from jumping.
    for (const Ref<SceneObject>& child : container->Children())
        child->SetParent(root, Keep::World);
    container->SetActive(false);
    spares.push_back(container);
}

void RowContainers::AddSpare() {
    spares.push_back(SceneObject::Create("MinoScaleContainer", root));
    spares.back()->SetActive(false);
}

} // namespace Quarrow::Vexa::Theme
