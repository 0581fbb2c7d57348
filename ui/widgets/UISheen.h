// Lets a band of light run over the image of its object, time and again:
//
//     <Image sprite="ui/button-sun" material="sheen"/> <UISheen individual="true"/>
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Canvas.h"
#include "runtime/canvas/Image.h"
#include "runtime/canvas/SpanningUv.h"

namespace Quarrow::Vexa {

/// It must be on a canvas by the time it starts.
class UISheen : public SpanningUv {
public:
    /// The seconds of a crossing, and those between two.
    static constexpr float sheenTime = 1.5f, sheenDelay = 3;

    /// Whether it has a band of its own. All others share one that crosses the canvas.
    bool individual = false;

    static void Fields(FieldList& f);

    /// A note for its users, without effect.
    bool Disabled() const { return disabled; }
    void SetDisabled(bool value) { disabled = value; }

    void ModifyMesh(Mesh& mesh) override;

protected:
    void OnStart() override;

private:
    /// The one for all individual sheens, made from the first that needs it.
    static std::shared_ptr<Material> IndividualMat(const Material& original);

    Ref<Image> image;
    bool disabled = false;
};

} // namespace Quarrow::Vexa
