/*
 * Enters drawables and sorting groups at the current Renderer when they are enabled and takes them
 * out when they are disabled. It also lists the fields that sorted and painted components share.
 */
#include "runtime/drawing/Drawable.h"

#include "runtime/drawing/Camera.h"
#include "runtime/drawing/Renderer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {
namespace {

const Registered<SortingGroup> registeredDrawable;

} // namespace

void Sorted::Fields(FieldList& f) {
    f("sortingLayer", &Sorted::sortingLayer)("sortingOrder", &Sorted::sortingOrder);
}

void SortingGroup::OnEnable() {
    // The key is the object's address, by which InDrawOrder finds the group while it walks up the
    // parents.
    Renderer::Current().groups[&Object()] = this;
}

void SortingGroup::OnDisable() {
    Renderer::Current().groups.erase(&Object());
}

bool Drawable::IsSeenBy(const Camera& camera) const {
    return camera.Sees(Object().RenderLayer());
}

void Drawable::OnEnable() {
    Renderer::Current().Add(*this);
}

void Drawable::OnDisable() {
    Renderer::Current().Remove(*this);
}

void PaintedDrawable::Fields(FieldList& f) {
    Drawable::Fields(f);
    f("material", &PaintedDrawable::material);
}

} // namespace Quarrow::Runtime
