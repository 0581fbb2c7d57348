/*
 * Sets up the sheen's material when the component starts, and for the shared band also passes on
 * the canvas's place whenever the mesh is modified. Individual sheens swap their material for a
 * common copy, while the others write to the one their image already has.
 */
#include "ui/widgets/UISheen.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<UISheen> registeredUISheen;

void UISheen::Fields(FieldList& f) {
    f("individual", &UISheen::individual);
}

std::shared_ptr<Material> UISheen::IndividualMat(const Material& original) {
    // The weak pointer doesn't keep the material alive: when the last image drops it, the next
    // call copies its own original. Until then, the argument is ignored.
    static std::weak_ptr<Material> inUse;
    std::shared_ptr<Material> material = inUse.lock();
    if (!material) {
        inUse = material = std::make_shared<Material>(original);
        material->Set("_Individual", 1.0f);
    }
    return material;
}

void UISheen::OnStart() {
    image = Object().GetComponent<Image>();
    std::shared_ptr<Material>& material = image->material;
    if (!material || !Canvas::Of(Object()))
        return;
    if (!individual)
        material->Set("_Individual", 0.0f);
    else if (material->GetFloat("_Individual") != 1)
        material = IndividualMat(*material);
    material->Set("_SheenTime", sheenTime);
    material->Set("_SheenDelay", sheenDelay);
}

void UISheen::ModifyMesh(Mesh& mesh) {
    SpanningUv::ModifyMesh(mesh);
    if (individual || !image || !image->material)
        return;
    // The vector holds corner 0 and the offset from there to corner 2, which is the canvas's size.
    const auto corners = Canvas::Of(Object())->Object().WorldCorners();
    image->material->Set("_Canvas", Vector4(Vector2(corners[0]), Vector2(corners[2] - corners[0])));
}

} // namespace Quarrow::Vexa
