// Moves a band of light over the image of its object, again and again:
//
//     <Image sprite="ui/button-sun" material="sheen"/> <UISheen individual="true"/>
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Canvas.h"
#include "runtime/canvas/Image.h"
#include "runtime/canvas/SpanningUv.h"

namespace Quarrow::Vexa {

/// The component must be on a canvas when it starts.
class UISheen : public SpanningUv {
public:
    /// The seconds that the band takes to cross, and the seconds between two crossings.
    static constexpr float sheenTime = 1.5f, sheenDelay = 3;

    /// Whether the image has a band of its own. All others share a band that crosses the whole canvas.
    bool individual = false;

    static void Fields(FieldList& f);

    /// A flag that callers may set and read. It has no effect here.
    bool Disabled() const { return disabled; }
    void SetDisabled(bool value) { disabled = value; }

    void ModifyMesh(Mesh& mesh) override;

protected:
    void OnStart() override;

private:
    /// The material that all individual sheens share. It is a copy of the first one that needs it.
    static std::shared_ptr<Material> IndividualMat(const Material& original);

    Ref<Image> image;
    bool disabled = false;
};

} // namespace Quarrow::Vexa
