// Sorts what a camera sees into the order that Drawable.h describes.
#pragma once

#include "runtime/drawing/Drawable.h"

#include <unordered_map>

namespace Quarrow::Runtime {

using SortingGroups = std::unordered_map<const SceneObject*, const SortingGroup*>;

std::vector<Drawable*> InDrawOrder(const std::vector<Drawable*>& drawables, const SortingGroups& groups,
                                   const Camera& camera);

} // namespace Quarrow::Runtime
